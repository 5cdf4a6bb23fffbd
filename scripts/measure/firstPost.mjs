/*
 * Opens the feed five times over an unslowed line and five times over slow 4G, by turns and with
 * the same tokens, and collects the visits of each.
 */
import { askForTokens, demoAccount } from './accounts.mjs';
import { slow4G } from './load.mjs';
import { openOnNewDevice } from './newDevice.mjs';
import { withService } from './withService.mjs';

const RUNS = 5;
const PATH = '/workouts/live_feed?segment=activity';
const sign = { role: 'article', text: 'Post by' };

/** How soon somebody reads the feed, on a quick and on a poor line. */
export const measureFirstPost = () =>
  withService({}, async (url) => {
    const tokens = await askForTokens(url, demoAccount);
    // Without a `line` the network is left as it is; the processor is slowed for both.
    const lines = [
      { name: 'Quick line', line: null, visits: [] },
      { name: 'Slow 4G', line: slow4G, visits: [] },
    ];
    for (let run = 0; run < RUNS; run++) {
      for (const { line, visits } of lines) visits.push(await openOnNewDevice(url + PATH, tokens, { sign, line }));
    }
    return lines;
  });
