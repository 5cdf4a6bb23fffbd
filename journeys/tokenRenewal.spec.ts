/*
 * Signs in with a spoilt access token and checks that the page still knows its user, which takes
 * at least one successful refresh.
 */
import { createAccount, expectViewer, signIn } from './support/people';
import { expect, test } from './support/test';

test('renews an access token that the server takes no longer, in passing', async ({ page, request, expectProblem }) => {
  expectProblem(/\b401\b/);
  let renewals = 0;
  page.on('response', (response) => {
    if (response.url().endsWith('/api/auth/token/refresh/') && response.ok()) renewals++;
  });
  const account = await createAccount(request);
  // Only the end of the access token changes; whatever else the account holds stays as it was.
  await signIn(page, { ...account, access: `${account.access.slice(0, -5)}spent` });
  await page.goto('/');
  await expectViewer(page, account.username);
  expect(renewals).toBeGreaterThan(0);
  await page.reload();
  await expectViewer(page, account.username);
});
