import { fillSignIn, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('asks for a sign-in before an address that needs one', async ({ page }) => {
  await page.goto('/notifications');
  await expect(page).toHaveURL(/\/auth\/login/);
  await fillSignIn(page, { username: 'ana', password: 'kavel-demo' });
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
});

test('opens a conversation by its address, with the sections beneath it', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/messages/42');
  await expect(page.getByText('ConversationScreen')).toBeVisible();
  await shown(page.getByRole('button', { name: 'Go to the feed' })).click();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  await expect(page.getByRole('tab', { name: 'Home' })).toBeVisible();
});

test('leads from an address without a screen to the home page, and never back', async ({ page }) => {
  await page.goto('/no/such/screen');
  await expect(page.getByText("This screen doesn't exist")).toBeVisible();
  await page.getByRole('button', { name: 'Back to home' }).click();
  await expect(shown(page.getByText('HomeScreen'))).toBeVisible();
  await page.goBack();
  await expect(shown(page.getByText('LiveFeedTab'))).toBeVisible();
});

test("leads back through what was opened with the browser's own button", async ({ page }) => {
  await signIn(page, 'ana');
  await page.getByRole('tab', { name: 'Home' }).click();
  await expect(shown(page.getByText('HomeScreen'))).toBeVisible();
  await page.goto('/messages/42');
  await expect(shown(page.getByText('ConversationScreen'))).toBeVisible();
  await page.goBack();
  await expect(shown(page.getByText('HomeScreen'))).toBeVisible();
  await page.goBack();
  await expect(shown(page.getByText('LiveFeedTab'))).toBeVisible();
});
