import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { startService } from '../../service/service.ts';
import { root } from '../processes.mjs';
import { demoAccount } from './feed.mjs';
import { slow4G, SLOWER_CPU, visit } from './load.mjs';
import { watchLoad } from './watchLoad.mjs';

const RUNS = 5;
const PATH = '/workouts/live_feed?segment=activity';
const post = { role: 'article', text: 'Post by' };

/** Somebody who is signed in opens the feed on a device that has nothing of it yet, on a quick and on a poor line. */
export async function measureFirstPost(webDir = path.join(root, 'build/web')) {
  const dataDir = await mkdtemp(path.join(tmpdir(), 'kavel-'));
  const { url, close } = await startService({ port: 0, dataDir, webDir });
  try {
    const tokens = await signIn(url);
    const lines = [
      { name: 'Quick line', line: null, visits: [] },
      { name: 'Slow 4G', line: slow4G, visits: [] },
    ];
    for (let run = 0; run < RUNS; run++) {
      for (const { line, visits } of lines) visits.push(await openFeed(url, tokens, line));
    }
    return lines;
  } finally {
    await close();
    await rm(dataDir, { recursive: true, force: true });
  }
}

async function signIn(url) {
  const headers = { 'Content-Type': 'application/json' };
  const answer = await fetch(`${url}/api/auth/token/`, { method: 'POST', headers, body: JSON.stringify(demoAccount) });
  return answer.json();
}

const openFeed = (url, { access, refresh }, line) =>
  visit(async (page, devTools) => {
    const loaded = watchTraffic(page);
    // Where earlier versions of the app kept them.
    const tokens = { accessToken: access, refreshToken: refresh };
    await page.addInitScript((kept) => {
      for (const [name, token] of Object.entries(kept)) localStorage.setItem(`@trenix-token-fallback:${name}`, token);
    }, tokens);
    await page.addInitScript(watchLoad, post);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
    if (line) {
      await devTools.send('Network.enable');
      await devTools.send('Network.emulateNetworkConditions', line);
    }
    await page.goto(url + PATH, { waitUntil: 'commit' });
    const usable = await page.waitForFunction(() => window.usable, undefined, { polling: 50, timeout: 120_000 });
    return { ...(await usable.jsonValue()), bytes: await loaded() };
  });

/** Gives what counts the bytes that have come so far, without pictures; those of the database's engine too. */
function watchTraffic(page) {
  const sizes = [];
  page.on('requestfinished', (request) => {
    if (request.resourceType() !== 'image') sizes.push(request.sizes().catch(() => ({ responseBodySize: 0 })));
  });
  return async () => (await Promise.all(sizes)).reduce((sum, { responseBodySize }) => sum + responseBodySize, 0);
}
