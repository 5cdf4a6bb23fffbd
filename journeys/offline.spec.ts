import { expectSignedIn, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('opens a screen for the first time without reception', async ({ page, context, expectProblem }) => {
  expectProblem(/Network Error|ERR_INTERNET_DISCONNECTED .*\/api\//);
  await signIn(page, 'ana');
  await expect.poll(() => page.evaluate(() => caches.has('current-build')), { timeout: 20_000 }).toBe(true);
  await context.setOffline(true);

  await page.getByRole('tab', { name: 'Running' }).click();
  await expect(shown(page.getByText('RunningDashboard'))).toBeVisible();
  await page.reload();
  await expectSignedIn(page);
});

test.describe('before the app is kept', () => {
  test.use({ serviceWorkers: 'block' });

  test('a screen that could not load comes with the connection', async ({ page, context, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED/);
    await signIn(page, 'ana');
    await context.setOffline(true);
    await page.getByRole('tab', { name: 'Running' }).click();
    await expect(page).toHaveURL(/\/running/);
    await context.setOffline(false);
    await expect(shown(page.getByText('RunningDashboard'))).toBeVisible();
  });
});
