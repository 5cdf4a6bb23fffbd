import { fillSignIn, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('asks for a sign-in before an address that needs one', async ({ page }) => {
  await page.goto('/notifications');
  await expect(page).toHaveURL(/\/auth\/login/);
  await fillSignIn(page, { username: 'ana', password: 'kavel-demo' });
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
});

test('opens a screen by its address, with the sections beneath it', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/uploads');
  await expect(page.getByRole('tab', { name: 'Home' })).toBeHidden();
  await shown(page.getByRole('button', { name: 'Back' })).click();
  await expect(page.getByRole('tab', { name: 'Home' })).toBeVisible();
});

test('leads from an address without a screen to the home page, and never back', async ({ page }) => {
  await page.goto('/no/such/screen');
  await expect(page.getByText("This screen doesn't exist")).toBeVisible();
  await page.getByRole('button', { name: 'Back to home' }).click();
  await expect(page).toHaveURL(/\/home/);
  await page.goBack();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
});

test("leads back through what was opened with the browser's own button", async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/');
  const progress = page.getByRole('tab', { name: 'Progress' });
  await progress.click();
  await expect(page).toHaveURL(/\/progress/);
  await page.goto('/uploads');
  await expect(progress).toBeHidden();
  await page.goBack();
  await expect(progress).toHaveAttribute('aria-selected', 'true');

  // A sheet lies over the section: going back closes only that.
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  const choice = page.getByRole('button', { name: 'Add Exercise' });
  await expect(choice).toBeVisible();
  // For a moment the sheet takes any press for the second half of a double tap.
  await page.waitForTimeout(300);
  await page.goBack();
  await expect(choice).toBeHidden();
  await expect(page).toHaveURL(/\/progress/);

  await page.goBack();
  await expect(progress).toHaveAttribute('aria-selected', 'false');
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
});

test('leads back to the section of a screen that was reloaded', async ({ page }) => {
  await signIn(page, 'ana');
  for (const [address, section] of [
    ['/running/log', /\/running$/],
    ['/nutrition/food-search', /\/nutrition$/],
  ] as const) {
    await page.goto(address);
    await shown(page.getByRole('button', { name: 'Back' })).click();
    await expect(page).toHaveURL(section);
    await expect(page.getByRole('tab', { name: 'Home' })).toBeVisible();
  }
});
