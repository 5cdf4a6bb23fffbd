import type { APIRequestContext, Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

interface Workout {
  path: string;
  /** Adds an exercise to the library only. */
  createExercise(name: string): Promise<{ id: string }>;
  /** What the server has of it. */
  exercises(): Promise<{ name: string; reps: number }[]>;
}

/** A workout of the viewer's own, opened in the player. */
async function openWorkout(page: Page, request: APIRequestContext, ...names: string[]): Promise<Workout> {
  const account = await createAccount(request);
  const headers = { Authorization: `Bearer ${account.access}` };
  const post = async (path: string, data: object) => (await request.post(path, { headers, data })).json();
  const createExercise = (name: string) => post('/api/exercises/', { name });
  const { id } = await post('/api/workouts/', { title: 'Legs' });
  for (const name of names) {
    const exercise = await createExercise(name);
    await post(`/api/workouts/${id}/add_exercises/`, { exerciseIds: [exercise.id] });
  }
  await signIn(page, account);
  const path = `/workouts/${id}/play`;
  await page.goto(path);
  await expect(counter(page)).toHaveText(`1 / ${names.length || 1}`);
  return {
    path,
    createExercise,
    async exercises() {
      const { exercises } = await (await request.get(`/api/workouts/${id}/`, { headers })).json();
      return exercises.map(({ exercise, reps }: { exercise: { name: string }; reps: number }) => ({
        name: exercise.name,
        reps,
      }));
    },
  };
}

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const title = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));
const titleField = (page: Page) => shown(page.getByLabel('Exercise title'));
const counter = (page: Page) => shown(page.getByText(/^\d+ \/ \d+$/));

async function addDraft(page: Page): Promise<void> {
  await button(page, 'Add exercise').click();
  await button(page, 'New Exercise').click();
  await expect(titleField(page)).toBeFocused();
}

/** What the page asks the server to create or to rename. */
function watchExercises(page: Page): unknown[] {
  const sent: unknown[] = [];
  page.on('request', (asked) => {
    const isChange = asked.method() === 'POST' || asked.method() === 'PATCH';
    if (isChange && /\/api\/exercises\/(\d+\/)?$/.test(asked.url())) sent.push(asked.postDataJSON());
  });
  return sent;
}

for (const pointer of ['mouse', 'finger'] as const) {
  test(`takes a suggested exercise by ${pointer}, and creates none from the words before it`, async ({
    page,
    request,
  }) => {
    const workout = await openWorkout(page, request, 'Lunge');
    await workout.createExercise('Bench Press');
    const sent = watchExercises(page);
    await addDraft(page);
    await page.keyboard.type('bench');
    const suggestion = button(page, /^Bench Press/);
    if (pointer === 'finger') await suggestion.tap();
    // As long as a thoughtful press takes.
    else await suggestion.click({ delay: 400 });
    await expect(title(page, 'Bench Press')).toBeVisible();
    await expect.poll(workout.exercises).toMatchObject([{ name: 'Lunge' }, { name: 'Bench Press' }]);
    expect(sent).toEqual([]);
  });
}

test('saves titles for the exercises where they were typed, whatever is pressed next', async ({ page, request }) => {
  const workout = await openWorkout(page, request, 'Lunge', 'Row');
  const sent = watchExercises(page);
  await button(page, 'Edit title').click();
  await titleField(page).fill('Walking Lunge');
  await button(page, 'Next exercise').click();
  await expect(title(page, 'Row')).toBeVisible();

  await addDraft(page);
  await page.keyboard.type('Farmer Walk');
  await button(page, 'Save title').dblclick();
  await expect(counter(page)).toHaveText('3 / 3');
  await expect
    .poll(workout.exercises)
    .toMatchObject([{ name: 'Walking Lunge' }, { name: 'Row' }, { name: 'Farmer Walk' }]);

  await addDraft(page);
  await page.keyboard.type('Plank Hold');
  await button(page, 'Back').click();
  await expect.poll(workout.exercises).toHaveLength(4);
  await expect(page).not.toHaveURL(workout.path);
  expect(sent).toEqual([
    { name: 'Walking Lunge' },
    { name: 'Farmer Walk', muscleGroup: '' },
    { name: 'Plank Hold', muscleGroup: '' },
  ]);
});

test('keeps a title and a value through a lost connection and a slow answer', async ({
  page,
  request,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED|Network Error/);
  const workout = await openWorkout(page, request);
  await page.route('**/api/exercises/', (route) => route.abort(), { times: 1 });
  await titleField(page).fill('Sled Push');
  await button(page, 'Save title').click();
  await expect(page.getByText('Could not create “Sled Push”. Please try again.')).toBeVisible();
  await expect(titleField(page)).toHaveValue('Sled Push');

  await page.route('**/api/exercises/', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500));
    await route.continue();
  });
  await button(page, 'Save title').click();
  await shown(page.getByLabel('REPS / SET')).click();
  await page.keyboard.type('12', { delay: 200 });
  await expect(title(page, 'Sled Push')).toBeVisible();
  await page.keyboard.type('0');
  await page.keyboard.press('Enter');
  await expect.poll(workout.exercises).toEqual([{ name: 'Sled Push', reps: 120 }]);
});

test('uploads a video for a new exercise, also after a lost connection, and plays it', async ({
  page,
  request,
  expectProblem,
}) => {
  test.slow();
  expectProblem(/ERR_FAILED|Network Error/);
  const workout = await openWorkout(page, request);
  await page.route('**/upload-video/', (route) => route.abort(), { times: 1 });
  await button(page, 'Upload exercise video').click();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Upload Video').click();
  await (await choosing).setFiles('service/demo/media/exercises/plank/video.mp4');
  await expect(page.getByRole('heading', { name: 'Uploading Video' })).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click({ timeout: 60_000 });
  await expect(page.locator('video')).toHaveCount(1, { timeout: 60_000 });
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await workout.exercises()).toMatchObject([{ name: 'New Exercise' }]);
});
