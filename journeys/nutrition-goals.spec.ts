/*
 * Checks the calorie coach from the diary: a due check-in changes the daily targets and is then no
 * longer offered, and a member without a coach gets to the set-up and back.
 */
import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('a check-in with the calorie coach sets other targets, once', async ({ page }) => {
  await signIn(page, 'ben');
  await page.goto('/nutrition');
  await page.getByRole('button', { name: 'Macro Goals' }).click();
  const calories = page.getByLabel('Daily calories (kcal)');
  // The value before the check-in, which the pattern further down doesn't match.
  await expect(calories).toHaveValue('2750');
  await shown(page.getByRole('button', { name: 'Back' })).click();

  await page.getByRole('link', { name: /Check-in due/ }).click();
  await page.getByRole('button', { name: 'Check in & update targets' }).click();
  await expect(page.getByText('Checked in ✓ · next in 7d')).toBeVisible();
  await shown(page.getByRole('button', { name: 'Back' })).click();

  await expect(page.getByRole('link', { name: /Check-in due/ })).toHaveCount(0);
  await page.getByRole('button', { name: 'Macro Goals' }).click();
  // Accepts 2800 to 2990 in steps of ten, so the exact result may vary but 2750 fails.
  await expect(calories).toHaveValue(/^2[89]\d0$/);
  await page.getByRole('radio', { name: /^Keto/ }).click();
  await expect(page.getByLabel('Carbs (g)')).toHaveValue('30');
  // Keto moves the carbs to 30 grams and has to leave the calories in the same range.
  await expect(calories).toHaveValue(/^2[89]\d0$/);
});

test('whoever has no calorie coach yet is led from the diary to the goal, and back', async ({ page, request }) => {
  await signIn(page, await createAccount(request));
  await page.goto('/nutrition');
  await page.getByRole('link', { name: 'Set a goal, get coached' }).click();
  await expect(page).toHaveURL(/\/nutrition\/coach-setup$/);
  await shown(page.getByRole('button', { name: 'Back' })).click();
  await expect(page).toHaveURL(/\/nutrition$/);
});
