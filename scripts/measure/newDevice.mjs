import { keepTokens } from './accounts.mjs';
import { SLOWER_CPU, visit } from './load.mjs';
import { watchLoad } from './watchLoad.mjs';

/**
 * Somebody who is signed in opens an address on a device that has nothing of the app yet. Gives the time until `sign`
 * could be seen, and what was loaded by then. `look` does what they have to do for it.
 */
export const openOnNewDevice = (address, tokens, { sign, line, look }) =>
  visit(async (page, devTools) => {
    const loaded = watchTraffic(page);
    await page.addInitScript(keepTokens, tokens);
    await page.addInitScript(watchLoad, sign);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
    if (line) {
      await devTools.send('Network.enable');
      await devTools.send('Network.emulateNetworkConditions', line);
    }
    await page.goto(address, { waitUntil: 'commit' });
    await look?.(page);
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
