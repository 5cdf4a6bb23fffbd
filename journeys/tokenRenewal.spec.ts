import { expectViewer, signInByForm } from './support/people';
import { expect, test } from './support/test';

test.use({ accessTokenSeconds: 1 });

test('renews an expired token in passing', async ({ page, request, expectProblem }) => {
  expectProblem(/\b401\b/);
  let renewals = 0;
  page.on('response', (response) => {
    if (response.url().endsWith('/api/auth/token/refresh/') && response.ok()) renewals++;
  });
  const answered = page.waitForResponse((response) => response.url().endsWith('/api/auth/token/'));
  await signInByForm(page, 'ana');
  const { access } = await (await answered).json();
  const isAccepted = async () => {
    const answer = await request.get('/api/me/', { headers: { authorization: `Bearer ${access}` } });
    return answer.ok();
  };
  await expect.poll(isAccepted).toBe(false);

  await page.reload();
  await expectViewer(page, 'ana');
  await expect.poll(() => renewals).toBeGreaterThan(0);
});
