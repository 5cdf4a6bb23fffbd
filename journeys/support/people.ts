import { expect, type APIRequestContext, type Page } from '@playwright/test';

import { shown } from './screens';

export const DEMO_PASSWORD = 'kavel-demo';

export interface Account {
  username: string;
  password: string;
}

let made = 0;

/** An account of its own, for a test that changes what belongs to an account. */
export async function createAccount(request: APIRequestContext): Promise<Account & { access: string }> {
  const username = `person_${process.pid}_${++made}`;
  const started = await request.post('/api/auth/signup/email/start/', {
    data: { email: `${username}@example.com`, acceptedTerms: true, acceptedPrivacy: true },
  });
  const { flowToken } = await started.json();
  const account = { username, password: 'long enough' };
  const completed = await request.post('/api/auth/signup/email/complete/', { data: { flowToken, ...account } });
  expect(completed.ok()).toBe(true);
  return { ...account, access: (await completed.json()).access };
}

export async function fillSignIn(page: Page, { username, password }: Account): Promise<void> {
  await page.getByLabel('Email or username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Log in', exact: true }).click();
}

/** Signs in as a demo account, or as `createAccount` made it, and waits for the feed. */
export async function signIn(page: Page, who: string | Account): Promise<void> {
  await page.goto('/auth/login');
  await fillSignIn(page, typeof who === 'string' ? { username: who, password: DEMO_PASSWORD } : who);
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  await expectSignedIn(page);
}

/** The tab bar's middle says whether somebody is signed in. */
export async function expectSignedIn(page: Page): Promise<void> {
  await expect(page.getByRole('button', { name: 'Create', exact: true })).toBeVisible();
}

export async function expectSignedOut(page: Page): Promise<void> {
  await expect(page.getByRole('button', { name: 'Log In', exact: true })).toBeVisible();
}

/** Opens the profile by the tab bar and sees whose it is. */
export async function expectViewer(page: Page, username: string): Promise<void> {
  await page.getByRole('tab', { name: /^Profile/ }).click();
  await expect(shown(page.getByText(`@${username}`))).toBeVisible();
}

/** From whatever shows, by the drawer. */
export async function signOut(page: Page): Promise<void> {
  await page.goto('/settings/cache');
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'Logout' }).click();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  await expectSignedOut(page);
}
