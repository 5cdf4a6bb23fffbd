import { mkdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { root } from '../processes.mjs';
import { filesIn } from './fingerprint.mjs';

const iconSet = path.join(root, 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons');

/** The icons that the app names, with their places in the font. The browser loads only these: all weigh 1.3 MB. */
export async function findUsedIcons() {
  const all = JSON.parse(await readFile(path.join(iconSet, 'glyphmaps/MaterialCommunityIcons.json'), 'utf8'));
  const names = await usedNames(all);
  return Object.fromEntries(names.map((name) => [name, all[name]]));
}

/** Writes the table and the font of these icons into `folder`, where metro.config.js takes them from. */
export async function writeIconSubset(table, folder) {
  const { default: subsetFont } = await import('subset-font');
  const font = await subsetFont(
    await readFile(path.join(iconSet, 'Fonts/MaterialCommunityIcons.ttf')),
    String.fromCodePoint(...Object.values(table)),
    { targetFormat: 'woff2' },
  );
  await mkdir(folder, { recursive: true });
  await writeFile(path.join(folder, 'icons.js'), iconTable(table));
  await writeFile(path.join(folder, 'icons.woff2'), font);
}

async function usedNames(all) {
  const app = await textsIn('src', /(?<!\.test)\.tsx?$/);
  const unknown = app.flatMap(({ file, text }) =>
    iconsNamedIn(text)
      .filter((name) => !(name in all))
      .map((name) => `${file}: "${name}"`),
  );
  if (unknown.length > 0) {
    throw new Error(`These icons aren't in the Material Community set; choose others:\n${unknown.join('\n')}`);
  }
  const texts = [...app, ...(await textsIn('service', /\.ts$/))];
  const names = texts.flatMap(({ text }) => wordsIn(text)).filter((word) => Object.hasOwn(all, word));
  return [...new Set(names)].sort();
}

async function textsIn(folder, kind) {
  const files = (await filesIn(folder)).filter((file) => kind.test(file));
  return Promise.all(files.map(async (file) => ({ file, text: await readFile(path.join(root, file), 'utf8') })));
}

/** Names that stand where only an icon can be meant. */
function iconsNamedIn(text) {
  const places = /(?:\bicon\s*[:=]\s*\{?|<Icon\s[^>]*?\bname=\{?)\s*(['"])([a-z][a-z0-9-]+)\1/g;
  return [...text.matchAll(places)].map((match) => match[2]);
}

/**
 * Every text of the code that could be an icon's name: rather a few too many than one that is missing in the browser.
 * Plain words such as "text" only count in files that speak of icons.
 */
function wordsIn(text) {
  const code = text.replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*$|\bfrom\s+['"].*?['"]/gm, '');
  const words = [...code.matchAll(/(['"`])([a-z][a-z0-9-]+)\1/g)].map((match) => match[2]);
  return /icon/i.test(code) ? words : words.filter((word) => word.includes('-'));
}

/** A name put together while the app runs can't be found in its source; the table then says so. */
function iconTable(table) {
  return `const icons = ${JSON.stringify(table)};
module.exports = new Proxy(icons, {
  get(_, name) {
    const missing = typeof name === 'string' && /^[a-z][a-z0-9-]+$/.test(name) && !(name in icons);
    if (missing && name !== 'default') console.error('No icon "' + name + '": write its name out in the source.');
    return icons[name];
  },
});
`;
}
