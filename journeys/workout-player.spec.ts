import type { APIRequestContext, Page } from '@playwright/test';

import { createAccount, DEMO_PASSWORD, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|ERR_FAILED|Network Error/;

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const title = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));
const counter = (page: Page) => shown(page.getByText(/^\d+ \/ \d+$/));
const next = (page: Page) => button(page, 'Next exercise').click();

async function expectPlaying(page: Page): Promise<void> {
  await expect(page.locator('video')).toHaveCount(1);
  const position = () => page.locator('video').evaluate((film: HTMLVideoElement) => film.currentTime);
  const before = await position();
  await expect.poll(position, { intervals: [100] }).not.toBe(before);
}

/** Makes a workout of exercises that have films, and signs in as its owner. */
async function makeWorkout(page: Page, request: APIRequestContext, ...names: string[]) {
  const account = await createAccount(request);
  const headers = { Authorization: `Bearer ${account.access}` };
  const { id } = await (await request.post('/api/workouts/', { headers, data: { title: 'Legs' } })).json();
  const path = `/api/workouts/${id}/`;
  for (const name of names) {
    const found = await (
      await request.get('/api/exercises/suggest/', { headers, params: { q: name, limit: 1 } })
    ).json();
    const [exercise] = found.results ?? found;
    await request.post(`${path}add_exercises/`, { headers, data: { exerciseIds: [exercise.id] } });
  }
  await signIn(page, account);
  return {
    player: `/workouts/${id}/play`,
    async notes(): Promise<string[]> {
      const { exercises } = await (await request.get(path, { headers })).json();
      return exercises.map(({ notes }: { notes: string }) => notes);
    },
  };
}

async function writeNote(page: Page, text: string): Promise<void> {
  await button(page, 'Notes').click();
  await page.getByRole('textbox', { name: 'Exercise Notes' }).fill(text);
  await page.getByRole('button', { name: 'Save' }).click();
}

test('trains a workout whose connection is lost in the middle', async ({ page, context, request, expectProblem }) => {
  test.slow();
  expectProblem(NO_CONNECTION);
  const workout = await makeWorkout(page, request, 'Back Squat', 'Deadlift', 'Back Squat');
  await expect.poll(() => page.evaluate(() => caches.has('current-build')), { timeout: 20_000 }).toBe(true);
  // Nobody has touched this page yet, so the film has to begin without its sound.
  await page.goto(workout.player);
  await expect(title(page, 'Back Squat')).toBeVisible();
  await expectPlaying(page);
  await button(page, /^SETS/).click();
  await page.getByRole('textbox').fill('4');
  await button(page, 'Apply').click();
  await expect(button(page, 'SETS 4')).toBeVisible();

  await context.setOffline(true);
  await next(page);
  await expect(title(page, 'Deadlift')).toBeVisible();
  await expectPlaying(page);
  await button(page, /^WEIGHT/).click();
  const weight = page.getByRole('textbox');
  await weight.fill('62,5');
  await button(page, 'Apply').click();
  await expect(shown(page.getByRole('alert'))).toBeVisible();
  await expect(weight).toHaveValue('62,5');
  await button(page, 'Cancel').click();
  // The same exercise as the first, and not the same place in the workout.
  await next(page);
  await writeNote(page, 'Bench was taken');
  await expect(page.getByText('Could not save your changes. They are kept on this phone.')).toBeVisible();
  const finished: unknown[] = [];
  page.on('request', (asked) => {
    const sent = asked.method() === 'POST' && asked.url().endsWith('/workout-sessions/') ? asked.postDataJSON() : {};
    if (sent.complete) finished.push(sent);
  });
  await button(page, 'Finish workout').click();
  await expect(page.getByText('Workout complete!')).toBeVisible();
  await button(page, 'Done').click();
  await expect(counter(page)).toHaveCount(0);

  await context.setOffline(false);
  await expect.poll(() => finished.length).toBe(1);
  await page.goto(`${workout.player}?initialExerciseId=`);
  await expect.poll(workout.notes).toEqual(['', '', 'Bench was taken']);
  await expect(button(page, 'SETS 4')).toBeVisible();
});

test('plays the film when its stream fails', async ({ page, request, expectProblem }) => {
  expectProblem(/ERR_FAILED/);
  const workout = await makeWorkout(page, request, 'Plank');
  await page.route('**/hls/**', (route) => route.abort());
  await page.goto(workout.player);
  await expectPlaying(page);
  expect(await page.locator('video').getAttribute('src')).toMatch(/\.mp4/);
});

test('goes through sixty exercises as fast as one can tap', async ({ page }) => {
  await signIn(page, 'ben');
  await page.goto('/workouts');
  const workouts = await page.request.post('/api/auth/token/', { data: { username: 'ben', password: DEMO_PASSWORD } });
  const headers = { Authorization: `Bearer ${(await workouts.json()).access}` };
  const { results } = await (await page.request.get('/api/workouts/?page_size=50', { headers })).json();
  const { id } = results.find(({ exerciseCount }: { exerciseCount: number }) => exerciseCount === 60);
  await page.goto(`/workouts/${id}/play`);
  await expect(counter(page)).toHaveText('1 / 60');
  for (let step = 1; step < 60; step++) await next(page);
  await expect(counter(page)).toHaveText('60 / 60');
  await expectPlaying(page);
});

test("shows somebody else's workout without changing it", async ({ page, request }) => {
  const signedIn = await request.post('/api/auth/token/', { data: { username: 'ben', password: DEMO_PASSWORD } });
  const headers = { Authorization: `Bearer ${(await signedIn.json()).access}` };
  const { results } = await (await request.get('/api/workouts/?page_size=10', { headers })).json();
  const changes: string[] = [];
  page.on('request', (asked) => {
    if (asked.method() !== 'GET' && asked.url().includes('/workout')) changes.push(asked.url());
  });
  await signIn(page, 'ana');
  await page.goto(`/workouts/${results[0].id}/play?username=ben`);
  await expectPlaying(page);
  await expect(button(page, 'Notes')).toBeVisible();
  for (const name of ['Add exercise', 'Edit title']) await expect(button(page, name)).toHaveCount(0);
  await expect(button(page, /^REPS AVG/)).toBeDisabled();
  await button(page, 'Back').click();
  await expect(page).toHaveURL(/\/users\/ben$/);
  expect(changes).toEqual([]);
});

test('leads back from a workout that is gone', async ({ page, expectProblem }) => {
  expectProblem(/404/);
  await signIn(page, 'ana');
  await page.goto('/workouts/987654/play');
  await expect(page.getByText('Loading workout…')).toBeVisible();
  await button(page, 'Go Back').click();
  await expect(page.getByRole('tab', { name: /^Profile/ })).toBeVisible();
});
