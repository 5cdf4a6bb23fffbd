/*
 * Walks through the recovery of encrypted messages: setting a password, unlocking a second
 * browser, removing a device and restoring earlier messages. A second device is a browser context
 * of its own, since contexts share no storage. Recovery starts out with FIRST, which therefore
 * opens it elsewhere until a removal sets another password. The helpers press the buttons, and the
 * tests decide which outcome to wait for.
 */
import type { Page, Response } from '@playwright/test';

import { createAccount, expectSignedOut, signIn, signInByForm, signOut, type Account } from './support/people';
import { shown } from './support/screens';
import { startTalk, write } from './support/talk';
import { expect, test } from './support/test';

/**
 * They differ so that a test can tell which one took effect: FIRST comes from the set-up, SECOND
 * from the first attempt at a removal, THIRD from its repetition.
 */
const FIRST = 'finch quarry tumble oboe';
const SECOND = 'marble cactus ferry whistle';
const THIRD = 'lantern orbit pickle saddle';

/**
 * Names match by substring unless exact is set, so 'Unlock' would also find 'Unlock recovery'.
 */
const button = (page: Page, name: string) => shown(page.getByRole('button', { name, exact: true }));
const unlocked = (page: Page) => page.getByText('Recovery is unlocked on this device.');

async function choosePassword(page: Page, password: string, action: string): Promise<void> {
  // Exact, because the label of the confirmation field contains these words too and case is
  // ignored otherwise.
  await page.getByLabel('New recovery password', { exact: true }).fill(password);
  await page.getByLabel('Confirm new recovery password').fill(password);
  await button(page, action).click();
}

async function setUpRecovery(page: Page): Promise<void> {
  await page.goto('/messages/security');
  await button(page, 'Set up recovery').click();
  await choosePassword(page, FIRST, 'Save');
  await button(page, 'I saved it').click();
  await expect(page.getByText('Save the new recovery code')).toHaveCount(0);
  await expect(unlocked(page)).toBeVisible();
}

/**
 * Returns right after the press, without waiting for a result, so that callers can expect either
 * the unlocked text or a refusal.
 */
async function unlock(page: Page, password: string): Promise<void> {
  await page.goto('/messages/security');
  await button(page, 'Unlock recovery').click();
  await page.getByLabel('Recovery password', { exact: true }).fill(password);
  await button(page, 'Unlock').click();
}

test('a device is removed although the answer was lost, with the password that was chosen first', async ({
  page,
  browser,
  baseURL,
  expectProblem,
}) => {
  expectProblem(/reset-and-retire/);
  const account = await createAccount(page.request);
  await signIn(page, account);
  await setUpRecovery(page);
  const context = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const other = await context.newPage();
  await signIn(other, account);
  await unlock(other, FIRST);
  await expect(unlocked(other)).toBeVisible();

  await page.reload();
  // The fetch lets the server carry out the removal, and the abort then withholds its answer. An
  // abort alone would leave the server untouched, and the repetition would be an ordinary first
  // attempt.
  await page.route('**/reset-and-retire/', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await button(page, 'Remove messaging device').click();
  await choosePassword(page, SECOND, 'Rotate & remove');
  await expect(page.getByRole('alert')).toContainText('Could not reach encrypted message recovery');
  // From here on answers arrive again. The form is still open after the failure, so the next
  // password goes straight into it.
  await page.unroute('**/reset-and-retire/');
  await choosePassword(page, THIRD, 'Rotate & remove');
  // The server already holds SECOND, so the page has to say that THIRD was not taken.
  await expect(page.getByText('the one you chose when you began this removal')).toBeVisible();
  await expect(page.getByText('· This device')).toBeVisible();
  await expect(button(page, 'Remove messaging device')).toHaveCount(0);
  await button(page, 'I saved it').click();
  await expect(page.getByText('Save the new recovery code')).toHaveCount(0);

  // The removed browser is a new device now, which the first password lets in.
  await unlock(other, THIRD);
  // The refusal of THIRD and the success of SECOND belong together: they show that the repetition
  // changed nothing.
  await expect(other.getByRole('alert')).toContainText('Recovery password is incorrect');
  await other.getByLabel('Recovery password', { exact: true }).fill(SECOND);
  await button(other, 'Unlock').click();
  await expect(unlocked(other)).toBeVisible();
  await context.close();
});

test('who has set up recovery here finds every earlier message after the loss of the device', async ({
  page,
  browser,
  baseURL,
}) => {
  const { me, otherPage, path, leave } = await startTalk(page, browser, 'block');
  await write(page, 'River loop?');
  await expect(otherPage.getByText('River loop?')).toBeVisible();
  await write(otherPage, 'Bridge loop.');
  await expect(page.getByText('Bridge loop.')).toBeVisible();

  const isBackfill = (answer: Response) => /backfill\/$/.test(answer.url()) && answer.request().method() === 'POST';
  // The wait begins before the set-up, because the answer may come while that still runs and would
  // then be missed.
  const kept = page.waitForResponse(isBackfill);
  await setUpRecovery(page);
  // Both messages are older than the recovery, so the fresh browser may look for them only after
  // this upload was answered.
  await kept;
  const context = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const fresh = await context.newPage();
  await signIn(fresh, me);
  await fresh.goto(path);
  await fresh.getByLabel('Recovery password', { exact: true }).fill(FIRST);
  await button(fresh, 'Restore messages').click();
  for (const text of ['River loop?', 'Bridge loop.']) await expect(fresh.getByText(text)).toBeVisible();
  await context.close();
  await leave();
});

async function removeDevice(page: Page): Promise<void> {
  await page.getByRole('tab', { name: /^Profile/ }).click();
  await button(page, 'Log out').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Remove device' }).click();
  await expectSignedOut(page);
}

test('who signs out and removes the device takes only the own keys along', async ({ page }) => {
  const [staying, leaving]: Account[] = [await createAccount(page.request), await createAccount(page.request)];
  await signInByForm(page, staying!);
  await setUpRecovery(page);
  // An ordinary sign-out leaves the keys in the browser, unlike removeDevice below.
  await signOut(page);

  await signInByForm(page, leaving!);
  await setUpRecovery(page);
  await page.goto('/workouts');
  await removeDevice(page);

  await signInByForm(page, staying!);
  await page.goto('/messages/security');
  // No password was typed since the return, so the keys have outlasted the other account's
  // removal.
  await expect(unlocked(page)).toBeVisible();
  await expect(page.getByText('· This device')).toHaveCount(1);
  await signOut(page);

  await signInByForm(page, leaving!);
  await page.goto('/messages/security');
  // The button offers to unlock and not to set up: the account still has its recovery, but this
  // browser lost the keys to it.
  await expect(button(page, 'Unlock recovery')).toBeVisible();
});
