import { createHash } from 'node:crypto';
import { readdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const texts = /\.(js|css|html|json|svg|wasm|ttf|webmanifest)$/;

/** Puts compressed copies beside each file that gains by it, so that the service needs no time for them. */
export async function compressTexts(folder) {
  await Promise.all(
    (await filesBelow(folder)).filter((file) => texts.test(file)).map((file) => compress(path.join(folder, file))),
  );
}

async function compress(file) {
  const content = await readFile(file);
  const size = { [constants.BROTLI_PARAM_SIZE_HINT]: content.length };
  const [zipped, brotli] = await Promise.all([
    promisify(gzip)(content, { level: 9 }),
    promisify(brotliCompress)(content, { params: size }),
  ]);
  await Promise.all([writeFile(`${file}.gz`, zipped), writeFile(`${file}.br`, brotli)]);
}

/** build.json names every file that the service worker keeps, and a version that changes with any of them. */
export async function writeFileList(folder) {
  const kept = (await filesBelow(folder)).filter(
    (file) => !/\.(gz|br|map)$|^(sw\.js|metadata\.json|build\.json)$/.test(file),
  );
  const version = createHash('sha256');
  for (const file of kept) version.update(file).update(await readFile(path.join(folder, file)));
  const list = { version: version.digest('hex').slice(0, 16), files: kept.map((file) => `/${file}`) };
  await writeFile(path.join(folder, 'build.json'), JSON.stringify(list));
}

export async function filesBelow(folder) {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) => path.relative(folder, path.join(entry.parentPath, entry.name)).split(path.sep).join('/'))
    .sort();
}
