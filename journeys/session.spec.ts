/*
 * Three journeys test what ends a session: a refused renewal does, a server that answers 503 does
 * not, and a sign-out does even if no request is answered. Each puts a route in front of the whole
 * API and takes it away before the last check, so that the real service then shows what the device
 * still holds.
 */
import { expectSignedIn, expectSignedOut, expectViewer, signIn, signInByForm } from './support/people';
import { expect, test } from './support/test';

test('ends on the sign-in page when the server refuses to renew the session', async ({ page, expectProblem }) => {
  expectProblem(/\b401\b|No refresh token/);
  await signIn(page, 'ana');
  await page.route('**/api/**', (route) => route.fulfill({ status: 401, json: { detail: 'This sign-in has ended.' } }));
  await page.goto('/');
  await expect(page).toHaveURL(/\/auth\/login/);
  await page.unroute('**/api/**');

  await page.reload();
  await expect(page.getByRole('button', { name: 'Log in', exact: true })).toBeVisible();
});

test('stays signed in while the server has a bad day', async ({ page, expectProblem }) => {
  expectProblem(/\b503\b/);
  await signIn(page, 'ana');
  await page.route('**/api/**', (route) => route.fulfill({ status: 503, body: '' }));
  await page.goto('/');
  await expectSignedIn(page);
  await page.unroute('**/api/**');
  await page.reload();
  await expectViewer(page, 'ana');
});

test('a sign-out holds on a line where nothing is answered, also when the page closes the next moment', async ({
  page,
  expectProblem,
}) => {
  expectProblem(/Failed to load resource/);
  await signInByForm(page, 'ana');
  await page.goto('/profile');
  // This handler neither fulfils nor continues, so each request stays open without an answer or an
  // error.
  await page.route('**/api/**', () => {});
  await page.getByRole('button', { name: 'Log out' }).click();
  // Nothing is awaited after the click, so the reload follows at once.
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click({ noWaitAfter: true });
  await page.reload();
  await page.unroute('**/api/**');
  await page.goto('/workouts/live_feed');
  await expectSignedOut(page);
});
