import { mkdir } from 'node:fs/promises';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { chromium } from '@playwright/test';

import { buildApp } from '../build.mjs';
import { askForTokens, demoAccount, keepTokens } from '../measure/accounts.mjs';
import { withService } from '../measure/withService.mjs';
import { root, runScript } from '../processes.mjs';
import { findChromium } from '../setup/systemTools.mjs';

/** The pictures at the head of the README show the demo community. */
const folder = path.join(root, 'assets/readme');
/** Of a small phone, so that five of them can be read in a row. */
const phone = {
  viewport: { width: 360, height: 760 },
  deviceScaleFactor: 1.5,
  hasTouch: true,
  reducedMotion: 'reduce',
};
const chicago = { latitude: 41.8827, longitude: -87.6233 };

const shown = (found) => found.filter({ visible: true }).first();
const press = (page, name) => shown(page.getByRole('button', { name })).click();

/** `until` is a text that shows once the screen is whole. */
const pictures = [
  {
    name: 'feed',
    address: '/workouts/live_feed?segment=activity',
    until: 'Quick one before work.',
    arrange: (page) =>
      // The whole post of which it is the text, below the screen's header.
      shown(page.getByText('Quick one before work.')).evaluate((text) => {
        text.style.scrollMarginTop = '130px';
        text.scrollIntoView({ block: 'start' });
      }),
  },
  { name: 'run', address: '/(tabs)/running', until: 'Start GPS run' },
  {
    name: 'player',
    address: '/player/single',
    list: '/api/exercises/?mine=true',
    params: (list) => `?exerciseId=${list.find(({ name }) => name === 'Push-up').id}`,
    until: 'Add to Last Workout',
  },
  {
    name: 'home',
    address: '/home',
    until: /Running this week/i,
    async arrange(page) {
      await press(page, 'Keep it burning');
      await shown(page.getByText(/^Welcome back/)).evaluate((text) => text.scrollIntoView({ block: 'center' }));
    },
  },
  {
    name: 'conversation',
    address: '/messages/',
    list: '/api/messages/conversations/',
    params: ([newest]) => newest.id,
    until: 'Today',
    prepare: (page) => press(page, 'Not now'),
  },
];

async function ask(address, { access }) {
  const answer = await (await fetch(address, { headers: { Authorization: `Bearer ${access}` } })).json();
  return answer.results ?? answer;
}

const findAddress = async (url, tokens, { address, list, params }) =>
  url + address + (list ? params(await ask(url + list, tokens)) : '');

/** The service draws the ways of runs once somebody asks for them. */
async function untilWaysAreDrawn(url, tokens) {
  const isDrawn = ({ mapPreview }) => mapPreview?.status !== 'pending';
  while (!(await ask(`${url}/api/running/feed/`, tokens)).every(isDrawn)) await setTimeout(500);
}

async function draw(browser, url, tokens, picture) {
  const { name, until, prepare, arrange } = picture;
  const context = await browser.newContext({ ...phone, geolocation: chicago, permissions: ['geolocation'] });
  const page = await context.newPage();
  await page.addInitScript(keepTokens, tokens);
  await page.goto(await findAddress(url, tokens, picture));
  await prepare?.(page);
  await shown(page.getByText(until)).waitFor();
  await arrange?.(page);
  // Films and pictures come a little later than their texts.
  await page.waitForLoadState('networkidle');
  await setTimeout(3000);
  await page.screenshot({ path: path.join(folder, `${name}.jpg`), quality: 80 });
  await context.close();
}

runScript(async () => {
  await buildApp();
  await mkdir(folder, { recursive: true });
  await withService({}, async (url) => {
    const browser = await chromium.launch({ executablePath: findChromium() });
    const tokens = await askForTokens(url, demoAccount);
    await untilWaysAreDrawn(url, tokens);
    for (const picture of pictures) await draw(browser, url, tokens, picture);
    await browser.close();
  });
  process.exit(0);
});
