import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { filesBelow } from './files.mjs';

const fonts = /\/(barlow-semi-condensed-600|icons)\.\w+\.woff2$/;

/** Runs in the page. */
function preloadFonts(files) {
  for (const href of files) {
    const link = document.createElement('link');
    Object.assign(link, { rel: 'preload', as: 'font', type: 'font/woff2', crossOrigin: '', href });
    document.head.append(link);
  }
}

/**
 * Gets the files ready with which the app starts. The last one asks for the fonts as soon as it runs: earlier they would
 * share the line with it, and without that texts and icons would change under the eye.
 *
 * The browser is told to compile all of them while they arrive, beside the page's own work. Otherwise it compiles each
 * function when that is first called, and the start waits for every one.
 */
export async function prepareStart(folder) {
  const page = await readFile(path.join(folder, 'index.html'), 'utf8');
  const scripts = [...page.matchAll(/<script src="([^"]+)"/g)].map(([, file]) => path.join(folder, file));
  const files = (await filesBelow(folder)).filter((file) => fonts.test(file)).map((file) => `/${file}`);
  for (const script of scripts) {
    const first = script === scripts.at(-1) ? `(${preloadFonts})(${JSON.stringify(files)});\n` : '';
    await writeFile(script, `//# allFunctionsCalledOnLoad\n${first}${await readFile(script, 'utf8')}`);
  }
}
