import { chromium } from '@playwright/test';
import { build } from 'esbuild';

import { root } from '../processes.mjs';
import { findChromium } from '../setup/systemTools.mjs';
import { demoAccount, signIn } from './accounts.mjs';
import { makeAthlete } from './athlete.mjs';
import { busyTime } from './busyTime.mjs';
import { manyPosts } from './feed.mjs';
import { withService } from './withService.mjs';

const RUNS = 2;
const SLOWER_CPU = 4;
const FRAME_MS = 1000 / 60;
const LOOK_MS = 1500;
const POSTS_A_PAGE = 20;

/** About as far and as fast as somebody swipes who looks for a workout of last month. */
const SWIPES = 8;
const swipe = { x: 206, y: 700, yDistance: -560, speed: 1600, gestureSourceType: 'mouse' };
/** As somebody who looks for a workout of last winter: one swipe after the other, down and up again. */
const MANY_SWIPES = 24;
/** Ten seconds long, as with a flick after the other. */
const flick = { ...swipe, yDistance: -30_000, speed: 3000 };

/**
 * What a slow phone makes of long lists while they are scrolled: the first time after it has opened, and again.
 * Plain cards say what the machine itself does at that moment.
 */
export const measureScrolling = () =>
  withService({}, async (url) => {
    const athlete = await makeAthlete(url);
    const plainCards = await buildPlainCards();
    const lists = [
      { name: 'Plain cards', open: (page) => openPlainCards(page, url, plainCards), runs: [] },
      { name: 'Strength', open: (page) => openWorkouts(page, url, athlete), runs: [] },
      { name: '… seen whole', open: (page) => openWorkoutsAfterAll(page, url, athlete), runs: [] },
      { name: 'Runs', open: (page) => openRuns(page, url), runs: [] },
      { name: 'Feed', open: (page) => openFeed(page, url), runs: [] },
    ];
    for (let run = 0; run < RUNS; run++) {
      for (const { open, runs } of lists) runs.push(await scrollTwice(open));
    }
    const flicks = [];
    for (let run = 0; run < RUNS; run++) {
      for (const [index, rate] of [SLOWER_CPU, 1].entries()) (flicks[index] ??= []).push(await flickFeed(url, rate));
    }
    const manySwipes = [];
    for (let run = 0; run < RUNS; run++)
      manySwipes.push(await swipeOnAndOn((page) => openWorkouts(page, url, athlete)));
    return { lists, flicks, manySwipes };
  });

async function inBrowser(look) {
  // Coloured edges of letters, which phones don't have, split a list into many more layers.
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-lcd-text'] });
  try {
    const context = await browser.newContext({ viewport: { width: 412, height: 892 }, hasTouch: true });
    const page = await context.newPage();
    return await look(page, await context.newCDPSession(page));
  } finally {
    await browser.close();
  }
}

const scrollTwice = (open) =>
  inBrowser(async (page, devTools) => {
    await open(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
    const first = await swipeAlong(page, devTools);
    await devTools.send('Input.synthesizeScrollGesture', { ...swipe, y: 250, yDistance: 10_000, speed: 8000 });
    return { first, again: await swipeAlong(page, devTools) };
  });

const swipeOnAndOn = (open) =>
  inBrowser(async (page, devTools) => {
    await open(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
    const down = await swipeAlong(page, devTools, MANY_SWIPES);
    const end = await reached(page);
    const up = await swipeAlong(page, devTools, MANY_SWIPES, { ...swipe, y: 160, yDistance: 560 });
    if ((await reached(page)) >= end) throw new Error('The swipes up have missed the list');
    return { down, up };
  });

/** Gives the part of the frames that didn't come, and the longest pause between two. */
async function watchFrames(page, scroll) {
  await page.evaluate(() => {
    const frames = (window.drawnFrames = []);
    const note = (time) => frames.push(time) && requestAnimationFrame(note);
    requestAnimationFrame(note);
  });
  await scroll();
  const times = await page.evaluate(() => window.drawnFrames.slice());
  const due = Math.round((times.at(-1) - times[0]) / FRAME_MS);
  return {
    dropped: Math.max(0, due - (times.length - 1)) / due,
    longest: Math.max(...times.slice(1).map((time, index) => time - times[index])),
  };
}

/** With the time for which the page was busy. */
async function swipeAlong(page, devTools, swipes = SWIPES, gesture = swipe) {
  const before = await busyTime(devTools);
  const frames = await watchFrames(page, async () => {
    for (let count = 0; count < swipes; count++) await devTools.send('Input.synthesizeScrollGesture', gesture);
  });
  return { ...frames, busy: (await busyTime(devTools)) - before };
}

async function buildPlainCards() {
  const { outputFiles } = await build({
    absWorkingDir: root,
    entryPoints: ['scripts/measure/plainCards.tsx'],
    write: false,
    bundle: true,
    jsx: 'automatic',
    alias: { 'react-native': 'react-native-web' },
    resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.js', '.json'],
    loader: { '.js': 'jsx' },
    define: { __DEV__: 'false', global: 'window', 'process.env.NODE_ENV': '"production"' },
    logLevel: 'error',
  });
  return outputFiles[0].text;
}

async function openPlainCards(page, url, script) {
  const body = '<!doctype html><html lang="en"><body><div id="root"></div><script src="/cards.js"></script></body>';
  await page.route('**/cards', (route) => route.fulfill({ contentType: 'text/html', body }));
  await page.route('**/cards.js', (route) => route.fulfill({ contentType: 'text/javascript', body: script }));
  await page.goto(`${url}/cards`);
  await page.getByText('Card 1', { exact: true }).waitFor();
}

/** How far down the page's list has been scrolled. */
const reached = (page) =>
  page.evaluate(() => Math.max(...[...document.querySelectorAll('div')].map(({ scrollTop }) => scrollTop)));

/** The feed during a long flick: how far it got, and what it leaves in the browser's hands. */
async function flickFeed(url, rate) {
  return inBrowser(async (page, devTools) => {
    await openFeed(page, url);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate });
    await page.evaluate(watchPosts);
    const before = await busyTime(devTools);
    const frames = await watchFrames(page, () => devTools.send('Input.synthesizeScrollGesture', flick));
    const busy = (await busyTime(devTools)) - before;
    const behind = -flick.yDistance - (await reached(page));
    const outlines = await page.evaluate(() => window.outlines.filter(Boolean).length / window.outlines.length);
    const elements = await page.evaluate(() => document.querySelectorAll('*').length);
    await devTools.send('HeapProfiler.collectGarbage');
    const { usedSize } = await devTools.send('Runtime.getHeapUsage');
    return { ...frames, busy, behind, elements, outlines, heap: usedSize };
  });
}

/** Runs in the page. Looks now and then whether a whole post is in the middle; more looks would cost frames. */
function watchPosts() {
  window.outlines = [];
  setInterval(() => {
    const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    window.outlines.push(!middle?.closest('[role=article]'));
  }, 250);
}

/** Somebody looks at their list before they scroll. */
async function openWorkouts(page, url, athlete) {
  await signIn(page, url, athlete);
  await page.goto(`${url}/workouts`);
  await page.getByRole('button', { name: 'Workout actions' }).first().waitFor();
  await page.waitForTimeout(LOOK_MS);
}

/** Once they have looked through all of it, the list holds many cards. */
async function openWorkoutsAfterAll(page, url, athlete) {
  await openWorkouts(page, url, athlete);
  const first = page.getByText('Full Body 0', { exact: true });
  await page.mouse.move(swipe.x, swipe.y);
  while (!(await first.isVisible())) {
    await page.mouse.wheel(0, 5000);
    await page.waitForTimeout(100);
  }
  await page.mouse.wheel(0, -100_000);
  await page.waitForTimeout(LOOK_MS);
}

/** Rows that are smaller than cards. */
async function openRuns(page, url) {
  await signIn(page, url, demoAccount);
  await page.goto(`${url}/running`);
  await page.getByText('History', { exact: true }).click();
  await page.waitForTimeout(LOOK_MS);
}

/** Of somebody who scrolls without end. */
async function openFeed(page, url) {
  const posts = await manyPosts(url);
  await signIn(page, url, demoAccount);
  await page.route('**/api/running/feed/**', (route) => {
    const offset = Number(new URL(route.request().url()).searchParams.get('offset') ?? 0);
    const nextOffset = offset + POSTS_A_PAGE;
    return route.fulfill({ json: { results: posts.slice(offset, nextOffset), nextOffset } });
  });
  await page.goto(`${url}/workouts/live_feed?segment=activity`);
  await page
    .getByLabel(/^Post by/)
    .first()
    .waitFor();
  await page.waitForTimeout(LOOK_MS);
}
