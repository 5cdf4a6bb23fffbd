/*
 * Lets two people write to each other in two browser contexts that are open at the same time. The
 * second person opens an empty inbox first and is never reloaded, so whatever appears there has to
 * arrive by itself. The first person then finds the conversation in their own list as well.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { shown } from './support/screens';
import { expect, test } from './support/test';

async function openInbox(page: Page): Promise<void> {
  await page.goto('/messages-tab');
  await page.getByRole('button', { name: 'Not now' }).click();
}

test('a search begins a conversation, and both people find it in their lists', async ({ page, browser, baseURL }) => {
  // A context of its own has its own storage, so both accounts can stay signed in side by side.
  const context = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const otherPage = await context.newPage();
  const [me, other] = [await createAccount(page.request), await createAccount(page.request)];
  await signIn(otherPage, other);
  await openInbox(otherPage);
  await expect(otherPage.getByText('No messages yet')).toBeVisible();

  await signIn(page, me);
  await openInbox(page);
  await page.getByRole('button', { name: 'New message' }).first().click();
  // Typed without choosing a field, so the search must have the focus by then. The capitals check
  // that case doesn't matter.
  await page.keyboard.type(other.username.toUpperCase());
  await page.getByRole('button', { name: `@${other.username} Send a message` }).click();
  await page.getByLabel('Message', { exact: true }).fill('River loop before work?');
  await page.keyboard.press('Enter');

  const row = otherPage.getByRole('link', { name: `@${me.username}` });
  await expect(row).toContainText('River loop before work?');
  await expect(row.getByLabel('1 unread')).toBeVisible();
  // Filled in but not sent: the other side may show only that somebody is typing.
  await page.getByLabel('Message', { exact: true }).fill('Or after?');
  await expect(row).toContainText('typing…');

  // Past the gate, the list is there without being asked for anything.
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(shown(page.getByRole('link', { name: `@${other.username}` }))).toContainText('River loop before work?');
  await context.close();
});
