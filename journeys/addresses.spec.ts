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
  await page.getByRole('tab', { name: 'Home' }).click();
  await expect(page).toHaveURL(/\/home/);
  await page.goto('/uploads');
  await expect(page.getByRole('tab', { name: 'Home' })).toBeHidden();
  await page.goBack();
  await expect(page.getByRole('tab', { name: 'Home' })).toHaveAttribute('aria-selected', 'true');
  await page.goBack();
  await expect(page.getByRole('tab', { name: 'Home' })).toHaveAttribute('aria-selected', 'false');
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
