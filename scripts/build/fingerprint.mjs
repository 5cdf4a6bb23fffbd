import { createHash } from 'node:crypto';
import { readdir, readFile, stat } from 'node:fs/promises';
import path from 'node:path';

import { root } from '../processes.mjs';

/**
 * One text that differs whenever a build from these files and folders could differ. Contents count and not times, which
 * a clone or a checkout sets anew.
 */
export async function fingerprint(sources) {
  const files = (await Promise.all(sources.map(filesIn))).flat().filter((file) => !/\.test\.tsx?$/.test(file));
  const hash = createHash('sha256');
  for (const file of files.sort()) hash.update(`${file}\n`).update(await readFile(path.join(root, file)));
  for (const name of Object.keys(process.env).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${process.env[name]}\n`);
  }
  return hash.digest('hex');
}

/** A file itself, or all files below a folder; from the repository's folder on. */
export async function filesIn(source) {
  if ((await stat(path.join(root, source))).isFile()) return [source];
  const entries = await readdir(path.join(root, source), { recursive: true, withFileTypes: true });
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) => path.relative(root, path.join(entry.parentPath, entry.name)));
}
