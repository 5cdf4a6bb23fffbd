/*
 * Takes a second browser through being let into encrypted messaging by a first one that already
 * has access. The first sets up recovery, the second asks for a link, and the owner approves it in
 * the first with the account password. Both sides show the comparison code of that one request,
 * and the address with its id ties the two pages together.
 */
import type { Page } from '@playwright/test';
import { build } from 'esbuild';

import { createAccount, signIn } from './support/people';
import { openPiece } from './support/pieces';
import { expect, test } from './support/test';

const RECOVERY_PASSWORD = 'finch quarry tumble oboe';

/** The key of the recovery password is made in a worker, which the page of a piece lacks. */
async function serveWorker(page: Page): Promise<void> {
  // The bundle stays in memory and holds its imports, so this one answer is enough to start the
  // worker.
  const { outputFiles } = await build({ entryPoints: ['src/native/olm/worker.ts'], write: false, bundle: true });
  await page.route('/worker', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: outputFiles[0]?.text ?? '' }),
  );
}

test('one browser lets another one in, after its owner has compared the digits', async ({
  page: trusted,
  browser,
  baseURL,
  expectProblem,
}) => {
  expectProblem(/401/);
  const account = await createAccount(trusted.request);
  const userId = JSON.parse(atob(account.access.split('.')[1]!)).user_id as number;
  await signIn(trusted, account);
  // The route has to stand before the setup below asks for the worker.
  await serveWorker(trusted);
  await openPiece(trusted, 'deviceKeys');
  await trusted.evaluate(
    async ({ id, password }) => {
      await window.messageE2eeCoordinator.setupMessageRecovery(id, password);
      await window.messageE2eeCoordinator.confirmMessageRecoveryCodeSaved(id);
    },
    { id: userId, password: RECOVERY_PASSWORD },
  );

  // A context of its own has separate storage, so the same account appears here as a new device
  // without keys.
  const context = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const fresh = await context.newPage();
  await signIn(fresh, account);
  await openPiece(fresh, 'deviceKeys');
  const request = await fresh.evaluate((id) => window.messageE2eeCoordinator.requestMessageDeviceLink(id), userId);
  const path = `/settings/message-recovery/link/${request.id}`;
  await fresh.goto(path);
  await expect(fresh.getByText(request.comparisonCode)).toBeVisible();
  await expect(fresh.getByText('Waiting securely for a trusted device…')).toBeVisible();
  // The device that asks must not be able to approve itself.
  await expect(fresh.getByRole('button', { name: 'Confirm and approve' })).toHaveCount(0);

  await trusted.goto('/workouts');
  await trusted.getByRole('button', { name: 'Review new encrypted messaging device request' }).click();
  // The notice leads to the very request that the new device made, since the path contains its id.
  await expect(trusted).toHaveURL(path);
  await expect(trusted.getByText(request.comparisonCode)).toBeVisible();
  // The notice has to be gone once its request is on the screen.
  await expect(trusted.getByText('New device wants access')).toHaveCount(0);

  await trusted.getByRole('button', { name: 'Confirm and approve' }).click();
  const dialog = trusted.getByRole('dialog', { name: 'Approve new Kavel device' });
  await expect(dialog.getByText(request.comparisonCode)).toBeVisible();
  // A wrong password leaves the dialog open with a message, so the right one can be entered in the
  // same place. The dialog closes after that.
  await dialog.getByLabel('Account password').fill('guessed');
  await dialog.getByRole('button', { name: 'Approve' }).click();
  await expect(dialog.getByText('Incorrect password. Please try again.')).toBeVisible();
  await dialog.getByLabel('Account password').fill(account.password);
  await dialog.getByRole('button', { name: 'Approve' }).click();
  await expect(dialog).toHaveCount(0);

  // Nobody has to press anything on the new device.
  for (const page of [fresh, trusted]) {
    await expect(page.getByRole('button', { name: 'Open messages' })).toBeVisible();
  }
  const headers = { Authorization: `Bearer ${account.access}` };
  const { devices } = await (await trusted.request.get('/api/messages/e2ee/devices/', { headers })).json();
  // Letting the new device in must not switch off the old one. Both are expected to be active, so
  // their order does not matter.
  expect(devices.map(({ active }: { active: boolean }) => active)).toEqual([true, true]);
  await context.close();
});
