import { createAccount, expectSignedOut, expectViewer, signInByForm, signOut } from './support/people';
import { expect, test } from './support/test';

test('shows nothing of the former account after a change', async ({ page, request }) => {
  const former = await createAccount(request);
  await request.patch('/api/me/', {
    headers: { authorization: `Bearer ${former.access}` },
    data: { navigationTabs: ['notes'], navLayout: ['notes', 'home', 'messages', 'profile'] },
  });
  await signInByForm(page, former);
  await expect(page.getByRole('tab', { name: 'Notes' })).toBeVisible();
  await expectViewer(page, former.username);

  await signOut(page);
  await expect(page.getByText(`@${former.username}`)).toHaveCount(0);
  await signInByForm(page, 'ben');
  await expectViewer(page, 'ben');
  await expect(page.getByText(`@${former.username}`)).toHaveCount(0);
  await expect(page.getByRole('tab', { name: 'Notes' })).toHaveCount(0);
});

test('takes a second tab along into another account', async ({ page, context }) => {
  await signInByForm(page, 'ana');
  const second = await context.newPage();
  await second.goto('/');
  await expectViewer(second, 'ana');

  await signOut(page);
  await expectSignedOut(second);
  await signInByForm(page, 'ben');
  await expectViewer(second, 'ben');
  await expect(second.getByText('@ana')).toHaveCount(0);
});
