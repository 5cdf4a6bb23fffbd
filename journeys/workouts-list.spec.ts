/*
 * Drives the list of workouts, where sets are ticked off, workouts are made, renamed, copied and
 * deleted, and long lists load page by page. The tests prepare trainers and plans over the API,
 * act on the page, and then check both the screen and the server. The order of steps matters in
 * many of them: routes and listeners are set before the action they watch, and reloads come
 * between an action and its check to show that it was kept. Checks on the server are polled where
 * the page may send its changes later.
 */
import type { Page } from '@playwright/test';

import { signIn, signInByForm, signOut } from './support/people';
import { scrollTo, shown, waitUntilKept } from './support/screens';
import { expect, strict, test } from './support/test';
import { createTrainer } from './support/workouts';

const NO_CONNECTION = /ERR_INTERNET_DISCONNECTED|Network Error/;

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
/**
 * Matches a whole text of any element, so "1 workout" isn't found in "11 workouts". It serves for
 * the counts and notices as well as for names.
 */
const title = (page: Page, name: string) => shown(page.getByText(name, { exact: true }));
/**
 * An exercise has this heading while its sets are open. Closed, it is found by its button with the
 * number of sets done.
 */
const sets = (page: Page, name: string) => shown(page.getByRole('heading', { name, exact: true }));

/**
 * Taken from what createTrainer resolves to, so it follows when that changes.
 */
type Trainer = Awaited<ReturnType<typeof createTrainer>>;

/** Two sets of each exercise, with ten repetitions of 40 kg. */
async function planWorkout({ makeWorkout, send }: Trainer, name: string, ...exercises: string[]): Promise<string> {
  const { id, items } = await makeWorkout(name, ...exercises);
  // Making a workout gives no numbers to its exercises. They are read back for their ids and then
  // changed one after the other.
  for (const item of await items()) {
    await send('PATCH', `/api/workouts/${id}/exercise-items/${item.id}/`, { sets: 2, reps: 10, weight_kg: 40 });
  }
  return id;
}

test(
  'a training goes on while the connection is lost, and after a reload',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const viewer = await createTrainer(request);
    // Bench Press stands in it twice, so that ticking off a set of the first can be told from one
    // of the second.
    const workoutId = await planWorkout(viewer, 'Push Day', 'Bench Press', 'Dips', 'Bench Press');
    await signIn(page, viewer.account);
    await page.goto('/workouts');
    await waitUntilKept(page);

    // The first exercise is open from the start.
    await expect(button(page, 'Complete Bench Press set 1')).toBeVisible();
    await context.setOffline(true);
    await button(page, 'Complete Bench Press set 1').click();
    // The short timeout matters: the rest has to start by itself within a second, not after an
    // attempt to reach the server has failed.
    await expect(shown(page.getByRole('timer'))).toHaveText(/^Rest\d\d:\d\d$/, { timeout: 1000 });
    await expect(button(page, 'Bench Press, 1 of 2 sets complete')).toHaveCount(1);
    // The second Bench Press, which must stay at 0 while the first goes to 1.
    await expect(button(page, 'Bench Press, 0 of 2 sets complete')).toHaveCount(1);
    // One step adds 2.5 kg, from 40 to 42.5. The third set, added afterwards, takes over the 42.5.
    await button(page, 'Increase Bench Press set 2 weight').click();
    await button(page, 'Complete Bench Press set 2').click();
    await button(page, 'Add a set to Bench Press').last().click();
    await button(page, 'Complete Bench Press set 3').click();
    // With sets 1, 2 and 3 ticked off, nothing is left to complete in this exercise.
    await expect(button(page, 'Bench Press exercise complete')).toBeDisabled();

    // Still offline, so the ticks and the weight can't come back from the server here.
    await page.reload();
    await expect(button(page, 'Bench Press exercise complete')).toBeDisabled();
    const weight = shown(page.getByRole('spinbutton', { name: 'Bench Press set 2 weight' }));
    await expect(weight).toHaveText(/42\.5/);

    // One rest for the whole page, whichever exercise is open.
    await button(page, 'Dips, 0 of 2 sets complete').click();
    await expect(sets(page, 'Dips')).toBeVisible();
    await expect(shown(page.getByRole('timer'))).toBeVisible();
    await button(page, 'Skip rest').click();
    await expect(shown(page.getByRole('timer'))).toHaveCount(0);

    await context.setOffline(false);
    // The plan itself, not the session: the raised weight and the added set have to end up in the
    // workout as well.
    const planned = async () => (await viewer.send('GET', `/api/workouts/${workoutId}/`)).exercises[0].template_sets;
    await expect.poll(planned).toMatchObject([{ weight_kg: 40 }, { weight_kg: 42.5 }, { weight_kg: 42.5 }]);
    // Posted without complete, this answers with the workout's session and doesn't finish it, so
    // it can be repeated in a poll.
    const session = () => viewer.send('POST', '/api/workout-sessions/', { workoutId });
    const done = async () => (await session()).effectiveSets.filter((set: { isCompleted: boolean }) => set.isCompleted);
    // An array has to match in length too: exactly three sets are done, and those of Dips and the
    // second Bench Press are not among them.
    await expect.poll(done).toMatchObject([{ weightKg: 40 }, { weightKg: 42.5 }, { weightKg: 42.5 }]);
  },
);

test(
  'who adds the sets one by one rests after each, and says when the workout is over',
  { tag: ['@device', '@strict'] },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(NO_CONNECTION);
    const viewer = await createTrainer(request);
    // Made without planWorkout, so the exercise starts with no sets, and the first one added makes
    // it "1 of 1".
    const { id: workoutId } = await viewer.makeWorkout('Push Day', 'Bench Press');
    const ends: string[] = [];
    // Looks for the exact text in the body, and a request without a body is passed over. The
    // session calls that the test makes itself don't go through the page and aren't counted.
    page.on('request', (sent) => sent.postData()?.includes('"complete":true') && ends.push(sent.url()));
    await signIn(page, viewer.account);
    await page.goto('/workouts');
    await waitUntilKept(page);

    for (const set of [1, 2, 3]) {
      await button(page, 'Add a set to Bench Press').last().click();
      const complete = button(page, `Complete Bench Press set ${set}`);
      // For the first set this click doesn't complete it yet, as the repetitions are missing. The
      // later sets take over the 8, so one click is enough.
      await complete.click();
      if (set === 1) {
        // Nobody has said yet how often.
        await shown(page.getByRole('textbox', { name: 'Bench Press set 1 reps' })).fill('8');
        await complete.click();
      }
      await expect(shown(page.getByRole('timer'))).toBeVisible();
      await expect(button(page, `Bench Press, ${set} of ${set} sets complete`)).toBeVisible();
      await button(page, 'Skip rest').click();
      // The second one is done without reception, and the phone has closed the app before it.
      await context.setOffline(set === 1);
      await page.reload();
    }
    // Three of three sets are done, and still the workout isn't over until somebody says so.
    await expect(page.getByText('Workout complete!')).toHaveCount(0);
    expect(ends).toHaveLength(0);
    await button(page, 'Finish workout').click();
    await expect(page.getByText('Workout complete!')).toBeVisible();
    await page.getByRole('button', { name: 'Done' }).click();
    await expect(button(page, 'Finish workout')).toHaveCount(0);

    const session = async () => (await viewer.send('POST', '/api/workout-sessions/', { workoutId })).effectiveSets;
    await expect.poll(session).toMatchObject(Array(3).fill({ reps: 8, isCompleted: true }));
    // Finishing is sent once, although the page was reloaded three times before.
    await expect.poll(() => ends.length).toBe(1);
  },
);

test.describe('in another time zone', () => {
  // Without a zone it gives the day where the tests run. At noon in UTC it is already tomorrow on
  // Kiritimati, so a machine on UTC takes that one. At eight in the morning Kiritimati has the
  // same day, but in Pago Pago it is still yesterday.
  const dayIn = (timeZone?: string) => new Intl.DateTimeFormat('sv-SE', { timeZone }).format();
  // They are 25 hours apart, so one of them has another day than the server.
  test.use({
    timezoneId: ['Pacific/Kiritimati', 'Pacific/Pago_Pago'].find((timeZone) => dayIn(timeZone) !== dayIn())!,
  });

  test('what is ticked off is there after a reload', strict, async ({ page, request }) => {
    const viewer = await createTrainer(request);
    await planWorkout(viewer, 'Push Day', 'Bench Press');
    await signIn(page, viewer.account);
    await page.goto('/workouts');
    // Begun before the click, as the answer could otherwise come before anybody waits for it.
    const saved = page.waitForResponse('**/api/workout-session-sets/');
    await button(page, 'Complete Bench Press set 1').click();
    // The reload must not cut off the request: the test is about finding the stored set again, not
    // about sending it later.
    await saved;
    await page.reload();
    await expect(button(page, 'Bench Press, 1 of 2 sets complete')).toBeVisible();
    // Whatever the server answers meanwhile.
    await page.waitForLoadState('networkidle');
    await expect(button(page, 'Bench Press, 1 of 2 sets complete')).toBeVisible();
  });
});

test('a finished workout that the server refuses can be sent again', async ({ page, request, expectProblem }) => {
  expectProblem(/status of 400/);
  const viewer = await createTrainer(request);
  const workoutId = await planWorkout(viewer, 'Push Day', 'Bench Press');
  await signIn(page, viewer.account);
  // Kept in a constant because unroute has to be given the same pattern as route.
  const finishing = '**/api/workout-sessions/';
  await page.route(finishing, (route) =>
    route.request().postDataJSON()?.complete
      ? route.fulfill({ status: 400, json: { detail: 'This day is closed.' } })
      : route.fallback(),
  );
  await page.goto(`/workouts/${workoutId}/play`);
  await button(page, 'Finish workout').click();
  // Shown although the server refuses: the page doesn't wait for the answer. The refusal appears
  // later, in the list.
  await expect(page.getByText('Workout complete!')).toBeVisible();
  await page.goto('/workouts');
  const notice = shown(page.getByRole('alert').filter({ hasText: '“Push Day”' }));
  await expect(notice).toContainText('This day is closed.');
  await page.unroute(finishing);
  // The route is gone by now, so this attempt reaches the server, and the notice has to go once it
  // is accepted.
  await notice.getByRole('button', { name: 'Try again' }).click();
  await expect(notice).toHaveCount(0);
});

test('makes, renames and deletes a workout, and brings it back when the server refuses', async ({
  page,
  request,
  expectProblem,
}) => {
  expectProblem(/503|Failed to delete workout/);
  const viewer = await createTrainer(request);
  await signIn(page, viewer.account);
  await page.goto('/workouts');
  await button(page, 'Create a workout').click();
  await page.getByRole('button', { name: 'Blank Workout' }).click();
  await expect(title(page, 'Workout 1')).toBeVisible();
  await expect(title(page, '1 workout')).toBeVisible();
  await expect(button(page, 'Add exercises')).toBeVisible();
  await shown(page.getByRole('tab', { name: 'My Exercises' })).click();
  await button(page, 'Create').click();
  await page.getByRole('button', { name: 'Strength Workout' }).click();

  await button(page, 'Workout actions').click();
  await page.getByRole('button', { name: 'Rename' }).click();
  const name = 'Legs and hips, with everything that Friday left out and nobody can read in one line';
  await page.getByLabel('Workout title').fill(name);
  await page.keyboard.press('Enter');
  await expect(title(page, name)).toBeVisible();
  // A title this long must not push the button out of the screen.
  await expect(button(page, 'Workout actions')).toBeInViewport();

  // Read anew at each request, so the same route refuses the first deletion and lets the second
  // pass once this is false.
  let isRefusing = true;
  await page.route(/\/api\/workouts\/\d+\/$/, (route) =>
    isRefusing && route.request().method() === 'DELETE' ? route.fulfill({ status: 503 }) : route.fallback(),
  );
  await swipeAway(page, name);
  await page.getByText('🗑️ Delete').click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  // The card left the list before the server had answered, and the refusal has to bring it back
  // under its new name.
  await expect(title(page, name)).toBeVisible();
  await expect(page.getByText('Could not remove the workout. It is back in your list.')).toBeVisible();
  isRefusing = false;
  await swipeAway(page, name);
  await page.getByText('🗑️ Delete').click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(title(page, 'No workouts yet')).toBeVisible();
  // The list is empty on the screen before the deletion has reached the server, hence the poll.
  await expect.poll(async () => (await viewer.send('GET', '/api/workouts/')).results).toEqual([]);
});

/** With the mouse, which takes hold of a card as a finger does. */
async function swipeAway(page: Page, name: string): Promise<void> {
  // The title has to be on the screen. Without a box this is null, and the next line throws.
  const place = await title(page, name).boundingBox();
  const [x, y] = [place!.x + 200, place!.y + 5];
  await page.mouse.move(x, y);
  await page.mouse.down();
  // Goes 150 pixels to the left, from 200 to 50 beside the title's edge. The five steps give the
  // page a movement to follow, where a single jump would be one event.
  await page.mouse.move(x - 150, y, { steps: 5 });
  await page.mouse.up();
}

test("somebody else's workout can be looked at, copied and put away", async ({ page, request }) => {
  const coach = await createTrainer(request);
  const viewer = await createTrainer(request);
  const id = await planWorkout(coach, 'Hips', 'Hip Thrust');
  // The mention is what puts the coach's workout into the viewer's list.
  await coach.send('PUT', `/api/workouts/${id}/mentions/`, { usernames: [viewer.account.username] });
  await signIn(page, viewer.account);
  await page.goto('/workouts');

  await expect(title(page, 'Read-only workout template')).toBeVisible();
  await expect(shown(page.getByText(`mentioned by @${coach.account.username}`))).toBeVisible();
  await button(page, 'Workout actions').click();
  // Given a list, this wants exactly these three in this order, so a button to rename or delete
  // would fail it.
  await expect(page.getByRole('dialog').getByRole('button')).toHaveText([/Share/, /Copy workout/, /Remove mention/]);
  await page.getByRole('button', { name: 'Copy workout' }).click();
  await expect(page.getByText('Workout copied to your profile as Hips!')).toBeVisible();
  await expect(title(page, '2 workouts')).toBeVisible();
  // After the copy there are two cards with this button, and one of them says who mentioned the
  // viewer. The divs around a card match as well, but they come earlier in the page, so the last
  // match is the innermost.
  const card = page.locator('div', { hasText: 'mentioned by', has: button(page, 'Workout actions') }).last();
  await card.getByRole('button', { name: 'Workout actions' }).click();
  await page.getByRole('button', { name: 'Remove mention' }).click();
  await expect(title(page, '1 workout')).toBeVisible();
  await expect(shown(page.getByText('mentioned by'))).toHaveCount(0);

  await signOut(page);
  await signInByForm(page, coach.account);
  await page.goto('/workouts');
  // Neither the copy nor the removed mention may change anything for the coach, whose workout
  // still has its sets.
  await expect(title(page, '1 workout')).toBeVisible();
  await expect(button(page, 'Complete Hip Thrust set 1')).toBeVisible();
});

test('goes through a long list, also after a lost page, to a workout of sixty exercises', async ({
  page,
  context,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED|ERR_INTERNET_DISCONNECTED|Failed to load more workouts/);
  await signIn(page, 'ben');
  const secondPage = '**/api/workouts/?*remaining*';
  let isPageLost = false;
  // Fails the second page and notes that it was asked for, which the scrolling below waits for.
  await page.route(secondPage, (route) => {
    isPageLost = true;
    return route.abort();
  });
  await page.goto('/workouts');
  // The full number is known from the first page on, as the second can't have loaded yet.
  await expect(title(page, '25 workouts')).toBeVisible();
  const long = shown(page.getByText('60 exercises'));
  await page.mouse.move(200, 600);
  // Turns the wheel again and again until the list has asked for its second page. The mouse has to
  // be above the list for that.
  await expect(async () => {
    await page.mouse.wheel(0, 800);
    expect(isPageLost).toBe(true);
  }).toPass();
  await page.unroute(secondPage);
  // Waits from before the connection changes, since the page asks again by itself once it is back,
  // without another turn of the wheel.
  const answer = page.waitForResponse(secondPage);
  await context.setOffline(true);
  await expect(page.getByText(/^You're offline/)).toBeVisible();
  await context.setOffline(false);
  await answer;
  await scrollTo(page, long);
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 412, height: 892 }, isMobile: true, hasTouch: true });

  test('who has scrolled down sees the workout that they make', async ({ page, request }) => {
    const viewer = await createTrainer(request);
    // The last one made stands at the top, so "Old 0" is at the bottom and "Old 8" is the one that
    // must be out of sight after scrolling.
    for (let made = 0; made < 9; made++) await viewer.makeWorkout(`Old ${made}`);
    await signIn(page, viewer.account);
    await page.goto('/workouts');
    const scrollDown = async () => {
      await page.mouse.move(200, 600);
      await scrollTo(page, title(page, 'Old 0'));
      // Makes sure that the page has really moved. Otherwise a new workout at the top would be in
      // view without any scrolling back.
      await expect(title(page, 'Old 8')).not.toBeInViewport();
    };

    await scrollDown();
    await button(page, 'New workout').tap();
    await page.getByRole('button', { name: 'Blank Workout' }).tap();
    await expect(title(page, 'Workout 1')).toBeInViewport();

    await scrollDown();
    await button(page, 'New workout').tap();
    await page.getByRole('button', { name: 'Exercise Picker' }).tap();
    await shown(page.getByRole('tab', { name: 'Public Exercises' })).tap();
    await shown(page.getByRole('checkbox')).first().tap();
    await button(page, 'Next (1)').tap();
    // Nine old ones, the blank one and the one from the picker.
    await expect(title(page, '11 workouts')).toBeVisible();
    // The nine old workouts were made without exercises, so this text points to the new one.
    await expect(shown(page.getByText('1 exercise', { exact: true }))).toBeInViewport();
  });

  test('the rest after a set shows above the tab bar', async ({ page, request }) => {
    const viewer = await createTrainer(request);
    const id = await planWorkout(viewer, 'Push Day', 'Bench Press');
    const [item] = await (await viewer.send('GET', `/api/workouts/${id}/`)).exercises;
    // Nine sets in place of two make the card long, so that the timer and the tab bar have content
    // beneath them.
    await viewer.send('PATCH', `/api/workouts/${id}/exercise-items/${item.id}/`, { sets: 9 });
    await signIn(page, viewer.account);
    await page.goto('/workouts');
    await shown(page.getByRole('checkbox', { name: 'Complete Bench Press set 1' })).tap();
    const tabBar = (await shown(page.getByRole('tab', { name: /^Profile/ })).boundingBox())!;
    // Measured anew for each poll, as the timer may still be moving. The y axis points down: a
    // timer at 700 with a height of 60 ends at 760, which is above a tab bar that starts at 820.
    const bottom = async () => {
      const place = await shown(page.getByRole('timer')).boundingBox();
      return place!.y + place!.height;
    };
    await expect.poll(bottom).toBeLessThan(tabBar.y);
    // The next set to do has to stay in view while the rest is shown.
    await expect(button(page, 'Complete Bench Press set 2').last()).toBeInViewport();
  });
});
