import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { filesBelow } from './files.mjs';

const fonts = /\/(barlow-semi-condensed-600|icons)\.\w+\.woff2$/;

/** Has the page ask for its fonts at once. Otherwise texts and icons change under the eye when these arrive. */
export async function preloadFonts(folder) {
  const links = (await filesBelow(folder))
    .filter((file) => fonts.test(file))
    .map((file) => `<link rel="preload" href="/${file}" as="font" type="font/woff2" crossorigin />`);
  const page = path.join(folder, 'index.html');
  await writeFile(page, (await readFile(page, 'utf8')).replace('</head>', `${links.join('')}</head>`));
}

/**
 * Has the browser compile what the app starts with while it arrives, beside the page's own work. Otherwise it compiles
 * each function when that is first called, and the start waits for every one.
 */
export async function compileOnArrival(folder) {
  const page = await readFile(path.join(folder, 'index.html'), 'utf8');
  for (const [, file] of page.matchAll(/<script src="([^"]+)"/g)) {
    const script = path.join(folder, file);
    await writeFile(script, `//# allFunctionsCalledOnLoad\n${await readFile(script, 'utf8')}`);
  }
}
