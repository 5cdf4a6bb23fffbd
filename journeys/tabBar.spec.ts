/*
 * Checks the bar of sections in a browser: its order follows the account, its Create button leads
 * to the composer, and a section opened for the first time appears without the help of a timer.
 * Each test signs in before it goes to the start page.
 */
import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

test('shows the sections in the order that the account chose', async ({ page, request }) => {
  const account = await createAccount(request);
  await request.patch('/api/me/', {
    headers: { authorization: `Bearer ${account.access}` },
    data: { navigationTabs: ['explore', 'feed'], navLayout: ['profile', 'explore', 'home', 'feed', 'messages'] },
  });
  await signIn(page, account);
  await page.goto('/');
  const bar = page.getByRole('navigation', { name: 'Sections' });
  const labels = () =>
    bar.locator('[aria-label]').evaluateAll((buttons) => buttons.map((button) => button.getAttribute('aria-label')));
  // Create is not in the saved layout, yet has its place between Home and Feed. The labels are
  // polled, since evaluateAll doesn't wait for the bar to fill.
  await expect.poll(labels).toEqual(['Profile', 'Explore', 'Home', 'Create', 'Feed', 'Messages']);

  await bar.getByRole('tab', { name: 'Explore' }).click();
  await expect(page).toHaveURL(/\/explore/);
});

test('starts something new from the Create sheet', async ({ page }) => {
  await signIn(page, 'ana');
  await page.goto('/');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await page.getByRole('button', { name: 'Post' }).click();
  await expect(page).toHaveURL(/\/compose\/post/);
});

test('shows a section that opens for the first time as soon as its code is there', async ({ page }) => {
  // The clock is installed before the page loads, so that the page's timers belong to it and can
  // be paused later.
  await page.clock.install();
  await signIn(page, 'ana');
  await page.goto('/');
  // From here on nothing that waits for a time would ever come.
  await page.clock.pauseAt(Date.now() + 5_000);
  await page.getByRole('tab', { name: 'Strength' }).click();
  await expect(shown(page.getByRole('tab', { name: 'My Exercises' }))).toBeVisible();
});
