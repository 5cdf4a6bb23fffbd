/*
 * Takes a new person through both steps of the registration, first the email and the consent, then
 * the name and password. One journey ends signed in at the first questions and finds them again
 * after a new start; the other asks for a name that the service refuses, and must still have it in
 * the field.
 */
import { expectViewer } from './support/people';
import { keptText, shown } from './support/screens';
import { expect, strict, test } from './support/test';

test('creates an account, choosing a trainer, and is signed in with it', strict, async ({ page }) => {
  await page.goto('/auth/register');
  await page.getByLabel('Email').fill('rosa@example.com');
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Continue' }).click();

  // The step before may stay in the page, covered, so the address has to be visible on the step
  // that shows.
  await expect(shown(page.getByText('rosa@example.com'))).toBeVisible();
  await page.getByLabel('Username').fill('Rosa_Runs');
  await page.getByLabel('Password', { exact: true }).fill('long enough');
  await page.getByLabel('Confirm password').fill('long enough');
  await page.getByRole('button', { name: 'Have a trainer? Toggle the optional coach section' }).click();
  await page.getByLabel('Search trainer by @username').fill('@coa');
  await page.getByRole('button', { name: /@coach/ }).click();
  await page.getByRole('button', { name: 'Create account' }).click();

  await expect(page).toHaveURL(/\/auth\/onboarding/);
  // `goto` starts the app anew and drops what is only in memory, so the step has to be written to
  // the device first.
  await expect.poll(() => keptText(page, 'form.v1:firstSteps')).toContain('onboarding');
  await page.goto('/');
  // The app leads back to the first questions, and to whoever leaves them it is open all the same.
  await expect(page).toHaveURL(/\/auth\/onboarding/);
  await page.goBack();
  // Typed as Rosa_Runs, the name comes back in small letters.
  await expectViewer(page, 'rosa_runs');
});

test('names what the server refuses and keeps the input', async ({ page, expectProblem }) => {
  expectProblem(/400 .*\/api\/auth\/signup\//);
  await page.goto('/auth/register');
  await page.getByLabel('Email').fill('someone@example.com');
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'Continue' }).click();
  // This account exists already; the journey above chooses it as the trainer.
  await page.getByLabel('Username').fill('coach');
  await page.getByLabel('Password', { exact: true }).fill('long enough');
  await page.getByLabel('Confirm password').fill('long enough');
  await page.getByRole('button', { name: 'Create account' }).click();

  await expect(page.getByRole('alert')).toContainText('username');
  await expect(page.getByLabel('Username')).toHaveValue('coach');
});
