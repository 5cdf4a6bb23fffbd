import type { BrowserContext, Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { expect, test } from './support/test';

const OFFLINE = /^You're offline/;
const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

/** Hands a finished workout to the queue, in the way in which one tab hands it to the one that sends. */
async function finishWorkout(page: Page, access: string, workoutId: string): Promise<void> {
  const { user_id: userId } = JSON.parse(Buffer.from(access.split('.')[1]!, 'base64url').toString());
  const now = Date.now();
  const entry = {
    id: `finish-${workoutId}`,
    kind: 'workout.complete',
    payload: { workoutId, date: '2026-03-05' },
    dedupeKey: `workout.complete:${workoutId}:2026-03-05`,
    status: 'queued',
    attempts: 0,
    createdAt: now,
    updatedAt: now,
    lastError: null,
  };
  const request = { do: 'add', viewer: `user:${userId}`, entry, strategy: 'replace' };
  const isKept = await page.evaluate((asked) => {
    const channel = new BroadcastChannel('kavel-tabs');
    return new Promise((resolve) => {
      channel.onmessage = ({ data }) => {
        if (data.message.is === 'answer' && data.message.id === asked.entry.id) resolve(data.message.answer);
      };
      channel.postMessage({ topic: 'outbox-work', message: { is: 'request', id: asked.entry.id, request: asked } });
    });
  }, request);
  expect(isKept).toBe(true);
}

/** What reaches the server, which answers when it is told to. */
async function followFinished(context: BrowserContext) {
  const received: unknown[] = [];
  let answer = () => {};
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve));
  await context.route('**/api/workout-sessions/', async (route) => {
    received.push(route.request().postDataJSON());
    await mayAnswer;
    await route.fulfill({ json: {} });
  });
  return { received, answer };
}

const waitUntilKept = (page: Page) =>
  expect.poll(() => page.evaluate(() => caches.has('current-build')), { timeout: 20_000 }).toBe(true);

test('sends once what was finished offline, also after a restart', async ({
  page,
  context,
  request,
  expectProblem,
}) => {
  expectProblem(NO_CONNECTION);
  const account = await createAccount(request);
  const { received, answer } = await followFinished(context);
  await signIn(page, account);
  await waitUntilKept(page);

  await context.setOffline(true);
  await expect(page.getByText(OFFLINE)).toBeVisible();
  await finishWorkout(page, account.access, '12');
  await page.reload();
  await expect(page.getByText(OFFLINE)).toBeVisible();
  expect(received).toEqual([]);

  await context.setOffline(false);
  await expect(page.getByText('Syncing 1 change…')).toBeVisible();
  answer();
  await expect(page.getByRole('status')).toHaveCount(0);
  expect(received).toEqual([{ workoutId: '12', date: '2026-03-05', complete: true }]);
});

test('sends from another tab what a closed one has left', async ({ page, context, request, expectProblem }) => {
  expectProblem(NO_CONNECTION);
  const account = await createAccount(request);
  const { received, answer } = await followFinished(context);
  answer();
  await signIn(page, account);
  await waitUntilKept(page);
  const second = await context.newPage();
  await second.goto('/');

  await context.setOffline(true);
  await expect(second.getByText(OFFLINE)).toBeVisible();
  await finishWorkout(second, account.access, '12');
  await page.close();
  await context.setOffline(false);
  await expect.poll(() => received).toHaveLength(1);
  await expect(second.getByRole('status')).toHaveCount(0);
});
