import type { APIRequestContext, Locator, Page } from '@playwright/test';

import { createAccount, signIn, signOut } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const title = (page: Page, name: string) => shown(page.getByText(name, { exact: true }));
const sets = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));

/** Of a workout, an exercise or a list. */
interface Answer {
  id: string;
  exercises: { id: string }[];
  results: unknown[];
}

interface Owner {
  username: string;
  send(method: string, path: string, data?: object): Promise<Answer>;
}

/** A new account, and requests in its name. */
async function newcomer(request: APIRequestContext) {
  const account = await createAccount(request);
  const headers = { authorization: `Bearer ${account.access}` };
  const send: Owner['send'] = async (method, path, data) =>
    (await request.fetch(path, { method, headers, data })).json();
  return { ...account, send };
}

/** Two sets of each exercise, with ten repetitions of 40 kg. */
async function makeWorkout({ send }: Owner, name: string, exercises: string[]): Promise<string> {
  const { id } = await send('POST', '/api/workouts/', { title: name });
  const ids = new Map<string, string>();
  for (const exercise of new Set(exercises)) {
    ids.set(exercise, (await send('POST', '/api/exercises/', { name: exercise })).id);
  }
  const path = `/api/workouts/${id}/`;
  const added = { exerciseIds: exercises.map((exercise) => ids.get(exercise)) };
  for (const item of (await send('POST', `${path}add_exercises/`, added)).exercises) {
    await send('PATCH', `${path}exercise-items/${item.id}/`, { sets: 2, reps: 10, weight_kg: 40 });
  }
  return id;
}

test('a training goes on while the connection is lost', async ({ page, context, request, expectProblem }) => {
  expectProblem(NO_CONNECTION);
  const viewer = await newcomer(request);
  await makeWorkout(viewer, 'Push Day', ['Bench Press', 'Dips', 'Bench Press']);
  await signIn(page, viewer);
  await page.goto('/workouts');

  // The first exercise is open from the start.
  await button(page, 'Complete Bench Press set 1').click();
  await expect(shown(page.getByRole('timer'))).toHaveText(/^Rest\d\d:\d\d$/);
  await expect(button(page, 'Bench Press, 1 of 2 sets complete')).toHaveCount(1);
  await expect(button(page, 'Bench Press, 0 of 2 sets complete')).toHaveCount(1);

  await context.setOffline(true);
  await button(page, 'Increase Bench Press set 2 weight').click();
  await expect(
    page.getByText('Could not save workout template set. Your previous values were restored.'),
  ).toBeVisible();
  await expect(title(page, 'Not saved: 10 × 42.5 kg')).toBeVisible();
  await context.setOffline(false);
  await button(page, 'Try again').click();
  await expect(title(page, 'Not saved: 10 × 42.5 kg')).toHaveCount(0);
  await button(page, 'Complete Bench Press set 2').click();
  await expect(button(page, 'Bench Press exercise complete')).toBeDisabled();

  // One rest for the whole page, whichever exercise is open.
  await button(page, 'Dips, 0 of 2 sets complete').click();
  await expect(sets(page, 'Dips')).toBeVisible();
  await expect(shown(page.getByRole('timer'))).toBeVisible();
  await button(page, 'Skip rest').click();
  await expect(shown(page.getByRole('timer'))).toHaveCount(0);

  await page.reload();
  await expect(shown(page.getByRole('spinbutton', { name: 'Bench Press set 2 weight' }))).toHaveText(/42\.5/);
});

test('a double tap does what one tap does', async ({ page, request }) => {
  const viewer = await newcomer(request);
  await makeWorkout(viewer, 'Push Day', ['Bench Press', 'Dips']);
  await signIn(page, viewer);
  await page.goto('/workouts');

  await tapTwice(page, button(page, 'Complete Bench Press set 1').last());
  await expect(shown(page.getByRole('timer'))).toBeVisible();
  await tapTwice(page, button(page, 'Skip rest'));
  await expect(shown(page.getByRole('timer'))).toHaveCount(0);
  await expect(button(page, 'Bench Press, 1 of 2 sets complete')).toBeVisible();
  await tapTwice(page, shown(page.getByRole('checkbox', { name: 'Complete Bench Press set 2' })));
  await expect(button(page, 'Bench Press, 2 of 2 sets complete')).toBeVisible();

  // The tab bar is where the button was.
  await button(page, 'Workout actions').click();
  await page.getByRole('button', { name: 'Remove exercises' }).click();
  await shown(page.getByRole('checkbox', { name: /Dips/ })).click();
  await tapTwice(page, button(page, 'Remove 1 Exercises'));
  await expect(shown(page.getByText('1 exercise'))).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

/** As fast as a finger does it, and at the same place, wherever the target has gone meanwhile. */
async function tapTwice(page: Page, target: Locator): Promise<void> {
  await expect(target).toBeEnabled();
  await target.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await target.boundingBox())!;
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2);
  await tap();
  await page.waitForTimeout(150);
  await tap();
}

test('makes, renames and deletes a workout, and brings it back when the server refuses', async ({
  page,
  request,
  expectProblem,
}) => {
  expectProblem(/503|Failed to delete workout/);
  const viewer = await newcomer(request);
  await signIn(page, viewer);
  await page.goto('/workouts');
  await button(page, 'Create a workout').click();
  await page.getByRole('button', { name: 'Blank Workout' }).click();
  await expect(title(page, 'Workout 1')).toBeVisible();
  await expect(title(page, '1 workout')).toBeVisible();
  await shown(page.getByRole('tab', { name: 'My Exercises' })).click();
  await button(page, 'Create').click();
  await page.getByRole('button', { name: 'Strength Workout' }).click();

  await button(page, 'Workout actions').click();
  await page.getByRole('button', { name: 'Rename' }).click();
  await page.getByLabel('Workout title').fill('Legs');
  await page.keyboard.press('Enter');
  await expect(title(page, 'Legs')).toBeVisible();

  let isRefusing = true;
  await page.route(/\/api\/workouts\/\d+\/$/, (route) =>
    isRefusing && route.request().method() === 'DELETE' ? route.fulfill({ status: 503 }) : route.fallback(),
  );
  await swipeAway(page, 'Legs');
  await page.getByText('Delete').click();
  await expect(title(page, 'Legs')).toBeVisible();
  await expect(page.getByText('Could not remove the workout. It is back in your list.')).toBeVisible();
  isRefusing = false;
  await swipeAway(page, 'Legs');
  await page.getByText('Delete').click();
  await expect(title(page, 'No workouts yet')).toBeVisible();
  await expect.poll(async () => (await viewer.send('GET', '/api/workouts/')).results).toEqual([]);
});

/** With the mouse, which takes hold of a card as a finger does. */
async function swipeAway(page: Page, name: string): Promise<void> {
  const place = await title(page, name).boundingBox();
  const [x, y] = [place!.x + 200, place!.y + 5];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x - 150, y, { steps: 5 });
  await page.mouse.up();
}

test("somebody else's workout can be looked at, copied and put away", async ({ page, request }) => {
  const coach = await newcomer(request);
  const viewer = await newcomer(request);
  const id = await makeWorkout(coach, 'Hips', ['Hip Thrust']);
  await coach.send('PUT', `/api/workouts/${id}/mentions/`, { usernames: [viewer.username] });
  await signIn(page, viewer);
  await page.goto('/workouts');

  await expect(title(page, 'Read-only workout template')).toBeVisible();
  await expect(shown(page.getByText(`mentioned by @${coach.username}`))).toBeVisible();
  await button(page, 'Workout actions').click();
  await expect(page.getByRole('dialog').getByRole('button')).toHaveText([/Share/, /Copy workout/, /Remove mention/]);
  await page.getByRole('button', { name: 'Copy workout' }).click();
  await expect(page.getByText('Workout copied to your profile as Hips!')).toBeVisible();
  await expect(title(page, '2 workouts')).toBeVisible();
  const card = page.locator('div', { hasText: 'mentioned by', has: button(page, 'Workout actions') }).last();
  await card.getByRole('button', { name: 'Workout actions' }).click();
  await page.getByRole('button', { name: 'Remove mention' }).click();
  await expect(title(page, '1 workout')).toBeVisible();
  await expect(shown(page.getByText('mentioned by'))).toHaveCount(0);

  await signOut(page);
  await signIn(page, coach);
  await page.goto('/workouts');
  await expect(title(page, '1 workout')).toBeVisible();
  await expect(button(page, 'Complete Hip Thrust set 1')).toBeVisible();
});

test('goes through a long list, also after a lost page, to a workout of sixty exercises', async ({
  page,
  context,
  expectProblem,
}) => {
  expectProblem(NO_CONNECTION);
  await signIn(page, 'ben');
  await page.goto('/workouts');
  await expect(title(page, '13 workouts')).toBeVisible();
  const long = shown(page.getByText('60 exercises'));
  await page.mouse.move(200, 600);
  let isPageLost = false;
  page.on('requestfailed', (request) => (isPageLost ||= request.url().includes('/api/workouts/?')));
  await context.setOffline(true);
  await expect(async () => {
    await page.mouse.wheel(0, 800);
    expect(isPageLost).toBe(true);
  }).toPass();
  await context.setOffline(false);
  await expect(async () => {
    await page.mouse.wheel(0, 800);
    await expect(long).toBeInViewport({ timeout: 200 });
  }).toPass();
});
