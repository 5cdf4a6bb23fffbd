/*
 * Uses the exercise player as its owner would and judges playback by the position of the video
 * element, since a visible film may still stand still. The tests step through a list, play without
 * reception, edit titles, upload a film and add an exercise to a workout. Several of them leave a
 * step half done, by moving on, reloading or failing a request, and then look at what was kept.
 * Two helpers carry the playback checks: expectPlaying wants one video whose position changes,
 * expectLoop wants that position to drop.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { keptText, shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';
import { waitForFilm } from './support/workouts';

const title = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));
const button = (page: Page, name: string) => shown(page.getByRole('button', { name }));

/**
 * One entry for each video element in the page; without a video the list is empty and the callers
 * fall back to 0.
 */
const positions = (page: Page) =>
  page.evaluate(() => [...document.querySelectorAll('video')].map((film) => film.currentTime));

async function expectPlaying(page: Page): Promise<void> {
  // A change of exercise may not leave the former film in the page, where it could go on beside
  // the new one.
  await expect(page.locator('video')).toHaveCount(1);
  const [before = 0] = await positions(page);
  // Compares for difference and not for growth, so a film that starts over during the check also
  // counts as playing.
  await expect.poll(async () => (await positions(page))[0] !== before, { intervals: [100] }).toBe(true);
}

/** Sees the film begin again. */
async function expectLoop(page: Page): Promise<void> {
  // Replaced at each look, so neighbouring positions are compared. With 0.1, 3.8 and 0.3 the last
  // is lower than 3.8 and shows the loop; compared with the first, 0.1, it would be missed.
  let [before = 0] = await positions(page);
  const hasGoneBack = async () => {
    const [now = 0] = await positions(page);
    const isBack = now < before;
    before = now;
    return isBack;
  };
  await expect.poll(hasGoneBack, { intervals: [100] }).toBe(true);
}

test('plays an exercise of the list and the ones beside it, however quickly they are changed', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/workouts/exercises_tab');
  await shown(page.getByText('Push-up')).click();
  await expect(title(page, 'Push-up')).toBeVisible();
  await expectPlaying(page);

  const counter = shown(page.getByText(/^\d+ \/ \d+$/));
  const [position, count] = (await counter.innerText()).split(' / ').map(Number);
  // Push-up is the last of the list, so the way to the first takes count - 1 steps: with 5
  // exercises, four presses lead from 5 to 1.
  expect(position).toBe(count);
  for (let step = 1; step < count!; step++) await button(page, 'Prev').click();
  await expect(counter).toHaveText(`1 / ${count}`);
  // The presses follow without waiting for a film in between. Afterwards the title and the single
  // playing film still have to belong to the last exercise.
  for (let step = 1; step < count!; step++) await button(page, 'Next').click();
  await expect(title(page, 'Push-up')).toBeVisible();
  await expectPlaying(page);
  await expect(button(page, 'Next')).toBeDisabled();
});

test('plays without reception what was played before', { tag: '@device' }, async ({ page, context, expectProblem }) => {
  expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
  await signIn(page, 'ben');
  await page.goto('/workouts/exercises_tab');
  await waitUntilKept(page);
  await shown(page.getByText('Bench Press')).click();
  await expectPlaying(page);
  // Counts the entries in the index of stored film segments. As long as there is no index, the
  // count is 0.
  const stored = async () =>
    Object.keys(JSON.parse((await keptText(page, '@trenix:hls-segment-cache-index:v3')) ?? '{}')).length;
  // Going offline before a segment is stored would leave nothing to play after the reload.
  await expect.poll(stored).toBeGreaterThan(0);

  await context.setOffline(true);
  await page.reload();
  await expect(title(page, 'Bench Press')).toBeVisible();
  await expectPlaying(page);
  // Only its beginning is on the device, and that goes on in a loop.
  await expectLoop(page);

  // What was never played has to wait.
  await button(page, 'Prev').click();
  await button(page, 'Prev').click();
  await expect(button(page, 'Try again')).toBeVisible();
  await context.setOffline(false);
  // Nobody presses the button: the player has to notice by itself that the connection is back.
  await expect(button(page, 'Try again')).toBeHidden();
  await expectPlaying(page);
});

test('gives a title to the exercise that was being edited, and a like to the one that shows', async ({
  page,
  request,
}) => {
  const account = await createAccount(request);
  const headers = { Authorization: `Bearer ${account.access}` };
  // Created one after the other, because the player starts with the newest: Curl shows first and
  // Row follows.
  for (const name of ['Row', 'Curl']) await request.post('/api/exercises/', { data: { name }, headers });
  const sent: unknown[] = [];
  // Records the changes of exercises that leave the page, so the test can tell how many were sent
  // and with what title.
  page.on('request', (asked) => {
    if (asked.method() === 'PATCH' && asked.url().includes('/exercises/')) sent.push(asked.postDataJSON());
  });
  await signIn(page, account);
  await page.goto('/player/single');

  await expect(title(page, 'Curl')).toBeVisible();
  await button(page, 'Edit title').click();
  await page.getByLabel('Exercise title').fill('Hammer Curl');
  // Moves on without saving. The typed title has to go to Curl, which was being edited, although
  // Row is showing by then.
  await button(page, 'Next').click();
  await expect(title(page, 'Row')).toBeVisible();
  await button(page, 'Like').click();
  await expect(shown(page.getByLabel('1 likes'))).toBeVisible();

  await button(page, 'Prev').click();
  await expect(title(page, 'Hammer Curl')).toBeVisible();
  // Like, and not Unlike, shows that the like stayed with Row.
  await expect(button(page, 'Like')).toBeVisible();
  await button(page, 'Edit title').click();
  await page.getByLabel('Exercise title').fill('Cable Curl');
  // Waits from before the click, as a quick answer could otherwise be missed.
  const saved = page.waitForResponse((answer) => answer.request().method() === 'PATCH');
  await button(page, 'Save title').click();
  await saved;
  // One change for each title: leaving the field and pressing the button must not both send.
  expect(sent).toEqual([{ name: 'Hammer Curl' }, { name: 'Cable Curl' }]);

  await page.reload();
  await expect(title(page, 'Cable Curl')).toBeVisible();
  await button(page, 'Next').click();
  await expect(title(page, 'Row')).toBeVisible();
  await expect(button(page, 'Unlike')).toBeVisible();
});

test(
  'gives an exercise the video that its owner chooses, also when the page is closed during the upload',
  { tag: '@device' },
  async ({ page, request }) => {
    const account = await createAccount(request);
    const headers = { Authorization: `Bearer ${account.access}` };
    await request.post('/api/exercises/', { data: { name: 'Row' }, headers });
    await signIn(page, account);
    await page.goto('/player/single');
    // The wait has to begin before the click that opens the chooser.
    const choosing = page.waitForEvent('filechooser');
    await button(page, 'Upload exercise video').click();
    // The line is so slow that nothing arrives.
    await page.route('**/upload-video/', () => {}, { times: 1 });
    // The stub above never answers, and it holds for one request. The upload that follows the
    // reload therefore reaches the service.
    const leaving = page.waitForRequest('**/upload-video/');
    await (await choosing).setFiles('journeys/support/film.mp4');
    await leaving;
    await expect(shown(page.getByText('0% uploaded'))).toBeVisible();
    await expect(button(page, 'Upload exercise video')).toHaveCount(0);
    // The reload cuts off the hanging upload. The file is not chosen again, so the film has to
    // come from what the page kept.
    await page.reload();
    await waitForFilm(page);
    await expectPlaying(page);
  },
);

test('adds an exercise to the last workout and goes there, or says why that failed', async ({
  page,
  expectProblem,
}) => {
  expectProblem(/503/);
  await signIn(page, 'coach');
  await page.goto('/player/single');
  // Noted beforehand, to recognise the same exercise in the workout later.
  const name = await shown(page.getByRole('heading')).innerText();
  const detail = 'The gym is closed.';
  // Fails once, so the second press of the same button goes through to the service.
  await page.route('**/add_exercise/', (route) => route.fulfill({ status: 503, json: { detail } }), { times: 1 });
  await button(page, 'Add to Last Workout').click();
  await expect(page.getByText('Failed to add exercise to last workout')).toBeVisible();
  await expect(page.getByText(detail)).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await button(page, 'Add to Last Workout').click();
  // The address names the exercise to begin with, so the workout has to open at the one just added
  // and not at its start.
  await expect(page).toHaveURL(/\/workouts\/\d+\/play\?initialExerciseId=\d+&t=\d+/);
  await expect(title(page, name)).toBeVisible();
});

test('who is signed out is led to the sign-in, and not told that something failed', async ({ page, expectProblem }) => {
  // The refused request is expected here; what counts is that the page offers the sign-in.
  expectProblem(/status of 401/);
  await page.goto('/player/single');
  await expect(page.getByText('Login to see your exercises')).toBeVisible();
  await page.getByRole('button', { name: 'Login', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Log in', exact: true })).toBeVisible();
});
