/*
 * Checks how the app copes with a missing connection: a full outage, one that ends, a short
 * interruption and a lost script. Outages come from the context's offline switch, and smaller
 * faults from routes that abort chosen requests.
 */
import { expectSignedIn, signIn } from './support/people';
import { shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';

const PROBLEMS = /Network Error|ERR_INTERNET_DISCONNECTED/;

test(
  'opens a screen for the first time without reception',
  { tag: '@device' },
  async ({ page, context, expectProblem }) => {
    expectProblem(PROBLEMS);
    await signIn(page, 'ana');
    await page.goto('/');
    // The screen opened below was never visited, so its files have to be on the device before the
    // connection goes. The next test leaves this wait out.
    await waitUntilKept(page);
    await context.setOffline(true);

    await page.getByRole('tab', { name: 'Strength' }).click();
    await expect(shown(page.getByRole('tab', { name: 'My Exercises' }))).toBeVisible();
    await page.reload();
    await expectSignedIn(page);
  },
);

test('a screen that could not load comes with the connection', async ({ page, context, expectProblem }) => {
  expectProblem(PROBLEMS);
  await signIn(page, 'ana');
  await page.goto('/');
  await expectSignedIn(page);
  await context.setOffline(true);
  await page.getByRole('tab', { name: 'Strength' }).click();
  await expect(page).toHaveURL(/\/workouts/);
  await context.setOffline(false);
  await expect(shown(page.getByRole('tab', { name: 'My Exercises' }))).toBeVisible();
});

test('a line that is gone for a moment shows no failure', async ({ page, context, expectProblem }) => {
  expectProblem(/ERR_CONNECTION_RESET/);
  await signIn(page, 'ana');
  let isGone = true;
  // Only the data requests break, while documents and scripts still load. The flag is read at each
  // request, so the timer below mends the line for later ones.
  await context.route('**/*', (route) =>
    isGone && route.request().resourceType() === 'xhr' ? route.abort('connectionreset') : route.continue(),
  );
  const lost = page.waitForEvent('requestfailed');
  await page.goto('/profile/privacy');
  await lost;
  const failure = shown(page.getByRole('button', { name: 'Try again' })).waitFor();
  failure.catch(() => {});
  setTimeout(() => (isGone = false), 1_000);
  const content = shown(page.getByRole('switch')).first().waitFor();
  // Whichever appears first wins the race. Waiting for the content alone would overlook a failure
  // that showed briefly.
  expect(await Promise.race([failure.then(() => 'failed'), content.then(() => 'loaded')])).toBe('loaded');
});

test('starts also when one of its first files was lost on the way', async ({ page, expectProblem }) => {
  expectProblem(/ERR_FAILED|Requiring unknown module/);
  // Only the first request is lost, so a second attempt by the app gets the file.
  await page.route('**/opening-*.js', (route) => route.abort(), { times: 1 });
  await page.goto('/auth/login');
  await expect(page.getByRole('button', { name: 'Log in', exact: true })).toBeVisible();
});
