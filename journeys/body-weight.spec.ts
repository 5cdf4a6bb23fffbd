import { createAccount, signIn } from './support/people';
import { shown, waitUntilKept, waitUntilQueued } from './support/screens';
import { expect, test } from './support/test';

test(
  'a weigh-in without reception is there after a restart, and arrives',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error/);
    const account = await createAccount(request);
    await signIn(page, account);
    await page.goto('/coaching/progress?segment=body');
    await expect(page.getByText('No weigh-ins yet')).toBeVisible();
    await waitUntilKept(page);

    await context.setOffline(true);
    await page.getByLabel("Today's weight (kg)").fill('79,1');
    await page.getByRole('button', { name: 'LOG' }).click();
    const weight = shown(page.getByRole('button', { name: /79\.1 kg/ }));
    await expect(weight).toBeVisible();
    await waitUntilQueued(page, 'weight.log');
    await page.reload();
    await expect(weight).toBeVisible();

    await context.setOffline(false);
    const headers = { Authorization: `Bearer ${account.access}` };
    const onServer = async () => (await request.get('/api/nutrition/weight/', { headers })).json();
    await expect.poll(onServer).toMatchObject([{ weightKg: 79.1 }]);
  },
);
