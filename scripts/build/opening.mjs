import { createHash } from 'node:crypto';
import { readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { follow, readModules } from './modules.mjs';
import { replaceScript } from './replaceScript.mjs';

/**
 * What index.ts imports first looks up the session and asks for what the address shows. That needs a tenth of the code,
 * so it gets a file of its own: it runs, and its answers come, while the rest is still on its way.
 */
export const splitOpening = (folder) =>
  replaceScript(folder, 'index', async (tag, file) => {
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
    return tag.replace(file, name) + tag;
  });

/** The few lines that join all files become part of the page: whichever file comes first can run. */
export const includeRuntime = (folder) =>
  replaceScript(folder, '__expo-metro-runtime', async (_, file) => {
    const runtime = await readFile(path.join(folder, file), 'utf8');
    await rm(path.join(folder, file));
    return `<script>${runtime}</script>`;
  });
