import { expectViewer, signIn } from './support/people';
import { expect, test } from './support/test';

test.use({ accessTokenSeconds: 1 });

test('renews an expired token in passing', async ({ page, request, expectProblem }) => {
  expectProblem(/\b401\b/);
  const answered = page.waitForResponse((response) => response.url().endsWith('/api/auth/token/'));
  await signIn(page, 'ana');
  const { access } = await (await answered).json();
  const isAccepted = async () => {
    const answer = await request.get('/api/me/', { headers: { authorization: `Bearer ${access}` } });
    return answer.ok();
  };
  await expect.poll(isAccepted).toBe(false);

  const renewed = page.waitForResponse('**/api/auth/token/refresh/');
  await page.reload();
  expect((await renewed).ok()).toBe(true);
  await expectViewer(page, 'ana');
});
