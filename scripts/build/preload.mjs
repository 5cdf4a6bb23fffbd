import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { filesBelow } from './files.mjs';

const fonts = /\/(barlow-semi-condensed-600|icons)\.\w+\.woff2$/;
/** The sections, the feed on which the app opens, and the sign-in page. */
export const firstScreens = /\/(_layout|live_feed|login)-\w+\.js$/;
/** The posts, which have an address of their own. */
export const secondScreens = /\/activity-\w+\.js$/;

/**
 * Has the page ask at once for what the first screens are made of. Otherwise each file is only asked for when the one
 * before it has run, and texts and icons change under the eye when their fonts arrive.
 */
export async function preloadFirstScreens(folder, sharedBy) {
  const files = (await filesBelow(folder)).map((file) => `/${file}`);
  const screens = files.filter((file) => firstScreens.test(file));
  const scripts = new Set(screens.flatMap((file) => [...(sharedBy[file] ?? []), file]));
  const links = [
    ...files.filter((file) => fonts.test(file)).map((file) => `href="${file}" as="font" type="font/woff2" crossorigin`),
    ...[...scripts].map((file) => `href="${file}" as="script"`),
  ].map((what) => `<link rel="preload" ${what} />`);
  const page = path.join(folder, 'index.html');
  await writeFile(page, (await readFile(page, 'utf8')).replace('</head>', `${links.join('')}</head>`));
}
