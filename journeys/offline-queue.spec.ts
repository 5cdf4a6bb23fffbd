/*
 * Checks that a workout finished offline reaches the server exactly once, after a reload in one
 * test and after one of two tabs was closed in the other. followFinished stands in for the
 * server's answer and records what was sent, so it has to be in place before the app starts. The
 * expected body is derived from the player's address.
 */
import type { APIRequestContext, BrowserContext, Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';
import { createTrainer, position } from './support/workouts';

const OFFLINE = /^You're offline/;
const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

/** Signs in somebody who has a workout, and gives its player's address. */
async function start(page: Page, request: APIRequestContext): Promise<string> {
  const { account, makeWorkout } = await createTrainer(request);
  const { player } = await makeWorkout('Legs', 'Plank');
  await signIn(page, account);
  await page.goto('/');
  // The app must be stored on the device before a test cuts the connection, or the reload offline
  // would find nothing to open.
  await waitUntilKept(page);
  return player;
}

async function openPlayer(page: Page, player: string): Promise<void> {
  await page.goto(player);
  await expect(position(page)).toHaveText('1 / 1');
}

/** The page celebrates at once, and the device has it a moment later. */
async function finishWorkout(page: Page): Promise<void> {
  await shown(page.getByRole('button', { name: 'Finish workout' })).click();
  await expect(page.getByText('Workout complete!')).toBeVisible();
  await waitUntilQueued(page, 'workout.complete');
}

/** What reaches the server for it. */
const completion = (player: string) => ({
  workoutId: player.split('/')[2],
  date: expect.any(String),
  complete: true,
});

/** Collects the completions that reach the server, which answers when it is told to. */
async function followFinished(context: BrowserContext) {
  const received: unknown[] = [];
  let answer = () => {};
  // A promise runs its function at once, so answer is already the real resolver when it is
  // returned below.
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve));
  await context.route('**/api/workout-sessions/', async (route) => {
    const sent = route.request().postDataJSON();
    // The player asks for today's training by the same address.
    if (!sent.complete) return route.fallback();
    // Recorded before the wait, so a repeated sending shows up even while the first is unanswered.
    received.push(sent);
    await mayAnswer;
    await route.fulfill({ json: {} });
  });
  return { received, answer };
}

test(
  'sends once what was finished offline, also after a restart',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const { received, answer } = await followFinished(context);
    const player = await start(page, request);
    await openPlayer(page, player);

    await context.setOffline(true);
    await expect(page.getByText(OFFLINE)).toBeVisible();
    await finishWorkout(page);
    await page.reload();
    await expect(page.getByText(OFFLINE)).toBeVisible();
    expect(received).toEqual([]);

    await context.setOffline(false);
    // Lasts long enough to be seen because the answer is still held back.
    await expect(page.getByText('Syncing 1 change…')).toBeVisible();
    answer();
    await expect(page.getByRole('status')).toHaveCount(0);
    // Compared after the status has gone: a list of exactly one rules out a second sending up to
    // then.
    expect(received).toEqual([completion(player)]);
  },
);

test(
  'sends from another tab what a closed one has left',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const { received, answer } = await followFinished(context);
    // Answers need no delay in this test, so they are released beforehand.
    answer();
    const player = await start(page, request);
    // Pages of one context share their storage, and with it what the app keeps on the device.
    const second = await context.newPage();
    await openPlayer(second, player);

    await context.setOffline(true);
    await expect(second.getByText(OFFLINE)).toBeVisible();
    await finishWorkout(second);
    await page.close();
    await context.setOffline(false);
    await expect.poll(() => received).toEqual([completion(player)]);
    await expect(second.getByRole('status')).toHaveCount(0);
  },
);
