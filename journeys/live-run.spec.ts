/*
 * Takes runners through live runs on a simulated clock and a recorded track: starting, pausing,
 * locking the phone, reloading, losing the connection or the session, and leaving. Most tests sign
 * in a new account through openRunning, begin with startRun and let time pass with runOn. What the
 * screen says is then compared with what the server has stored. The server is asked outside the
 * page, so the failures that a test plays to the page don't touch that question.
 */
import type { APIRequestContext, Page, Route } from '@playwright/test';

import { createAccount, fillSignIn, signIn } from './support/people';
import { lockPhone, playRecordedRun, runOn } from './support/run';
import { shown } from './support/screens';
import { expect, test } from './support/test';

/**
 * Exactness counts for strings only; a regular expression decides by itself what it matches.
 */
const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name, exact: true }));
const text = (page: Page, words: string | RegExp) => shown(page.getByText(words));
/** The large number. */
const kilometres = async (page: Page) => Number(await text(page, /^\d+\.\d\d$/).innerText());

/** As a runner who has never run. */
async function openRunning(page: Page, request: APIRequestContext) {
  // A new account has no runs, which the counts of saved runs and the words about a first run
  // depend on.
  const runner = await createAccount(request);
  await signIn(page, runner);
  await playRecordedRun(page);
  await page.goto('/running');
  return {
    runner,
    // Uses the runner's own token and the test's request client. Routes set on the page don't
    // apply to it, so it answers even while the app gets errors.
    savedRuns: async () => {
      const headers = { Authorization: `Bearer ${runner.access}` };
      return (await request.get('/api/running/runs/', { headers })).json();
    },
  };
}

async function startRun(page: Page) {
  await button(page, 'Start run').click();
  // Five seconds carry the run past the countdown, and the Pause button proves that it has begun.
  await runOn(page, 5);
  await expect(button(page, 'Pause')).toBeVisible();
}

// The last test takes this permission away again before it opens the page.
test.beforeEach(async ({ context, expectProblem }) => {
  await context.grantPermissions(['geolocation']);
  expectProblem(/maplibre/);
});

test('a guided run is measured, saved once although the answer was lost, and celebrated', async ({
  page,
  request,
  expectProblem,
}) => {
  const { savedRuns } = await openRunning(page, request);
  await button(page, 'Start a GPS run').click();
  await button(page, /^Intervals/).click();
  await expect(text(page, '10 min easy warm-up')).toBeVisible();
  await startRun(page);
  // Eleven minutes lead past the warm-up of ten, so the first repetition must be on.
  await runOn(page, 11 * 60);
  await expect(text(page, 'Rep 1 of 6 — 800 m')).toBeVisible();

  // The second click of a double click must not resume the run. If it did, the distance would grow
  // during the two minutes that follow.
  await button(page, 'Pause').dblclick();
  const before = await kilometres(page);
  await runOn(page, 120);
  expect(await kilometres(page)).toBe(before);
  await button(page, 'Resume').click();
  await runOn(page, 9 * 60);

  // The run arrives, its answer doesn't: its runner needn't know.
  expectProblem(/ERR_CONNECTION_FAILED/);
  const loseAnswer = async (route: Route) => {
    // This sends the request to the server for real, so the run is stored before the page is told
    // that the connection failed.
    await route.fetch();
    await route.abort('connectionfailed');
  };
  // Once only: the next attempt gets through and sends the same run again. The list compared below
  // must have exactly one entry, so a second copy would fail the test.
  await page.route('**/api/running/runs/', loseAnswer, { times: 1 });
  await button(page, 'Finish').last().click();
  await button(page, '7').click();
  await button(page, 'Save run').click();

  await expect(text(page, 'First run in the books!')).toBeVisible();
  // From here time passes by itself again, without being moved on by the test.
  await page.clock.resume();
  await button(page, "Let's go").click();
  await button(page, 'Keep it going').click();
  await expect(text(page, 'Nice run! Share it to the feed?')).toBeVisible();
  await button(page, 'Not now').click();
  await expect(page).toHaveURL(/\/running$/);

  const runs = await savedRuns();
  expect(runs).toMatchObject([{ runType: 'interval', source: 'gps', effort: 7, notes: 'Intervals (GPS)' }]);
  // What was run while the clock stood isn't counted: 20 of 22 minutes, the signal lost for one.
  expect(runs[0].durationS).toBeGreaterThan(20 * 60);
  // Eleven and nine minutes were run on, which makes 1200 seconds. The start adds five at most,
  // well within the margin of 15; the two paused minutes would exceed it.
  expect(runs[0].durationS).toBeLessThan(20 * 60 + 15);
  expect(runs[0].distanceM).toBeGreaterThan(3400);
  expect(runs[0].distanceM).toBeLessThan(3800);
  // Between 3400 and 3800 m lie three full kilometres, hence three splits.
  expect(runs[0].splits).toHaveLength(3);
});

test('a phone that is locked during the countdown records the run, until "Finish"', async ({ page, request }) => {
  const { savedRuns } = await openRunning(page, request);
  await page.goto('/running/live');
  await button(page, 'Start run').click();
  await expect(text(page, 'Get ready…')).toBeVisible();
  // The phone is locked while the countdown still runs, so the run has to begin without the
  // screen.
  await lockPhone(page, 600);
  await runOn(page, 2);
  // Allows 10:00 to 10:09, the same range that is asked of the saved duration below.
  await expect(text(page, /^10:0\d$/)).toBeVisible();
  expect(await kilometres(page)).toBeGreaterThan(1.5);

  await button(page, 'Finish').last().click();
  // A minute passes between finishing and saving. It must not count, or the duration would be
  // about 660 seconds and not below 610.
  await runOn(page, 60);
  await button(page, '7').click();
  await button(page, 'Save run').click();
  await expect(text(page, 'First run in the books!')).toBeVisible();
  const [run] = await savedRuns();
  expect(run.durationS).toBeGreaterThanOrEqual(600);
  expect(run.durationS).toBeLessThan(610);
  expect(run.splits[0]).toBeGreaterThan(240);
});

test('a reload costs nothing of a run', async ({ page, request }) => {
  const { savedRuns } = await openRunning(page, request);
  await page.goto('/running/live');
  await startRun(page);
  await runOn(page, 300);
  const before = await kilometres(page);
  await page.reload();
  // The run comes back paused, and goes on only when its runner says so.
  await expect(button(page, 'Resume')).toBeVisible();
  expect(await kilometres(page)).toBeGreaterThanOrEqual(before);
  await button(page, 'Resume').click();
  await runOn(page, 120);
  // Two more minutes must add over 0.2 km to what was there before the reload, so the old distance
  // is carried on and not begun anew.
  expect(await kilometres(page)).toBeGreaterThan(before + 0.2);

  await button(page, 'Finish').last().click();
  await button(page, 'Save run').click();
  await expect(text(page, 'First run in the books!')).toBeVisible();
  // A saved run must not be offered again as an interrupted one.
  await page.goto('/running/live');
  await expect(button(page, 'Start run')).toBeVisible();
  expect(await savedRuns()).toMatchObject([{ runType: 'easy' }]);
});

test('a run that cannot be saved waits in the history while a new one is run', async ({
  page,
  request,
  expectProblem,
}) => {
  expectProblem(/503|The run could not be saved/);
  const { savedRuns } = await openRunning(page, request);
  // Refuses only the saving. Reading the list uses the same address and is passed on, so the
  // history can still load.
  const refuse = (route: Route) =>
    route.request().method() === 'POST' ? route.fulfill({ status: 503, json: {} }) : route.fallback();
  await page.route('**/api/running/runs/', refuse);
  await button(page, 'Start a GPS run').click();
  await startRun(page);
  await runOn(page, 120);
  await button(page, 'Finish').last().click();
  await button(page, 'Save run').click();
  await button(page, 'Save later').click();
  await expect(page).toHaveURL(/\/running$/);
  await shown(page.getByRole('tab', { name: 'History' })).click();
  await expect(shown(page.getByRole('img', { name: 'Waits for a connection' }))).toBeVisible();

  await button(page, 'Start a GPS run').click();
  await startRun(page);
  await runOn(page, 240);
  // The same function has to be given here, as it tells which route to remove. From now on saving
  // works, while the second run is still going.
  await page.unroute('**/api/running/runs/', refuse);
  await runOn(page, 60);
  // The second run isn't finished yet, so the one that is stored must be the one that waited.
  await expect.poll(async () => (await savedRuns()).length).toBe(1);
  await button(page, 'Finish').last().click();
  await button(page, 'Save run').click();
  await expect.poll(async () => (await savedRuns()).length).toBe(2);
  // The newest run comes first. It lasted 300 seconds after its start against 120 of the other, so
  // it must be more than 300 m longer; mixed-up runs would fail here.
  const [second, first] = await savedRuns();
  expect(second.distanceM).toBeGreaterThan(first.distanceM + 300);
});

test('a run whose session has ended is saved once its runner is back', async ({ page, request, expectProblem }) => {
  expectProblem(/\b401\b|No refresh token|The run could not be saved/);
  const { runner, savedRuns } = await openRunning(page, request);
  await button(page, 'Start a GPS run').click();
  await startRun(page);
  await runOn(page, 120);
  // Answers whatever the page asks of the API as if the session were over, including any attempt
  // to renew it.
  await page.route('**/api/**', (route) => route.fulfill({ status: 401, json: { detail: 'This sign-in has ended.' } }));
  await button(page, 'Finish').last().click();
  await button(page, 'Save run').click();
  await expect(text(page, 'Could not save the run — it stays on screen, try again.')).toBeVisible();
  // Whoever looks at the question for a while still has the run behind it.
  await runOn(page, 30);
  await expect(page).toHaveURL(/\/running\/live$/);
  await button(page, 'Save later').click();
  // The sign-in page comes only after the runner has chosen to save later, not while the question
  // is open.
  await expect(page).toHaveURL(/\/auth\/login/);

  // Has to come before the sign-in, whose requests would otherwise be refused too.
  await page.unroute('**/api/**');
  await fillSignIn(page, runner);
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  // Nobody presses a save button after the sign-in: the run must be sent by itself, and once.
  await expect.poll(async () => (await savedRuns()).length).toBe(1);
});

test('an interrupted run of another day is in nobody’s way', async ({ page, request }) => {
  const { savedRuns } = await openRunning(page, request);
  await page.goto('/running/live');
  await startRun(page);
  await runOn(page, 120);
  // Set up before leaving, since the page may ask whether to go while a run is on. Accepting lets
  // the navigation happen.
  page.once('dialog', (dialog) => void dialog.accept());
  await page.goto('/running');
  // Moves the page's date one day ahead without firing its timers. The test's own clock, which is
  // read here, stays as it is.
  await page.clock.setSystemTime(Date.now() + 24 * 3600 * 1000);
  await button(page, 'Start a GPS run').click();
  // The old run must not take the place of a new start; it is only offered for saving beside it.
  await expect(button(page, 'Start run')).toBeVisible();
  await button(page, /^Save the run of /).click();
  await expect(button(page, /^Save the run of /)).toBeHidden();
  await expect.poll(async () => (await savedRuns()).length).toBe(1);
});

test("the browser's back asks first, and a short run can be discarded", async ({ page, request }) => {
  const { savedRuns } = await openRunning(page, request);
  await button(page, 'Start a GPS run').click();
  await startRun(page);
  // Kept short on purpose: the question below appears only for less than 100 m.
  await runOn(page, 10);
  await page.goBack();
  await expect(text(page, 'Less than 100 m tracked — discard this run?')).toBeVisible();
  await button(page, 'Keep going').click();
  await expect(button(page, 'Pause')).toBeVisible();
  await expect(page).toHaveURL(/\/running\/live$/);
  // Going back a second time must ask again, although the first question was answered with
  // staying.
  await page.goBack();
  await button(page, 'Discard').click();
  await expect(page).toHaveURL(/\/running$/);
  // Opens the live page afresh, where a discarded run must not turn up as an interrupted one.
  await page.goto('/running/live');
  await expect(button(page, 'Start run')).toBeVisible();
  expect(await savedRuns()).toEqual([]);
});

test('who refuses their position is told, and may change their mind', async ({ page, context, request }) => {
  await context.clearPermissions();
  await signIn(page, await createAccount(request));
  await page.goto('/running/live');
  await expect(text(page, 'Location permission needed')).toBeVisible();
  await expect(button(page, 'Treadmill mode')).toBeVisible();
  // The page isn't reloaded after this, so its own button has to notice the changed permission.
  await context.grantPermissions(['geolocation']);
  await button(page, 'Allow location').click();
  await expect(button(page, 'Start run')).toBeVisible();
});
