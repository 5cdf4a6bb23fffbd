/*
 * Times how a conversation with 10,000 messages behaves beside one with 50, in a browser window
 * the size of a phone. After signing in and restoring the messages, it opens both once with their
 * whole history, slows the processor and then tries them out by turns. Each try gives the time to
 * open, the busy time for a swipe and the time until a sent message is drawn. All of this happens
 * in one page without a reload, as the loaded history has to last through the runs.
 */
import { chromium } from '@playwright/test';

import { prepareLongConversation, RECOVERY_PASSWORD } from '../longConversation/prepare.ts';
import { findChromium } from '../setup/systemTools.mjs';
import { demoAccount, signIn } from './accounts.mjs';
import { busyTime } from './busyTime.mjs';
import { withService } from './withService.mjs';

const RUNS = 3;
const SLOWER_CPU = 4;
const SCREENS = 3;
/** What a conversation looks up when it opens is done by then. */
const LOOK_MS = 2500;

/** Everything in them is loaded first, as for somebody who has read all of it. */
export const measureConversations = () => withService({ prepare: prepareLongConversation }, measureAt);

async function measureAt(url) {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const context = await browser.newContext({ viewport: { width: 412, height: 892 } });
    const page = await context.newPage();
    await signIn(page, url, demoAccount);
    await page.goto(`${url}/messages-tab`);
    await page.getByLabel('Recovery password', { exact: true }).fill(RECOVERY_PASSWORD);
    await page.getByRole('button', { name: 'Restore messages' }).click();

    const conversations = [
      { name: '50', other: '@coach', runs: [] },
      { name: '10,000', other: '@ben', runs: [] },
    ];
    for (const { other } of conversations) await loadWhole(page, other);
    // The processor is slowed only now, so the long loading before it runs at full speed and stays
    // within its timeout.
    const devTools = await context.newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
    for (let run = 0; run < RUNS; run++) {
      for (const { other, runs } of conversations) runs.push(await tryOut(page, devTools, other));
    }
    return conversations;
  } finally {
    await browser.close();
  }
}

const conversationWith = (page, other) => page.getByRole('link').filter({ hasText: other, visible: true });
const goBack = (page) => page.getByRole('button', { name: 'Back', exact: true }).filter({ visible: true }).click();

/**
 * Answers the page's request for the first messages with all of them: it follows `next` from page
 * to page, joins the results and says that nothing comes after them.
 */
async function loadWhole(page, other) {
  const messages = /\/messages\/conversations\/[^/]+\/messages\/$/;
  await page.route(messages, async (route) => {
    const { authorization } = route.request().headers();
    const results = [];
    for (let next = `${route.request().url()}?page_size=100`; next;) {
      const answer = await fetch(next, { headers: { authorization } });
      const onPage = await answer.json();
      results.push(...onPage.results);
      next = onPage.next;
    }
    await route.fulfill({ json: { results, next: null } });
  });
  // The wait is set up before the press, as an answer that came in between would be missed.
  const answered = page.waitForResponse(messages);
  await conversationWith(page, other).click();
  await answered;
  await page.getByLabel('Loading more').waitFor({ state: 'detached', timeout: 180_000 });
  // Without this, later requests for messages would again be answered with the whole history.
  await page.unroute(messages);
  await goBack(page);
}

/**
 * Starts and ends at the list of conversations, so that the next try finds its link there. The
 * pauses keep work left over from one step out of the figures of the next.
 */
async function tryOut(page, devTools, other) {
  await conversationWith(page, other).waitFor();
  await page.waitForTimeout(LOOK_MS);
  const open = await timeUntil(page, conversationWith(page, other), 'textarea');
  await page.waitForTimeout(LOOK_MS);

  const before = await busyTime(devTools);
  const swipe = { x: 206, y: 200, yDistance: 600, speed: 1600, gestureSourceType: 'mouse' };
  for (let count = 0; count < SCREENS; count++) await devTools.send('Input.synthesizeScrollGesture', swipe);
  // The busy time is a running total, so the difference counts: 90 ms more after three swipes are
  // 30 ms for each.
  const scroll = ((await busyTime(devTools)) - before) / SCREENS;
  await page.getByRole('button', { name: 'Scroll to latest' }).click();
  await page.waitForTimeout(LOOK_MS);

  // The time in the text makes it unlike that of earlier runs, whose messages would otherwise end
  // the wait at once.
  const text = `Written at ${Date.now()}`;
  await page.locator('textarea').filter({ visible: true }).fill(text);
  const write = await timeUntil(page, page.getByRole('button', { name: 'Send', exact: true }), 'div', text);
  await page.waitForTimeout(LOOK_MS);
  await goBack(page);
  return { open, scroll, write };
}

/** From a press on `button` until an element of this kind, and with this text, has been drawn. */
async function timeUntil(page, button, selector, text = '') {
  // The press and the clock both run inside the page, so the way between this script and the
  // browser isn't counted. Only elements without children are compared, or a wrapper around the
  // text would match too.
  const element = await button.elementHandle();
  return page.evaluate(
    async ([pressed, kind, content]) => {
      const isThere = () =>
        [...document.querySelectorAll(kind)].some(
          (one) => one.childElementCount === 0 && one.textContent === content && one.checkVisibility(),
        );
      const start = performance.now();
      pressed.click();
      await new Promise((resolve) => {
        // A frame's callback runs before that frame is painted; the timeout lets the painting come
        // first.
        const look = () => (isThere() ? setTimeout(resolve) : requestAnimationFrame(look));
        requestAnimationFrame(look);
      });
      return performance.now() - start;
    },
    [element, selector, text],
  );
}
