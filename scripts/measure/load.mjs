import { chromium } from '@playwright/test';

import { findChromium } from '../setup/systemTools.mjs';
import { watchLoad } from './watchLoad.mjs';

export const SLOWER_CPU = 4;
export const slow4G = {
  offline: false,
  latency: 150,
  downloadThroughput: 1_600_000 / 8,
  uploadThroughput: 750_000 / 8,
};
/** Nothing but the page may use the processor and the line. */
const quiet = ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--no-first-run'];

/** One first visit on a slow phone, and one over a slow line. `sign` is the button that says: the page can be used. */
export async function loadPage(url, sign) {
  const usable = await visit(async (page, devTools) => {
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
    await page.addInitScript(watchLoad, sign);
    await page.goto(url, { waitUntil: 'commit' });
    return (await page.waitForFunction(() => window.usable, undefined, { polling: 100, timeout: 60_000 })).jsonValue();
  });
  const paint = await visit(async (page, devTools) => {
    await devTools.send('Network.enable');
    await devTools.send('Network.emulateNetworkConditions', slow4G);
    await page.goto(url, { waitUntil: 'commit' });
    const painted = () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime;
    return (await page.waitForFunction(painted, undefined, { timeout: 60_000 })).jsonValue();
  });
  return { ...usable, paint };
}

export async function visit(look) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: quiet });
  try {
    const context = await browser.newContext({ viewport: { width: 412, height: 892 } });
    const page = await context.newPage();
    return await look(page, await context.newCDPSession(page));
  } finally {
    await browser.close();
  }
}
