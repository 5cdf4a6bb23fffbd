import { createAccount, expectSignedOut, expectViewer, signIn, signInByForm, signOut } from './support/people';
import { shown, waitUntilKept } from './support/screens';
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

test('keeps in metric units what was typed in pounds and inches', async ({ page, request }) => {
  const person = await createAccount(request);
  await signIn(page, person);
  await page.goto('/profile/edit');
  await page.getByRole('tab', { name: 'Imperial' }).click();
  await page.getByLabel('Weight (lb)').fill('176.4');
  await page.getByLabel('Height (in)').fill('70.9');
  await page.getByRole('button', { name: 'Save changes' }).click();
  await expect(page).toHaveURL(/\/profile\/fitness/);

  const headers = { authorization: `Bearer ${person.access}` };
  const profile = await (await request.get('/api/me/', { headers })).json();
  expect(profile).toMatchObject({ unitSystem: 'imperial', heightCm: 180 });
  expect(Number(profile.weightKg)).toBe(80.01);

  await page.goto('/profile/edit');
  await expect(page.getByLabel('Weight (lb)')).toHaveValue('176.4');
  await expect(page.getByRole('button', { name: 'Save changes' })).toBeDisabled();
});

test('a private account lets in whom it accepts, and everybody who waits once it is public', async ({
  page,
  browser,
  request,
}) => {
  const owner = await createAccount(request);
  await signIn(page, owner);
  await page.goto('/profile/privacy');
  const isPrivate = page.getByRole('switch', { name: 'Private account' });
  await isPrivate.click();
  await expect(isPrivate).toBeChecked();
  await expect(page.getByText('No followers yet')).toBeVisible();

  const other = await (await browser.newContext()).newPage();
  for (const username of ['ben', 'ana']) {
    await signIn(other, username);
    await other.goto(`/users/${owner.username}`);
    const isSent = other.waitForResponse(/\/follow\/$/);
    await other.getByRole('button', { name: /^Follow\b/ }).click();
    await isSent;
  }
  await expect(other.getByRole('button', { name: /Requested/ })).toBeVisible();

  // Who is told of a request can answer it at once.
  await page.goto('/notifications');
  await shown(page.getByRole('button', { name: 'ana wants to follow you' })).click();
  const followers = page.getByRole('heading', { name: /^Followers/ });
  await expect(page.getByText('Follow requests (2)')).toBeVisible();
  // The next request moves up under the finger, and isn't meant.
  await page.getByRole('button', { name: 'Accept' }).first().dblclick();
  await expect(followers).toHaveText('Followers (1)');

  await isPrivate.click();
  await page.getByRole('button', { name: 'Make public' }).click();
  await expect(followers).toHaveText('Followers (2)');
  await expect(page.getByText('No pending requests')).toBeVisible();
  await other.reload();
  await expect(other.getByRole('button', { name: /Following/ }).first()).toBeVisible();
  await other.context().close();
});

test(
  'settings show what is known, and say what needs reception',
  { tag: '@device' },
  async ({ page, context, request, expectProblem }) => {
    // Who coaches nobody has no coach profile.
    expectProblem(/ERR_INTERNET_DISCONNECTED|Network Error|coaching\/profile/);
    const person = await createAccount(request);
    await signIn(page, person);
    await page.goto('/profile/appsettings');
    const setting = (name: string) => shown(page.getByRole('switch', { name }));
    await setting('Likes & kudos').click();
    await setting('Readiness adjusts my training').click();
    await expect(setting('Readiness adjusts my training')).not.toBeChecked();
    await waitUntilKept(page);

    await context.setOffline(true);
    await page.reload();
    await expect(setting('Likes & kudos')).not.toBeChecked();
    await expect(setting('Readiness adjusts my training')).not.toBeChecked();
    await setting('Readiness adjusts my training').click();
    await expect(page.getByText('Could not update the setting.')).toBeVisible();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(setting('Readiness adjusts my training')).not.toBeChecked();
    await setting('Comments & replies').click();
    await expect(page.getByText('Your previous preference was restored.')).toBeVisible();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(setting('Comments & replies')).toBeChecked();
  },
);
