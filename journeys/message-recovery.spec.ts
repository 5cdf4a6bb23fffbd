/*
 * Follows the messages of an account through three situations: no recovery and no network, a vault
 * whose creation was stored but never answered, and a second browser that has only the password.
 * The first test waits for the conversations to be kept before it cuts the network. In the second,
 * the password read from the form at the start is what opens the messages in the other browser at
 * the end.
 */
import { createAccount, signIn } from './support/people';
import { shown, waitUntilKept } from './support/screens';
import { expect, test } from './support/test';

const VAULT = '**/api/messages/e2ee/recovery/';
/** Twelve groups, with an invisible place between them where a line may end. */
const CODE = /^([0-9A-F]{4}-\u200B){11}[0-9A-F]{4}$/;

test(
  'who wants no recovery finds their messages after a start without reception',
  { tag: '@device' },
  async ({ page, context, expectProblem }) => {
    expectProblem(/ERR_INTERNET_DISCONNECTED|Failed to load resource/);
    await signIn(page, 'ana');
    await page.goto('/messages');
    await page.getByRole('button', { name: 'Not now' }).click();
    const conversation = shown(page.getByText('@coach'));
    await expect(conversation).toBeVisible();
    // Without this wait the reload below might find no conversations to show.
    await waitUntilKept(page, 'kept-talks/conversations');
    await context.setOffline(true);
    await page.reload();
    await conversation.click();
    await expect(shown(page.getByLabel('Message', { exact: true }))).toBeEditable();
  },
);

test('messages open with a vault whose answer got lost, and on a second browser with its password', async ({
  page,
  browser,
  baseURL,
  expectProblem,
}) => {
  expectProblem(/ERR_FAILED/);
  const account = await createAccount(page.request);
  await signIn(page, account);
  await page.goto('/workouts');
  await page.getByRole('tab', { name: /^Messages/ }).click();
  await page.getByRole('button', { name: 'Suggest a strong password' }).click();
  const field = page.getByLabel('Recovery password', { exact: true });
  // Asks for at least five words with single spaces between them.
  await expect(field).toHaveValue(/(\w+ ){4}\w+/);
  // Read while the form is still there, as the second browser needs it later.
  const password = await field.inputValue();

  // The server has the vault, but this browser doesn't know until it looks again.
  await page.route(VAULT, async (route) => {
    // Only the creation loses its answer. Other requests to the vault pass, so the page can find
    // out that it exists.
    if (route.request().method() !== 'POST') return route.continue();
    await route.fetch();
    await route.abort();
  });
  await page.getByRole('button', { name: 'Set up recovery' }).click();
  await expect(page.getByText(CODE)).toBeVisible();

  // A code that nobody has confirmed is shown again.
  await page.reload();
  await expect(page.getByText(CODE)).toBeVisible();
  await page.getByRole('button', { name: 'I saved it' }).click();
  const inbox = 'No messages yet';
  await expect(page.getByText(inbox)).toBeVisible();

  // Starts with empty storage, so nothing of the first browser helps here. The route above belongs
  // to the first page and doesn't apply either.
  const context = await browser.newContext({ baseURL, serviceWorkers: 'block' });
  const second = await context.newPage();
  await signIn(second, account);
  await second.goto('/messages');
  await expect(second.getByRole('button', { name: 'Approve from another device' })).toBeVisible();
  // Checked after the other button is visible; on a page still loading, a missing button would
  // prove nothing.
  await expect(second.getByRole('button', { name: 'Continue without restoring' })).toHaveCount(0);
  const restore = async (secret: string) => {
    await second.getByLabel('Recovery password', { exact: true }).fill(secret);
    await second.getByRole('button', { name: 'Restore messages' }).click();
  };
  // A wrong password must be reported and leave the form usable, as the right one is entered
  // straight after it.
  await restore('not the password');
  await expect(second.getByRole('alert')).toBeVisible();
  await restore(password);
  await expect(shown(second.getByText(inbox))).toBeVisible();
  // Once restored, the messages must open without the password being asked for again.
  await second.reload();
  await expect(shown(second.getByText(inbox))).toBeVisible();
  await context.close();
});
