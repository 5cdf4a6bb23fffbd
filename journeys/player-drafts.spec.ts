/*
 * Plays through adding, naming and filling exercises in the workout player, with the connection
 * there, lost or slow. The tests open a workout through openWorkout, act in the page, and then ask
 * the server through the returned functions what the workout holds. Where it matters how often
 * something is saved, watchExercises has to be listening before the first press.
 */
import type { APIRequestContext, Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';
import { createTrainer, newName, position, waitForFilm } from './support/workouts';

/** A workout of the viewer's own, opened in the player. */
async function openWorkout(page: Page, request: APIRequestContext, ...names: string[]) {
  // The workout is made over the API before the sign-in, for the same account, so the page opens
  // one that is the viewer's own.
  const { account, makeWorkout } = await createTrainer(request);
  const { player, items } = await makeWorkout('Legs', ...names);
  await signIn(page, account);
  await page.goto(player);
  // Without names the workout is empty, yet the player is expected to count one place: '1 / 1',
  // not '1 / 0'.
  await expect(position(page)).toHaveText(`1 / ${names.length || 1}`);
  // Both functions ask anew at each call, which is what lets expect.poll wait for a save to
  // arrive.
  return { player, items, names: async () => (await items()).map(({ exercise }) => exercise.name) };
}

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
/**
 * Exact, so that 'Plank' is not found in a longer title that contains it.
 */
const title = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));
const titleField = (page: Page) => shown(page.getByLabel('Exercise title'));

async function addDraft(page: Page): Promise<void> {
  await button(page, 'Add exercise').click();
  await button(page, 'New Exercise').click();
  // The callers type with page.keyboard, which goes to whatever has the focus. Without this wait
  // the first letters could be lost.
  await expect(titleField(page)).toBeFocused();
}

/** What the page asks the server to create or to rename. */
function watchExercises(page: Page): unknown[] {
  // The list is returned empty and grows as requests go out, so compare it only after the page has
  // had its effect.
  const sent: unknown[] = [];
  page.on('request', (asked) => {
    const isChange = asked.method() === 'POST' || asked.method() === 'PATCH';
    // Takes the address of the list and of a single exercise, such as /api/exercises/ and
    // /api/exercises/12/, but nothing deeper. Bodies are kept in the order of sending.
    if (isChange && /\/api\/exercises\/(\d+\/)?$/.test(asked.url())) sent.push(asked.postDataJSON());
  });
  return sent;
}

for (const pointer of ['mouse', 'finger'] as const) {
  test(`takes a suggested exercise by ${pointer}, and creates none from the words before it`, async ({
    page,
    request,
  }) => {
    const workout = await openWorkout(page, request, 'Plank');
    const sent = watchExercises(page);
    await addDraft(page);
    // These words are a search here, not a title: saving them would create an exercise called
    // 'dips'.
    await page.keyboard.type('dips');
    const suggestion = button(page, /^Parallel Bar Dips/);
    if (pointer === 'finger') await suggestion.tap();
    // As long as a thoughtful press takes.
    else await suggestion.click({ delay: 400 });
    await expect(title(page, 'Parallel Bar Dips')).toBeVisible();
    await expect.poll(workout.names).toEqual(['Plank', 'Parallel Bar Dips']);
    // Checked after the workout has the suggested exercise, when a request made for the typed
    // words would have been recorded too.
    expect(sent).toEqual([]);
  });
}

test('saves titles for the exercises where they were typed, whatever is pressed next', async ({ page, request }) => {
  const [lunge, walk, hold] = [newName('Lunge'), newName('Farmer Walk'), newName('Plank Hold')];
  const workout = await openWorkout(page, request, newName('Split Squat'), 'Plank');
  const sent = watchExercises(page);
  await button(page, 'Edit title').click();
  await titleField(page).fill(lunge);
  // Moves on without pressing 'Save title'; the typed title must still go to the first exercise
  // and not to 'Plank', which is now in view.
  await button(page, 'Next exercise').click();
  await expect(title(page, 'Plank')).toBeVisible();

  await addDraft(page);
  await page.keyboard.type(walk);
  // Two clicks may make one exercise: the position stays at 3 of 3 and the list of requests below
  // has this name once.
  await button(page, 'Save title').dblclick();
  await expect(position(page)).toHaveText('3 / 3');
  await expect.poll(workout.names).toEqual([lunge, 'Plank', walk]);

  await addDraft(page);
  await page.keyboard.type(hold);
  // Leaves the player with the title still unsaved, so the save has to outlast the screen.
  await button(page, 'Back').click();
  await expect.poll(workout.names).toEqual([lunge, 'Plank', walk, hold]);
  await expect(page).not.toHaveURL(workout.player);
  // A rename sends the name alone, while a new exercise also sends an empty muscle group. The
  // exact list rules out a second request for any of the three.
  expect(sent).toEqual([{ name: lunge }, { name: walk, muscleGroup: '' }, { name: hold, muscleGroup: '' }]);
});

test('keeps a title and a value through a lost connection and a slow answer', async ({
  page,
  request,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED|Network Error/);
  const name = newName('Sled Push');
  // With no exercises in the workout the title field is there from the start, so addDraft isn't
  // needed.
  const workout = await openWorkout(page, request);
  await page.route('**/api/exercises/', (route) => route.abort());
  await titleField(page).fill(name);
  await button(page, 'Save title').click();
  await expect(title(page, name)).toBeVisible();

  let answer = () => {};
  // The promise runs its function at once, so answer is already the real resolve when the route
  // below starts to wait for it.
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve));
  await page.unroute('**/api/exercises/');
  // From here on a creation hangs instead of failing, which leaves time to type a value for an
  // exercise that the server doesn't know yet.
  await page.route('**/api/exercises/', async (route) => {
    await mayAnswer;
    await route.continue();
  });
  await shown(page.getByLabel('REPS / SET')).click();
  await page.keyboard.type('12');
  answer();
  await expect(title(page, name)).toBeVisible();
  // Typed without another click: '12' and '0' make 120 only if the field kept its focus and its
  // content when the answer came.
  await page.keyboard.type('0');
  await page.keyboard.press('Enter');
  // The array must match in length as well, so a retry that made a second exercise would fail
  // here.
  await expect.poll(workout.items).toMatchObject([{ exercise: { name }, reps: 120 }]);
});

test('has a title again that was being typed when the page went', { tag: '@device' }, async ({ page, request }) => {
  const name = newName('Sled Push');
  const workout = await openWorkout(page, request, 'Plank');
  await addDraft(page);
  await page.keyboard.type(name);
  // A full page load drops what was in memory, so the title can come back only from something that
  // was stored.
  await page.goto('/settings/cache');
  await page.goto(workout.player);
  await expect(titleField(page)).toHaveValue(name);
});

test(
  'keeps the video of an exercise that is made without reception, and plays it later',
  { tag: '@device' },
  async ({ page, request, context, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
    const workout = await openWorkout(page, request);
    // Has to come before the connection is cut, since the page can't fetch anything that it lacks
    // afterwards.
    await waitUntilKept(page);
    await context.setOffline(true);
    await button(page, 'Upload exercise video').click();
    // Starts to listen before the click that opens the chooser; waiting for it here would block,
    // as nothing has been clicked yet.
    const choosing = page.waitForEvent('filechooser');
    await button(page, 'Upload Video').click();
    await (await choosing).setFiles('journeys/support/film.mp4');
    await expect(button(page, 'Waits for reception')).toBeVisible();
    await context.setOffline(false);
    await waitForFilm(page);
    // No title was typed, so the exercise keeps the default name, and it is there once.
    expect(await workout.names()).toEqual(['New Exercise']);
  },
);
