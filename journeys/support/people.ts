import { expect, type APIRequestContext, type APIResponse, type Page } from '@playwright/test';

import { shown } from './screens';

export const DEMO_PASSWORD = 'kavel-demo';

export interface Account {
  username: string;
  password: string;
}

/** What a sign-in gives, and where it holds. */
interface Session {
  origin: string;
  access: string;
  refresh: string;
}

async function readSession(answer: APIResponse): Promise<Session> {
  expect(answer.ok()).toBe(true);
  return { ...(await answer.json()), origin: new URL(answer.url()).origin };
}

let made = 0;

/** An account of its own, for a test that changes what belongs to an account. */
export async function createAccount(request: APIRequestContext): Promise<Account & Session> {
  const username = `person_${process.pid}_${++made}`;
  const started = await request.post('/api/auth/signup/email/start/', {
    data: { email: `${username}@example.com`, acceptedTerms: true, acceptedPrivacy: true },
  });
  const { flowToken } = await started.json();
  const account = { username, password: 'long enough' };
  const completed = await request.post('/api/auth/signup/email/complete/', { data: { flowToken, ...account } });
  return { ...account, ...(await readSession(completed)) };
}

const accountOf = (who: string | Account): Account =>
  typeof who === 'string' ? { username: who, password: DEMO_PASSWORD } : who;

/** For a test that also asks the service itself. */
export async function openSession(page: Page, who: string | Account): Promise<Account & Session> {
  const account = accountOf(who);
  return { ...account, ...(await readSession(await page.request.post('/api/auth/token/', { data: account }))) };
}

/**
 * Begins a test as a demo account, or as `createAccount` made it: the next page that opens is signed in. Forgets
 * whatever the browser has kept; within a test, `signInByForm` changes the account.
 */
export async function signIn(page: Page, who: string | Account | (Account & Session)): Promise<void> {
  const session = typeof who === 'object' && 'refresh' in who ? who : await openSession(page, who);
  // Where earlier versions kept them. The app still takes them from there, and no script can write its key store.
  const localStorage = (['accessToken', 'refreshToken'] as const).map((name) => ({
    name: `@trenix-token-fallback:${name}`,
    value: name === 'accessToken' ? session.access : session.refresh,
  }));
  await page.context().setStorageState({ cookies: [], origins: [{ origin: session.origin, localStorage }] });
}

export async function fillSignIn(page: Page, { username, password }: Account): Promise<void> {
  await page.getByLabel('Email or username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Log in', exact: true }).click();
}

/** As a person does it, with all that a sign-in changes on the device. */
export async function signInByForm(page: Page, who: string | Account): Promise<void> {
  await page.goto('/auth/login');
  await fillSignIn(page, accountOf(who));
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
  await expect(shown(page.getByText(`@${username}`, { exact: true }))).toBeVisible();
}

/** From whatever shows, by the drawer. */
export async function signOut(page: Page): Promise<void> {
  await page.goto('/settings/cache');
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('button', { name: 'Log out', exact: true }).click();
  await expect(page).toHaveURL(/\/workouts\/live_feed/);
  await expectSignedOut(page);
}
