/*
 * Opens the running page as each of the prepared people by turns, three times each and over slow
 * 4G, and collects how long it took until a run's heart rate could be seen.
 */
import { DEMO_PASSWORD } from '../../service/service.ts';
import { askForTokens } from './accounts.mjs';
import { LIVES, prepareLives } from './lives.ts';
import { slow4G } from './load.mjs';
import { openOnNewDevice } from './newDevice.mjs';
import { withService } from './withService.mjs';

const RUNS = 3;
const sign = { role: 'button', text: ' bpm' };
/**
 * Called as soon as the navigation has begun; the click itself waits until the tab is there.
 */
const look = (page) => page.getByRole('tab', { name: 'History' }).click();

/** How soon somebody sees their first run in History, on a poor line. */
export const measureHistory = () =>
  withService({ prepare: prepareLives }, async (url) => {
    const lives = [];
    for (const { name, username } of LIVES) {
      const tokens = await askForTokens(url, { username, password: DEMO_PASSWORD });
      lives.push({ name, tokens, visits: [] });
    }
    for (let run = 0; run < RUNS; run++) {
      for (const { tokens, visits } of lives) {
        visits.push(await openOnNewDevice(`${url}/running`, tokens, { sign, line: slow4G, look }));
      }
    }
    return lives;
  });
