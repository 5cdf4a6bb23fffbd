import type { Page } from '@playwright/test';

import { signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

/** What it shows is then as new as can be, without waiting for the next poll. */
const takeOutOfPocket = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')));

test('a session lives on two phones, with undo, restart and end', async ({ page: coach, browser, baseURL }) => {
  await signIn(coach, 'coach');
  await coach.goto('/profile/sessions');
  await shown(coach.getByRole('button', { name: 'Go Live' }))
    .first()
    .click();
  await expect(coach.getByText('Live', { exact: true })).toBeVisible();

  const pocket = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const client = await pocket.newPage();
  await signIn(client, 'ana');
  await client.goto(new URL(coach.url()).pathname);
  await expect(client.getByText('@coach')).toBeVisible();
  await expect(client.getByRole('checkbox')).toHaveCount(0);

  const first = coach.getByRole('checkbox', { name: /Tempo Squat set 1/ });
  await coach.getByRole('button', { name: 'Increase Tempo Squat set 1 reps' }).click();
  await first.dblclick();
  await expect(first).toBeChecked();
  await expect(coach.getByRole('timer', { name: /^Rest/ })).toBeVisible();
  await takeOutOfPocket(client);
  await expect(client.getByText(/^9 × /)).toBeVisible();
  await expect(client.getByRole('timer', { name: /^Rest/ })).toBeVisible();

  await first.click();
  await expect(first).not.toBeChecked();
  await takeOutOfPocket(client);
  await expect(client.getByText(/^9 × /)).toBeHidden();
  await expect(client.getByRole('timer', { name: /^Rest/ })).toBeHidden();

  await first.click();
  await expect(first).toBeChecked();
  await coach.getByRole('button', { name: 'Restart' }).click();
  await coach.getByRole('dialog').getByRole('button', { name: 'Restart' }).click();
  await expect(first).not.toBeChecked();

  await first.click();
  await expect(first).toBeChecked();
  await coach.getByRole('button', { name: 'End Session' }).click();
  await coach.getByRole('dialog').getByRole('button', { name: 'End Session' }).click();
  await takeOutOfPocket(client);
  for (const phone of [coach, client]) {
    await expect(phone.getByText('Session completed')).toBeVisible();
    await expect(phone.getByText('Sets done').locator('..')).toHaveText(/^1/);
  }
  await client.goto('/progress');
  await expect(shown(client.getByRole('button', { name: /^Tempo Squat.*last today/ }))).toBeVisible();
  await pocket.close();
});
