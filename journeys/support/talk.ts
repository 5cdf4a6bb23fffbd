import { expect, type Browser, type Page } from '@playwright/test';

import { createAccount, signIn } from './people';

type Person = Awaited<ReturnType<typeof createAccount>>;

/** Gives the path of one's conversation with the other. */
export async function startConversation(page: Page, me: Person, username: string): Promise<string> {
  const answer = await page.request.post('/api/messages/conversations/start/', {
    data: { username },
    headers: { Authorization: `Bearer ${me.access}` },
  });
  return `/messages/${(await answer.json()).id}`;
}

/**
 * Comes to the conversation without a recovery password. Who has declined one before is only asked again where the
 * service answers quickly.
 */
export async function declineRecovery(page: Page): Promise<void> {
  const field = page.getByLabel('Message', { exact: true });
  await page.getByRole('button', { name: 'Not now' }).or(field).click();
  await expect(field).toBeVisible();
}

/** Opens a conversation on a device that keeps to itself. */
export async function openTalk(page: Page, path: string): Promise<void> {
  await page.goto(path);
  await declineRecovery(page);
}

/** Two people who look at their new conversation, each in a browser of their own. */
export async function startTalk(page: Page, browser: Browser, serviceWorkers: 'allow' | 'block') {
  const me = await createAccount(page.request);
  const other = await createAccount(page.request);
  const path = await startConversation(page, me, other.username);
  const context = await browser.newContext({ baseURL: me.origin, serviceWorkers });
  const otherPage = await context.newPage();
  await signIn(page, me);
  await signIn(otherPage, other);
  await Promise.all([openTalk(page, path), openTalk(otherPage, path)]);
  return { me, other, otherPage, path, leave: () => context.close() };
}

export async function write(page: Page, text: string): Promise<void> {
  await page.getByLabel('Message', { exact: true }).fill(text);
  await page.keyboard.press('Enter');
}
