import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';

import { root, run } from '../processes.mjs';

/**
 * Installs the packages of package-lock.json unless exactly these are there. It runs before any package can be
 * imported, so it and everything it imports use Node's own modules only.
 */
export async function installDependencies() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    throw new Error(`This needs Node 20.19 or later, and here is ${process.versions.node}. See https://nodejs.org/.`);
  }
  if (!isInstalled()) await install();
  // npm has done it, unless it was told to run no scripts.
  await import('./mendLibraries.mjs');
}

async function install() {
  console.log('Installing the dependencies. This happens once and takes a minute or two …');
  const args = ['ci', '--include=dev', '--prefer-offline', '--no-audit', '--no-fund', '--loglevel=error'];
  // Under `npm start` npm says where it lives itself, which also works on Windows.
  const npm = process.env.npm_execpath;
  if (npm?.endsWith('.js')) await run(process.execPath, [npm, ...args]);
  else await run('npm', args);
}

function isInstalled() {
  // npm writes this file last, so a broken-off installation has none.
  const record = path.join(root, 'node_modules/.package-lock.json');
  if (!existsSync(record)) return false;
  const wanted = packagesIn(path.join(root, 'package-lock.json'));
  const installed = packagesIn(record);
  return Object.entries(wanted).every(([folder, entry]) => {
    const mayBeAbsent = folder === '' || entry.optional || entry.devOptional || entry.os || entry.cpu;
    return mayBeAbsent || installed[folder]?.version === entry.version;
  });
}

function packagesIn(lockFile) {
  return JSON.parse(readFileSync(lockFile, 'utf8')).packages;
}
