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

test('starts also when one of its first files was lost on the way', async ({ page, expectProblem }) => {
  expectProblem(/ERR_FAILED|Requiring unknown module/);
  await page.route('**/opening-*.js', (route) => route.abort(), { times: 1 });
  await page.goto('/auth/login');
  await expect(page.getByRole('button', { name: 'Log in', exact: true })).toBeVisible();
});
