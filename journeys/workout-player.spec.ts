/*
 * Drives the workout player in a browser and compares what it shows with what the server ends up
 * holding. A test usually makes its data over the API first, then signs in and opens the player
 * from the list or by its address. Where a change may be sent later than it is made, the test
 * polls the server or counts the page's own requests, because the screen alone doesn't tell
 * whether anything arrived. Cut connections and replaced answers have to be set up before the step
 * that they affect.
 */
import type { Page } from '@playwright/test';

import { DEMO_PASSWORD, signIn } from './support/people';
import { shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';
import { createTrainer, expectPlaying, newName, position, waitForFilm } from './support/workouts';

/**
 * Handed to expectProblem by the two tests here that go offline, as their failed requests are part
 * of the plan.
 */
const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|ERR_FAILED|Network Error/;

/**
 * A plain string matches any part of a button's name, whatever its case. Where the start or the
 * end of the name counts, callers pass a pattern such as /^Legs/.
 */
const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const title = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));
/**
 * Returns after the click and doesn't wait for the next exercise. A caller that depends on the new
 * one checks its title or position afterwards.
 */
const next = (page: Page) => button(page, 'Next exercise').click();

/** Leaves the focus in its title. */
async function addExercise(page: Page, name: string): Promise<void> {
  await button(page, 'Add exercise').click();
  await button(page, 'New Exercise').click();
  await shown(page.getByLabel('Exercise title')).fill(name);
}

/**
 * Writes to whichever exercise is open. It returns once Save is clicked, not once the note is
 * stored, so callers poll the server or look again after a reload.
 */
async function writeNote(page: Page, text: string): Promise<void> {
  await button(page, 'Notes').click();
  await page.getByRole('textbox', { name: 'Exercise Notes' }).fill(text);
  await page.getByRole('button', { name: 'Save' }).click();
}

test('a whole training is there the next time', { tag: ['@device', '@strict'] }, async ({ page, request }) => {
  const { account, makeWorkout, send } = await createTrainer(request);
  const earlier = await makeWorkout('Last Week', 'Back Squat');
  const [squat] = await earlier.items();
  // Has to come before the session below is completed: its two sets of 8 × 55 kg are what the
  // history shows later as "Set 2: 8 × 55 kg".
  await send('PATCH', `/api/workouts/${earlier.id}/exercise-items/${squat!.id}/`, { sets: 2, reps: 8, weight_kg: 55 });
  await send('POST', '/api/workout-sessions/', { workoutId: earlier.id, complete: true });
  await makeWorkout('Legs', 'Back Squat', 'Deadlift');
  await signIn(page, account);
  await page.goto('/workouts');
  // A function, as the workout is opened twice: for the training, and after the reload to see what
  // was kept.
  const open = () => button(page, /^Legs/).click();

  await open();
  await expectPlaying(page);
  await button(page, /^WEIGHT/).click();
  // Typed with a decimal comma, and shown with a point as 62.5.
  await page.keyboard.type('62,5');
  await page.keyboard.press('Enter');
  await expect(button(page, 'WEIGHT AVG KG 62.5')).toBeVisible();
  await writeNote(page, 'Bench was taken');
  await button(page, 'Like').click();
  await button(page, 'History').click();
  await expect(page.getByRole('dialog').getByText('Set 2: 8 × 55 kg')).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();

  await addExercise(page, 'dips');
  // Takes the suggestion in place of the typed "dips", so the title becomes the full name of an
  // exercise that exists already.
  await button(page, /^Parallel Bar Dips/).click();
  await expect(title(page, 'Parallel Bar Dips')).toBeVisible();
  await expectPlaying(page);

  const name = newName('Sled Push');
  await addExercise(page, name);
  // Enter keeps the typed name and makes a new exercise. It works because addExercise leaves the
  // focus in the title.
  await page.keyboard.press('Enter');
  await expect(title(page, name)).toBeVisible();
  await shown(page.getByRole('textbox', { name: 'SETS' })).fill('4');
  await button(page, 'Upload exercise video').click();
  // Listened for before the click that opens the chooser. Begun after it, the wait could miss the
  // event and run into its timeout.
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Upload Video').click();
  await (await choosing).setFiles('journeys/support/film.mp4');
  await waitForFilm(page);
  await expectPlaying(page);

  await button(page, 'Finish workout').click();
  await expect(page.getByText('Workout complete!')).toBeVisible();
  await button(page, 'Done').click();
  // The position belongs to the player, so its absence shows that Done has closed it.
  await expect(position(page)).toHaveCount(0);

  await page.reload();
  await open();
  await expect(button(page, 'WEIGHT AVG KG 62.5')).toBeVisible();
  await expect(button(page, 'Unlike')).toBeVisible();
  await button(page, 'Notes').click();
  await expect(page.getByRole('textbox', { name: 'Exercise Notes' })).toHaveValue('Bench was taken');
  await page.getByRole('button', { name: 'Cancel' }).click();
  // Two planned exercises and two added ones make four. The loop runs for steps 1, 2 and 3, which
  // leads from the first to the fourth, the one made last.
  for (let step = 1; step < 4; step++) await next(page);
  await expect(title(page, name)).toBeVisible();
  await expect(button(page, 'SETS 4')).toBeVisible();
  await expectPlaying(page);
});

test(
  'trains a workout whose connection is lost in the middle',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const { account, makeWorkout } = await createTrainer(request);
    const workout = await makeWorkout('Legs', 'Back Squat', 'Deadlift', 'Back Squat');
    await signIn(page, account);
    await page.goto('/');
    await waitUntilKept(page);
    // Nobody has touched this page yet, so the film has to begin without its sound.
    await page.goto(workout.player);
    await expect(title(page, 'Back Squat')).toBeVisible();
    await expectPlaying(page);
    await button(page, /^SETS/).click();
    await page.getByRole('textbox').fill('4');
    await button(page, 'Apply').click();
    // Waits until the four sets show before the connection is cut. The end of the test looks for
    // them again.
    await expect(button(page, 'SETS 4')).toBeVisible();

    // From here to the reconnection the weight, the note and the end of the workout are entered
    // without a server, and the films still have to play.
    await context.setOffline(true);
    await next(page);
    await expect(title(page, 'Deadlift')).toBeVisible();
    await expectPlaying(page);
    await button(page, /^WEIGHT/).click();
    await page.getByRole('textbox').fill('62,5');
    await button(page, 'Apply').click();
    await expect(button(page, /^WEIGHT.* 62.5$/)).toBeVisible();
    // The same exercise as the first, and not the same place in the workout.
    await next(page);
    await writeNote(page, 'Bench was taken');
    const finished: unknown[] = [];
    // Listens before the workout is finished, so that no attempt is missed. A request of another
    // kind counts as an empty object, whose complete is undefined, and is left out.
    page.on('request', (asked) => {
      const sent = asked.method() === 'POST' && asked.url().endsWith('/workout-sessions/') ? asked.postDataJSON() : {};
      if (sent.complete) finished.push(sent);
    });
    await button(page, 'Finish workout').click();
    await expect(page.getByText('Workout complete!')).toBeVisible();
    await button(page, 'Done').click();
    await expect(position(page)).toHaveCount(0);

    await context.setOffline(false);
    await expect.poll(() => finished.length).toBe(1);
    // The first and the third place hold the same exercise. The note was written at the third, so
    // the first has to stay empty: a note belongs to the place in the workout, not to the
    // exercise.
    await expect.poll(workout.items).toMatchObject([{ notes: '' }, { notes: '' }, { notes: 'Bench was taken' }]);
    await page.goto(`${workout.player}?initialExerciseId=`);
    await expect(button(page, 'SETS 4')).toBeVisible();
  },
);

test(
  'trains a new exercise without reception, which arrives with its sets',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const { account, makeWorkout, send } = await createTrainer(request);
    const workout = await makeWorkout('Legs', 'Plank');
    await signIn(page, account);
    await page.goto(workout.player);
    await expect(title(page, 'Plank')).toBeVisible();
    // Has to be done before the connection goes, because the reload further down takes place
    // offline.
    await waitUntilKept(page, 'Plank');

    await context.setOffline(true);
    const name = newName('Sled Push');
    await addExercise(page, name);
    await shown(page.getByRole('textbox', { name: 'SETS' })).fill('4');
    await button(page, 'Finish workout').click();
    await expect(page.getByText('Workout complete!')).toBeVisible();
    // Reloaded while still offline: the page has to open without the server, and the new exercise
    // and its finished sets must outlive the page that they were entered in.
    await page.reload();
    await context.setOffline(false);

    // Reads the server's state anew for each poll. The Swedish locale writes the day as
    // year-month-day in local time, whereas an ISO string would give the day in UTC.
    const sets = async () => {
      const { sessions } = await send('GET', `/api/workout-sessions/?date=${new Date().toLocaleDateString('sv')}`);
      const items = await workout.items();
      // Found by its name, as it was made offline and the test has no id for it. Until it arrives,
      // added is undefined and no set matches.
      const added = items.find(({ exercise }) => exercise.name === name);
      const done = sessions[0]?.effectiveSets.filter(
        (set: { workoutExerciseId: string; isCompleted: boolean }) =>
          set.workoutExerciseId === added?.id && set.isCompleted,
      );
      return [items.length, done?.length];
    };
    // Two exercises are Plank and the new one, and four is the number of sets filled in. Before
    // anything arrives the first number is 1, and without a session the second is undefined, so
    // the poll goes on.
    await expect.poll(sets).toEqual([2, 4]);
  },
);

test('loses no note when the page goes at once', { tag: '@device' }, async ({ page, request }) => {
  const { account, makeWorkout } = await createTrainer(request);
  const workout = await makeWorkout('Legs', 'Plank');
  await signIn(page, account);
  await page.goto(workout.player);
  await writeNote(page, 'Bench was taken');
  // Leaves straight after the click on Save without waiting for a request, so the note has to
  // reach the server although its page is gone.
  await page.goto('/settings/cache');
  await expect.poll(workout.items).toMatchObject([{ notes: 'Bench was taken' }]);
});

test('finishes a workout while the server restarts', async ({ page, request, expectProblem }) => {
  expectProblem(/status of 50[23]/);
  const { account, makeWorkout } = await createTrainer(request);
  const workout = await makeWorkout('Legs', 'Plank');
  // Taken from the front, one for each attempt to finish: the first gets 502, the second 503, and
  // the third finds the list empty and goes through to the server.
  const answers = [502, 503];
  let arrived = 0;
  await page.route('**/api/workout-sessions/', async (route) => {
    // Requests to the same address that don't finish the workout pass untouched and use up none of
    // the answers.
    if (!route.request().postDataJSON().complete) return route.fallback();
    const status = answers.shift();
    if (status) return route.fulfill({ status });
    // One whose answer a reload cuts off is sent again.
    await route.fulfill({ response: await route.fetch() });
    // Counted last, so an attempt that fails while it is fetched or answered doesn't count as
    // arrived.
    arrived += 1;
  });
  await signIn(page, account);
  await page.goto(workout.player);
  await button(page, 'Finish workout').click();
  await expect(page.getByText('Workout complete!')).toBeVisible();
  await button(page, 'Done').click();
  await expect.poll(() => arrived).toBe(1);
  // Whatever still waited would go out at the next start.
  await page.goto(workout.player);
  await expectPlaying(page);
  // Opening the player again must not send the finished workout a second time.
  expect(arrived).toBe(1);
});

test('plays a workout that the server has yet to make, and has it after a reload', async ({ page, request }) => {
  const { account } = await createTrainer(request);
  await signIn(page, account);
  let make = () => {};
  // The callback of a promise runs at once, so make is already the function that resolves it when
  // the route is set up. Once called, it lets later requests through as well.
  const isWanted = new Promise<void>((resolve) => (make = resolve));
  await page.route('**/api/workouts/', async (route) => {
    // Holds back the creation alone. Reading the list goes on as usual.
    if (route.request().method() === 'POST') await isWanted;
    await route.fallback();
  });
  await page.goto('/workouts/new');
  await shown(page.getByRole('tab', { name: 'Public Exercises' })).click();
  await shown(page.getByRole('checkbox', { name: 'Plank', exact: true })).click();
  await button(page, 'Next (1)').click();
  await button(page, /^Workout 1|^Strength Workout/).click();
  await expect(title(page, 'Plank')).toBeVisible();
  // Up to here the server has not heard of the workout, yet its first exercise is on the screen.
  // Now the creation may go through.
  make();
  // The reload needs an address with the workout's number in it, so it has to wait for this.
  await expect(page).toHaveURL(/\/workouts\/\d+\/play/);
  await page.reload();
  await expect(title(page, 'Plank')).toBeVisible();
});

test('goes on with a workout that gets shorter elsewhere', async ({ page, request }) => {
  const { account, makeWorkout, send } = await createTrainer(request);
  const workout = await makeWorkout('Legs', 'Back Squat', 'Deadlift', 'Plank');
  await signIn(page, account);
  await page.goto('/workouts');
  await button(page, /^Legs/).click();
  await next(page);
  await next(page);
  await expect(position(page)).toHaveText('3 / 3');
  // Skips the first item and keeps the other two, so Deadlift and Plank go while the player stands
  // at 3 / 3, on one of those removed.
  const [, ...removed] = await workout.items();
  await send('POST', `/api/workouts/${workout.id}/remove_exercises/`, {
    workout_exercise_ids: removed.map(({ id }) => id),
  });
  // The player hears of it, and so does the list behind it.
  await writeNote(page, 'Bench was taken');
  await expect(position(page)).toHaveText('1 / 1');
  await expect(title(page, 'Back Squat')).toBeVisible();
  await button(page, 'Back').click();
  await button(page, /^Legs/).click();
  await expect(position(page)).toHaveText('1 / 1');
});

test('plays the film when its stream fails', async ({ page, request, expectProblem }) => {
  expectProblem(/ERR_FAILED/);
  const { account, makeWorkout } = await createTrainer(request);
  const workout = await makeWorkout('Core', 'Plank');
  await signIn(page, account);
  await page.route('**/hls/**', (route) => route.abort());
  await page.goto(workout.player);
  await expectPlaying(page);
  // Read after the film has begun to play, when the player has already turned from the aborted
  // stream to the plain file.
  expect(await page.locator('video').getAttribute('src')).toMatch(/\.mp4/);
});

test('goes through sixty exercises as fast as one can tap', async ({ page, request }) => {
  await signIn(page, 'ben');
  await page.goto('/workouts');
  // This account isn't made by createTrainer, so there is no send to use. The test gets a token of
  // its own to look up the workout's id.
  const signedIn = await request.post('/api/auth/token/', { data: { username: 'ben', password: DEMO_PASSWORD } });
  const headers = { Authorization: `Bearer ${(await signedIn.json()).access}` };
  const { results } = await (await request.get('/api/workouts/?page_size=50', { headers })).json();
  const { id } = results.find(({ exerciseCount }: { exerciseCount: number }) => exerciseCount === 60);
  await page.goto(`/workouts/${id}/play`);
  await expect(position(page)).toHaveText('1 / 60');
  // Runs for steps 1 to 58. Starting from 1 / 60, that ends at 59 / 60, one before the last.
  for (let step = 1; step < 59; step++) await next(page);
  // "Done" comes in the place of "Next", and isn't meant.
  await button(page, 'Next exercise').dblclick();
  await expect(position(page)).toHaveText('60 / 60');
  await expect(page.getByText('Workout complete!')).toHaveCount(0);
  await expectPlaying(page);
});

test("shows somebody else's workout without changing it", async ({ page, request }) => {
  const signedIn = await request.post('/api/auth/token/', { data: { username: 'ben', password: DEMO_PASSWORD } });
  const headers = { Authorization: `Bearer ${(await signedIn.json()).access}` };
  const { results } = await (await request.get('/api/workouts/?page_size=10', { headers })).json();
  const changes: string[] = [];
  // Set up before signing in, so it sees whatever the page sends. The calls made through request
  // above are not the page's and don't count.
  page.on('request', (asked) => {
    if (asked.method() !== 'GET' && asked.url().includes('/workout')) changes.push(asked.url());
  });
  await signIn(page, 'ana');
  await page.goto(`/workouts/${results[0].id}/play?username=ben`);
  await expectPlaying(page);
  await expect(button(page, 'Notes')).toBeVisible();
  // Checked after Notes is visible: on a page that is still loading, a count of 0 would prove
  // nothing.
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
  await expect(page.getByText("This workout can't be loaded")).toBeVisible();
  // The workout is still missing, so trying again has to end at the same message, not at an empty
  // player.
  await button(page, 'Try again').click();
  await expect(page.getByText("This workout can't be loaded")).toBeVisible();
  await button(page, 'Go Back').click();
  await expect(page.getByRole('tab', { name: /^Profile/ })).toBeVisible();
});
