/*
 * Checks in a browser which clip plays, and what becomes of a like that can't reach the server.
 * Playback is judged by whether the time of a film moves on, so it needs no help from the player.
 * The first test rewrites the feed's answers on their way to the page, which lets it add a new
 * clip on top at a chosen moment. The like tests work with the button's name, which tells the
 * state: Like before, Unlike after.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

/**
 * Matches both names, so that the same locator still finds the button after it was pressed.
 */
const like = (page: Page) => shown(page.getByRole('button', { name: /^(Like|Unlike)$/ }));

/** Where the films are that move at this moment. */
async function playing(page: Page): Promise<string[]> {
  // Two looks at all films, 300 ms apart, are compared by their place in the document. A film
  // whose time is the same in both is left out, so an empty list means that nothing plays, not
  // even out of sight.
  const places = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('video')].map((film) => {
        const { top, left } = film.getBoundingClientRect();
        // In sight means that the film's corner lies exactly at the top left of the window. A clip
        // halfway through a swipe doesn't count, which is why callers poll.
        return { time: film.currentTime, place: top === 0 && left === 0 ? 'in sight' : 'out of sight' };
      }),
    );
  const before = await places();
  await page.waitForTimeout(300);
  const after = await places();
  return after.filter(({ time }, index) => time !== before[index]?.time).map(({ place }) => place);
}

test('plays the clip that is watched, and none when it can’t be seen', async ({ page }) => {
  let hasNewcomer = false;
  // Only films, so that a swipe leads from one to the next.
  await page.route('**/api/feed/media/', async (route) => {
    const headers = { ...route.request().headers(), 'X-Usual-Answers': 'on' };
    const answer = await route.fetch({ headers });
    // In this handler `page` is the rest of the answer's body and hides the browser page of the
    // same name.
    const { results, ...page } = await answer.json();
    const films = results.filter(({ feedKind }: { feedKind: string }) => feedKind === 'exercise_video');
    // A copy of the first film with an id and an author of its own, so that it counts as another
    // clip and can be told apart by name.
    const newest = { ...films[0], id: 9999, createdByProfile: { username: 'newcomer' } };
    await route.fulfill({
      response: answer,
      json: { ...page, results: hasNewcomer ? [newest, ...films] : films },
    });
  });
  await signIn(page, 'ana');
  await page.goto('/');
  const author = shown(page.getByRole('button', { name: /^Profile of/ }));
  await expect.poll(() => playing(page)).toEqual(['in sight']);
  const first = await author.innerText();

  await page.mouse.move(200, 400);
  // The one step back with the arrow key shows that this turn of the wheel moved by a single clip,
  // however far it went.
  await page.mouse.wheel(0, 2000);
  await expect(author).not.toHaveText(first);
  const second = await author.innerText();
  await expect.poll(() => playing(page)).toEqual(['in sight']);
  await page.keyboard.press('ArrowUp');
  await expect(author).toHaveText(first);
  await page.keyboard.press('ArrowDown');
  await expect(author).toHaveText(second);

  const pages = page.getByRole('tablist').first();
  // Whoever changes their mind on the way gets back as well.
  await pages.getByRole('tab', { name: 'Feed' }).click();
  await pages.getByRole('tab', { name: 'Clips' }).click();
  await expect.poll(() => playing(page)).toEqual(['in sight']);
  await pages.getByRole('tab', { name: 'Feed' }).click();
  await expect.poll(() => playing(page)).toEqual([]);
  await pages.getByRole('tab', { name: 'Clips' }).click();
  await expect.poll(() => playing(page)).toEqual(['in sight']);

  const setVisibility = (state: string) =>
    page.evaluate((visibilityState) => {
      // An own property on the document covers the browser's getter. It has to be configurable, or
      // the second call, back to visible, would throw.
      Object.defineProperty(document, 'visibilityState', { value: visibilityState, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  await setVisibility('hidden');
  await expect.poll(() => playing(page)).toEqual([]);
  await setVisibility('visible');
  await expect.poll(() => playing(page)).toEqual(['in sight']);

  await page.getByRole('tab', { name: 'Strength' }).click();
  await expect.poll(() => playing(page)).toEqual([]);
  hasNewcomer = true;
  // Waiting starts before the step back, since the answer could otherwise come and go unnoticed.
  const refreshed = page.waitForResponse('**/api/feed/media/');
  await page.goBack();
  await refreshed;
  // What has come on top meanwhile moves nothing.
  await expect.poll(() => playing(page)).toEqual(['in sight']);
  // The order is now newcomer, first, second. The second clip stays in sight although its index
  // went from 1 to 2, and two steps up lead to the newcomer.
  await expect(author).toHaveText(second);
  await page.keyboard.press('ArrowUp');
  await expect(author).toHaveText(first);
  await page.keyboard.press('ArrowUp');
  await expect(author).toHaveAccessibleName('Profile of newcomer');
});

test('keeps a like that the server hasn’t heard of through a refresh', async ({ page, request, expectProblem }) => {
  expectProblem(/ERR_FAILED/);
  await signIn(page, await createAccount(request));
  await page.route('**/like/', (route) => route.abort());
  await page.goto('/');
  await expect(like(page)).toHaveAccessibleName('Like');
  await like(page).click();
  await expect(like(page)).toHaveAccessibleName('Unlike');
  // Reloading sooner could lose the like before it is stored.
  await waitUntilQueued(page, 'feed.like');
  await page.reload();
  // The server's feed can't know of this like, so the name comes from what the page has kept.
  await expect(like(page)).toHaveAccessibleName('Unlike');

  await page.unroute('**/like/');
  // Nobody presses the button again: the waiting like goes out by itself. The last reload comes
  // only after the server has accepted it.
  await page.waitForResponse((answer) => answer.url().endsWith('/like/') && answer.ok());
  await page.reload();
  await expect(like(page)).toHaveAccessibleName('Unlike');
});

test('leads who likes a clip to the sign-in', async ({ page }) => {
  await page.goto('/');
  await like(page).click();
  await expect(page).toHaveURL(/\/auth\/login/);
});
