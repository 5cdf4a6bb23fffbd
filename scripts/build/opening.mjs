import { createHash } from 'node:crypto';
import { readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { follow, readModules } from './modules.mjs';

/**
 * What index.ts imports first looks up the session and asks for what the address shows. That needs a tenth of the code,
 * so it gets a file of its own: it runs, and its answers come, while the rest is still on its way.
 */
export async function splitOpening(folder) {
  const pageFile = path.join(folder, 'index.html');
  const page = await readFile(pageFile, 'utf8');
  const [tag, file] = /<script src="([^"]*\/index-[^"]*)"[^>]*><\/script>/.exec(page) ?? [];
  if (!tag) return;
  const modules = readModules(await readFile(path.join(folder, file), 'utf8'));

  // The file ends with what is to run: the bundler's own helpers, then index.ts.
  const runs = [...modules.values()]
    .at(-1)
    .code.match(/^__r\(\d+\);$/gm)
    .map((run) => Number(/\d+/.exec(run)[0]));
  runs.push(modules.get(runs.pop()).uses[0]);
  const needed = follow(runs, (id) => modules.get(id)?.uses);

  const codeOf = (isWanted) => [...modules].flatMap(([id, { code }]) => (isWanted(id) ? [code] : [])).join('');
  const opening = codeOf((id) => needed.has(id)) + runs.map((id) => `__r(${id});\n`).join('');
  const name = `${path.posix.dirname(file)}/opening-${createHash('md5').update(opening).digest('hex')}.js`;
  await writeFile(path.join(folder, name), opening);
  await writeFile(
    path.join(folder, file),
    codeOf((id) => !needed.has(id)),
  );
  await writeFile(
    pageFile,
    page.replace(tag, () => tag.replace(file, name) + tag),
  );
}

/** The few lines that join all files become part of the page: whichever file comes first can run. */
export async function includeRuntime(folder) {
  const pageFile = path.join(folder, 'index.html');
  const page = await readFile(pageFile, 'utf8');
  const [tag, file] = /<script src="([^"]*\/__expo-metro-runtime-[^"]*)"[^>]*><\/script>/.exec(page) ?? [];
  if (!tag) return;
  const runtime = await readFile(path.join(folder, file), 'utf8');
  await writeFile(
    pageFile,
    page.replace(tag, () => `<script>${runtime}</script>`),
  );
  await rm(path.join(folder, file));
}
