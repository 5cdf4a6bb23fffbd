import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

/**
 * Puts what `replace` gives in the place of the page's script of that name. It gets the script's tag, its file and the
 * page, and isn't asked when there is no such script.
 */
export async function replaceScript(folder, name, replace) {
  const pageFile = path.join(folder, 'index.html');
  const page = await readFile(pageFile, 'utf8');
  const [tag, file] = new RegExp(`<script src="([^"]*/${name}-[^"]*)"[^>]*></script>`).exec(page) ?? [];
  if (!tag) return;
  const other = await replace(tag, file, page);
  await writeFile(
    pageFile,
    page.replace(tag, () => other),
  );
}
