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
