// Builds the browser version into build/web: node scripts/build.mjs
import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { compressTexts, writeFileList } from './build/files.mjs';
import { fingerprint } from './build/fingerprint.mjs';
import { findUsedIcons, writeIconSubset } from './build/icons.mjs';
import { includeRuntime, splitOpening } from './build/opening.mjs';
import { prepareStart } from './build/preload.mjs';
import { splitSharedCode } from './build/sharedCode.mjs';
import { root, runQuietly, runScript, tools } from './processes.mjs';

/** What every browser build depends on, beside its own sources. */
const settings = ['babel.config.js', 'metro.config.js', 'package-lock.json', 'scripts/build', 'scripts/build.mjs'];

const iconFolder = path.join(root, 'build/icons');

export function buildApp() {
  const sources = ['src', 'public', 'index.ts', 'app.json', 'app.config.js', 'tsconfig.json'];
  return build({ name: 'web', project: '.', sources });
}

/** Builds an Expo project for the browser into build/<name>, unless what is there was made from the same sources. */
export async function build({ name, project, sources }) {
  const target = path.join(root, 'build', name);
  const stamp = `${target}.sources`;
  // The service's data names icons as well.
  const icons = await findUsedIcons();
  const made = (await fingerprint([...settings, ...sources])) + Object.keys(icons).join();
  if ((await readFile(stamp, 'utf8').catch(() => '')) === made) return;
  console.log(`Building ${path.relative(root, target)}. This takes about half a minute …`);

  // Built aside and then put in place, so that a broken-off build replaces nothing.
  const aside = `${target}-${process.pid}`;
  try {
    await writeIconSubset(icons, iconFolder);
    await exportProject(path.join(root, project), aside);
    await splitSharedCode(aside);
    await splitOpening(aside);
    await includeRuntime(aside);
    await prepareStart(aside);
    await compressTexts(aside);
    await writeFileList(aside);
    await rm(stamp, { force: true });
    await rm(target, { recursive: true, force: true });
    await rename(aside, target);
    await writeFile(stamp, made);
  } finally {
    await rm(aside, { recursive: true, force: true });
  }
}

async function exportProject(project, target) {
  const env = {
    NODE_ENV: 'production',
    EXPO_NO_TELEMETRY: '1',
    EXPO_NO_TYPESCRIPT_SETUP: '1',
    ICON_SUBSET: iconFolder,
  };
  const args = ['export', '--platform', 'web', '--output-dir', path.relative(project, target)];
  const { code, output } = await runQuietly(process.execPath, [path.join(root, tools.expo), ...args], {
    cwd: project,
    env,
  });
  if (code !== 0) throw new Error(`The browser version can't be built.\n${output}`);
}

if (import.meta.filename === process.argv[1]) runScript(buildApp);
