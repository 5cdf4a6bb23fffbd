import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { startService } from '../../service/service.ts';
import { root } from '../processes.mjs';
import { loadPage } from './load.mjs';

const RUNS = 7;

const pages = [
  { name: 'Empty page', build: 'empty-page', path: '/', sign: { role: 'button', text: 'Ready' } },
  { name: 'Sign-in page', build: 'web', path: '/auth/login', sign: { role: 'button', text: 'Log in' } },
  { name: 'Landing page', build: 'web', path: '/', sign: { role: 'tab', text: 'Feed' } },
  // It waits for an answer of the service, which an empty page never asks: their times can't be compared.
  { name: 'First clip', build: 'web', path: '/', sign: { role: 'button', text: 'Like' }, hasNoRatio: true },
];

/** Loads the pages in turn, again and again, so that a busy moment of the machine meets all of them. */
export async function measurePages() {
  const dataDir = await mkdtemp(path.join(tmpdir(), 'kavel-'));
  const services = new Map();
  try {
    for (const { build } of pages) {
      if (services.has(build)) continue;
      const webDir = path.join(root, 'build', build);
      services.set(build, await startService({ port: 0, dataDir: path.join(dataDir, build), webDir }));
    }
    const measured = pages.map((page) => ({ ...page, loads: [] }));
    for (let run = 0; run < RUNS; run++) {
      for (const page of measured) {
        page.loads.push(await loadPage(services.get(page.build).url + page.path, page.sign));
      }
    }
    return measured;
  } finally {
    await Promise.all([...services.values()].map((service) => service.close()));
    await rm(dataDir, { recursive: true, force: true });
  }
}
