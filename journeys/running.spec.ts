/*
 * Uses the running screen while answers come late, get lost or don't come at all, and checks that
 * nothing is saved twice, jumps or claims too much. Routes are set before the step whose requests
 * they should catch. loseNextAnswer and a held promise stand in for a bad line, while going
 * offline is left to the browser context.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown, waitUntilAnswered, waitUntilKept } from './support/screens';
import { expect, strict, test } from './support/test';

const button = (page: Page, name: string | RegExp) => shown(page.getByRole('button', { name }));
const text = (page: Page, what: string | RegExp) => shown(page.getByText(what));

/** Every day has one of them. */
const TODAY = /^(TODAY'S WORKOUT|TODAY — DONE ✓|Rest day)$/;

/** The server does what it is asked, and its answer never arrives. */
async function loseNextAnswer(page: Page, address: string, method = 'POST'): Promise<void> {
  // Belongs to one call, so each use of the function loses one answer and no more.
  let isLost = false;
  await page.route(address, async (route) => {
    // Later requests and other methods fall back to the usual way, which lets a retry reach the
    // server.
    if (isLost || route.request().method() !== method) return route.fallback();
    // Set before the first await, so a second request that comes in meanwhile isn't lost as well.
    isLost = true;
    // Really sends the request and waits for the server. The abort afterwards makes the page
    // believe that it failed, which is how a careless retry would save twice.
    await route.fetch();
    await route.abort();
  });
}

test('a run that is logged by hand is saved once', strict, async ({ page, request, expectProblem }) => {
  expectProblem(/ERR_FAILED/);
  await signIn(page, await createAccount(request));
  const usual = page.viewportSize()!;
  await page.setViewportSize({ width: 320, height: 640 });
  await page.goto('/running');
  const title = shown(page.getByRole('heading', { name: 'Running', exact: true }));
  // Text that is wider than its box has a scrollWidth above its clientWidth; zero or less means
  // the heading fits at 320 pixels.
  await expect.poll(() => title.evaluate((line) => line.scrollWidth - line.clientWidth)).toBeLessThanOrEqual(0);
  await page.setViewportSize(usual);
  await button(page, /Log run/).click();
  // A comma serves as the decimal sign: 26:00 is 1560 s, and divided by 5.2 km that makes 300 s,
  // or 5:00 per km.
  await page.getByLabel('DISTANCE (KM)').fill('5,2');
  await page.getByLabel('TIME (E.G. 27:30)').fill('26:00');
  await expect(text(page, 'Pace 5:00/km')).toBeVisible();
  await loseNextAnswer(page, '**/api/running/runs/');
  // Two chances for a duplicate at once, a second click and a lost answer. The history at the end
  // must still have the run once.
  await button(page, 'Save run').dblclick();

  await expect(page.getByText('First run in the books!')).toBeVisible();
  // Two messages follow one another, and both have to be closed before the tabs can be used.
  await page.getByRole('button', { name: "Let's go" }).click();
  await expect(page.getByText('Longest run')).toBeVisible();
  await page.getByRole('button', { name: 'Keep it going' }).click();
  await shown(page.getByRole('tab', { name: 'History' })).click();
  await expect(text(page, /^5\.20 km/)).toHaveCount(1);
});

test('what is below a finger stays there while the readiness and the weather are on their way', async ({
  page,
  context,
}) => {
  // The page needs a place to ask for the weather; without permission the forecast might never be
  // requested.
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 41.88, longitude: -87.62 });
  let answer = () => {};
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/wellness\/readiness|v1\/forecast/, async (route) => {
    await held;
    await route.continue();
  });
  await signIn(page, 'ana');
  await page.goto('/running');
  await expect(text(page, TODAY)).toBeVisible();
  const top = async () => (await text(page, TODAY).boundingBox())!.y;
  // Measured while both answers are held back, so it is the place of the line before either has
  // arrived.
  const before = await top();
  answer();
  await expect(text(page, /^\d+$/).first()).toBeVisible();
  await expect(text(page, /^-?\d+°/)).toBeVisible();
  // Less than two pixels allows for rounding, but not for a line that is pushed down by what has
  // come in above it.
  expect(Math.abs((await top()) - before)).toBeLessThan(2);
});

test('a hard session becomes an easy one and comes back, on a line that loses an answer', async ({
  page,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED|A session could not be swapped/);
  await signIn(page, 'ana');
  await page.goto('/running');
  // Every week has one, and no other day of it is as late.
  await button(page, 'Sunday, Long, planned').click();
  await expect(text(page, /^Long run · /)).toBeVisible();

  // The change to an easy run is done on the server while the page sees a failure, yet the easy
  // run must show.
  await loseNextAnswer(page, '**/api/running/plan/not-100/');
  await button(page, /Make this an easy run/).click();
  await expect(text(page, /^Easy run · /)).toBeVisible();
  await button(page, /restore the original session/).click();
  await expect(text(page, /^Long run · /)).toBeVisible();
});

test("today's session is there without reception", { tag: '@device' }, async ({ page, context, expectProblem }) => {
  expectProblem(/ERR_INTERNET_DISCONNECTED|ERR_FAILED|Network Error/);
  await signIn(page, 'ana');
  await page.goto('/running');
  await expect(text(page, TODAY)).toBeVisible();
  await waitUntilKept(page);
  // Both have to come before the connection goes: the reload below can draw the plan and the
  // history only from what was kept by then.
  await waitUntilAnswered(page, '/api/running/plan/', '/api/running/runs/::');
  await context.setOffline(true);
  await page.reload();
  await expect(text(page, TODAY)).toBeVisible();
  await shown(page.getByRole('tab', { name: 'History' })).click();
  await expect(text(page, /^\d+\.\d\d km/).first()).toBeVisible();
});

test('nobody is told that they have no plan before the server has said so', async ({
  page,
  request,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED/);
  await signIn(page, await createAccount(request));
  // Set before the page opens, so that not even the first request about running gets an answer.
  await page.route('**/api/running/**', (route) => route.abort());
  await page.goto('/running');
  await expect(text(page, "Your plan can't be loaded")).toBeVisible();
  // Stands after the message has appeared, as a count of zero would also hold on a page that is
  // still empty.
  await expect(text(page, 'Start a training plan')).toHaveCount(0);
  await page.unroute('**/api/running/**');
  await button(page, 'Try again').click();
  // The account is new, so now that the server can answer, the offer to start a plan is right.
  await expect(text(page, 'Start a training plan')).toBeVisible();
});
