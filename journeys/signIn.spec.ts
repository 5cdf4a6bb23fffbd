/*
 * Goes through the sign-in form as a person does: with the right password, with a wrong one first,
 * and not at all. The tab bar shows the result, and a reload proves that the session is kept
 * beyond the page.
 */
import { expectSignedIn, expectSignedOut, expectViewer, fillSignIn, signInByForm } from './support/people';
import { expect, test } from './support/test';

test('signs in and is still signed in after a reload', async ({ page }) => {
  await signInByForm(page, 'ana');
  await page.reload();
  await expectSignedIn(page);
  await expectViewer(page, 'ana');
});

test('says that the password is wrong and keeps the input', async ({ page, expectProblem }) => {
  expectProblem(/401 .*\/api\/auth\/token\//);
  await page.goto('/auth/login');
  await fillSignIn(page, { username: 'ana', password: 'wrong' });
  await expect(page.getByText('Incorrect email or password. Please try again.')).toBeVisible();
  await expect(page.getByLabel('Email or username')).toHaveValue('ana');
  // `fill` replaces the whole text, so the wrong password needs no clearing before the second try.
  await fillSignIn(page, { username: 'ana', password: 'kavel-demo' });
  await expectSignedIn(page);
});

test('can be left without signing in', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In', exact: true }).click();
  await page.getByRole('button', { name: 'Browse without logging in' }).click();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  await expectSignedOut(page);
});
