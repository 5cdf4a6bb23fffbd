import type { APIRequestContext, Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, strict, test } from './support/test';
import { createTrainer, waitForFilm } from './support/workouts';

const VIDEO = 'journeys/support/film.mp4';

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name, exact: true }));
const exercise = (page: Page, name: string | RegExp) => shown(page.getByRole('checkbox', { name }));
const tab = (page: Page, name: string) => shown(page.getByRole('tab', { name, exact: true }));

interface Item {
  id: string;
  sets: number;
  notes: string;
  exercise: { id: string; name: string };
}

/** A new account with these exercises, and what a test looks up or prepares on the server for it. */
async function start(page: Page, request: APIRequestContext, names: string[] = []) {
  const { account, send } = await createTrainer(request);
  const ids: string[] = [];
  for (const name of names) ids.push((await send('POST', '/api/exercises/', { name })).id);
  await signIn(page, account);

  const itemsOf = async (workoutId: string): Promise<Item[]> =>
    (await send('GET', `/api/workouts/${workoutId}/`)).exercises;
  return {
    ids,
    send,
    itemsOf,
    listOf: async (path: string) => (await send('GET', path)).results,
    namesOf: async (workoutId: string) => (await itemsOf(workoutId)).map((item) => item.exercise.name),
    /** A workout of the account's exercises, each named by its place among them. */
    async makeWorkout(...places: number[]): Promise<string> {
      const { id } = await send('POST', '/api/workouts/', { title: 'Full Body' });
      await send('POST', `/api/workouts/${id}/add_exercises/`, { exerciseIds: places.map((place) => ids[place]) });
      return id;
    },
  };
}

test('makes one workout of the picked exercises, in the order of picking', strict, async ({ page, request }) => {
  const { listOf, namesOf } = await start(page, request, ['Dead Bug', 'Goblet Squat']);
  await page.goto('/');
  await page.goto('/workouts');
  await button(page, 'Create a workout').dblclick();
  await button(page, 'Exercise Picker').click();
  await exercise(page, 'Dead Bug').click();
  await tab(page, 'Public Exercises').click();
  await exercise(page, 'Jumping Jack').click();
  await tab(page, 'My Exercises').click();
  await exercise(page, 'Goblet Squat').click();
  await exercise(page, 'Dead Bug').click();
  await exercise(page, 'Dead Bug').click();
  await button(page, 'Next (3)').dblclick();

  await expect(page).toHaveURL(/\/workouts\?initialTab=workouts/);
  await expect(shown(page.getByText('3 exercises'))).toBeVisible();
  await expect.poll(() => listOf('/api/workouts/')).toHaveLength(1);
  const [workout] = await listOf('/api/workouts/');
  expect(workout.title).toBe('Workout 1');
  await expect.poll(() => namesOf(workout.id)).toEqual(['Jumping Jack', 'Goblet Squat', 'Dead Bug']);
  await page.goBack();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
});

test('a page comes all the same when something stops it on its way', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/workouts/new');
  const scroller = tab(page, 'Public Exercises')
    .locator('xpath=ancestor::*[@role="tablist"]/following-sibling::*/*')
    .first();
  await expect(exercise(page, 'Push-up').first()).toBeVisible();
  await tab(page, 'Public Exercises').click();
  await scroller.evaluate(async (element) => {
    while (element.scrollLeft === 0) await new Promise(requestAnimationFrame);
    element.scrollTo({ left: 0, behavior: 'instant' });
  });
  await expect(exercise(page, 'Jumping Jack')).toBeInViewport();
});

test('keeps the picks of a workout that could not be made', async ({ page, request, expectProblem }) => {
  expectProblem(/status of 503|Create workout failed/);
  await start(page, request, ['Dead Bug']);
  await page.route('**/api/workouts/', (route) =>
    route.request().method() === 'POST' ? route.fulfill({ status: 503, json: {} }) : route.fallback(),
  );
  await page.goto('/workouts/new');
  await exercise(page, 'Dead Bug').click();
  await button(page, 'Next (1)').click();
  await expect(shown(page.getByText(/^Could not create the workout\./))).toBeVisible();
  await button(page, 'Create a workout').click();
  await button(page, 'Exercise Picker').click();
  await expect(exercise(page, 'Dead Bug')).toBeChecked();
});

test('adds what a search finds', async ({ page, request }) => {
  const { makeWorkout, namesOf } = await start(page, request, ['Dead Bug', 'Goblet Squat']);
  const workoutId = await makeWorkout(0);
  await page.goto('/workouts');
  await button(page, 'Workout actions').click();
  await button(page, 'Add exercises').click();
  const search = page.getByLabel('Search suggested exercises');
  await search.fill('goblet');
  await exercise(page, 'Goblet Squat').tap();
  await expect(search).toBeFocused();
  await button(page, 'Add 1 Exercises').click();
  await expect(page).toHaveURL(/\/workouts\?initialTab=workouts/);
  await expect.poll(() => namesOf(workoutId)).toEqual(['Dead Bug', 'Goblet Squat']);
});

test('puts exercises in the place of another one, and leads back to the player', async ({ page, request }) => {
  const { ids, send, makeWorkout, itemsOf } = await start(page, request, [
    'Dead Bug',
    'Squat',
    'Copenhagen Row',
    'Plank',
  ]);
  const workoutId = await makeWorkout(0, 1, 0);
  const squat = (await itemsOf(workoutId))[1]!;
  await send('PATCH', `/api/workouts/${workoutId}/exercise-items/${squat.id}/`, { sets: 4 });
  await page.goto(
    `/workouts/${workoutId}/add-exercises?suggestedTitle=Copenhagen&returnTo=player&replaceWorkoutExerciseId=${squat.id}`,
  );
  await exercise(page, 'Copenhagen Row').click();
  await tab(page, 'My Exercises').click();
  await exercise(page, 'Plank').click();
  await button(page, 'Add 2 Exercises').click();
  await expect(page).toHaveURL(new RegExp(`/workouts/${workoutId}/play\\?.*initialExerciseId=${ids[2]}`));
  const placed = async () => (await itemsOf(workoutId)).map((item) => [item.exercise.name, item.sets]);
  await expect.poll(placed).toEqual([
    ['Dead Bug', 0],
    ['Copenhagen Row', 4],
    ['Plank', 0],
    ['Dead Bug', 0],
  ]);
});

test('removes several at once, and only one of two places of an exercise', async ({ page, request }) => {
  const { makeWorkout, namesOf } = await start(page, request, ['Dead Bug', 'Squat', 'Row']);
  const workoutId = await makeWorkout(0, 1, 0, 2);
  await page.goto('/workouts');
  await button(page, 'Workout actions').click();
  await button(page, 'Remove exercises').click();
  await exercise(page, 'Squat').click();
  await exercise(page, /Dead Bug\s*#1/).click();
  await button(page, 'Remove 2 Exercises').click();
  await expect(page).toHaveURL(/\/workouts\?initialTab=workouts/);
  await expect(shown(page.getByText('2 exercises'))).toBeVisible();
  await expect.poll(() => namesOf(workoutId)).toEqual(['Dead Bug', 'Row']);
});

test(
  'brings a new exercise into a workout, and its video after a lost connection and a reload',
  { tag: '@device' },
  async ({ page, request, expectProblem }) => {
    // Cutting a video keeps a machine busy that runs other tests as well.
    expectProblem(/ERR_CONNECTION_RESET/);
    const { makeWorkout, namesOf, listOf } = await start(page, request, ['Dead Bug']);
    const workoutId = await makeWorkout(0);
    const upload = '**/api/exercises/*/upload-video/';
    await page.route(upload, (route) => route.abort('connectionreset'));
    await page.goto(`/exercises/add?draftTitle=Side%20Plank&returnToWorkoutId=${workoutId}`);
    const picker = page.waitForEvent('filechooser');
    await button(page, /^Pick a video/).click();
    await (await picker).setFiles(VIDEO);
    await button(page, 'Save Exercise').click();
    await expect(page).toHaveURL(new RegExp(`/workouts/${workoutId}/play\\?`));
    await expect(shown(page.getByText('0% uploaded'))).toBeVisible();

    await page.unroute(upload);
    await page.reload();
    await waitForFilm(page);
    expect(await namesOf(workoutId)).toEqual(['Dead Bug', 'Side Plank']);
    const made = await listOf('/api/exercises/?mine=true');
    expect(made.map(({ name }: Item['exercise']) => name)).toEqual(['Side Plank', 'Dead Bug']);
  },
);
