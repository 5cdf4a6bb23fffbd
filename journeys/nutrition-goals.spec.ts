import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('a check-in with the calorie coach sets other targets, once', async ({ page }) => {
  await signIn(page, 'ben');
  await page.goto('/nutrition/goals');
  const calories = page.getByLabel('Daily calories (kcal)');
  await expect(calories).toHaveValue('2750');

  await page.goto('/nutrition/coach');
  await page.getByRole('button', { name: 'Check in & update targets' }).click();
  await expect(page.getByText('Checked in ✓ · next in 7d')).toBeVisible();
  await page.getByRole('button', { name: 'Intake history' }).click();
  await expect(shown(page.getByText('CALORIES / DAY'))).toBeVisible();

  await page.goto('/nutrition/goals');
  await expect(calories).toHaveValue(/^2[89]\d0$/);
  await page.getByRole('radio', { name: /^Keto/ }).click();
  await expect(page.getByLabel('Carbs (g)')).toHaveValue('30');
  await expect(calories).toHaveValue(/^2[89]\d0$/);
});
