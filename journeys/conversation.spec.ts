/*
 * Takes conversations through their harder moments: late sockets, failed loads, reloads in the
 * middle of sending, and answers that get lost. Two pages stand for two people, and what one does
 * is checked on the other. Requests are held back or broken by routes, whose flags the tests
 * switch while the page runs. Much depends on order, because a message that is sent too early or a
 * route that is changed too late would lead past the very case being checked.
 */
import { createAccount, signIn, signInByForm, signOut } from './support/people';
import { declineRecovery, openTalk, startConversation, startTalk, write } from './support/talk';
import { expect, test } from './support/test';

test('two people write to each other, answer and react', async ({ page, browser }) => {
  const { me, otherPage, leave } = await startTalk(page, browser, 'block');
  const question = 'River loop before work?';
  await page.getByLabel('Message', { exact: true }).fill(question);
  // Has to be looked for before Enter, as the message is still only being written.
  await expect(otherPage.getByText('typing…')).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByText(question)).toBeVisible();
  await expect(otherPage.getByText(question)).toBeVisible();
  await expect(page.getByText('Seen', { exact: true })).toBeVisible();

  // A right click opens the menu of a message, from which both the reaction and the reply are
  // chosen.
  await otherPage.getByText(question).click({ button: 'right' });
  await otherPage.getByRole('button', { name: 'Fire' }).click();
  await expect(page.getByText('🔥')).toBeVisible();
  await otherPage.getByText(question).click({ button: 'right' });
  await otherPage.getByRole('button', { name: 'Reply' }).click();
  await expect(otherPage.getByText(`Replying to @${me.username}`)).toBeVisible();
  // The field has the focus already.
  await otherPage.keyboard.type('I have no choice.');
  await otherPage.getByRole('button', { name: 'Send' }).click();
  await expect(page.getByText('I have no choice.')).toBeVisible();
  // Once as the message itself, once above its answer.
  await expect(page.getByText(question)).toHaveCount(2);
  await leave();
});

test('what comes before the socket is open, or while a load fails, is shown before anybody reads "Seen"', async ({
  page,
  browser,
}) => {
  const { otherPage, leave } = await startTalk(page, browser, 'block');
  const seen = page.getByText('Seen', { exact: true });
  await write(page, 'First');
  await expect(seen).toBeVisible();

  let giveTicket!: () => void;
  // The promise hands out its `resolve`, so the test decides when the ticket arrives. The executor
  // runs at once, which is why `giveTicket` is set although the compiler can't tell.
  const ticket = new Promise<void>((resolve) => (giveTicket = resolve));
  let loads = 0;
  let isLost = false;
  await otherPage.route('**/socket-ticket/', (route) => ticket.then(() => route.continue()));
  await otherPage.route('**/api/messages/conversations/*/messages/', async (route) => {
    loads += 1;
    // The flag is read when a request comes in, so switching it affects the loads from then on.
    await (isLost ? route.abort() : route.continue());
  });
  await otherPage.reload();
  await declineRecovery(otherPage);
  // While there is no socket. The next one is to bring what came since.
  await expect.poll(() => loads).toBe(2);
  await expect(otherPage.getByText('First')).toBeVisible();
  // The server must have stored the message before loads begin to fail, and the wait starts before
  // the writing so as not to miss the answer.
  const arrived = page.waitForResponse((answer) => answer.request().method() === 'POST' && answer.status() === 201);
  await write(page, 'Second');
  await arrived;
  // Set before the ticket is given: the load that follows the opening of the socket is the one
  // that has to fail.
  isLost = true;
  giveTicket();
  await expect(otherPage.getByText("New messages can't be loaded.")).toBeVisible();
  // The other page is connected by now but couldn't show the second message, so its sender must
  // not be told that it was seen.
  await expect(seen).toHaveCount(0);
  isLost = false;
  await write(page, 'Third');
  await expect(seen).toBeVisible();
  // `isVisible` looks once and doesn't wait. Both texts must already be there at the moment the
  // sender reads Seen.
  for (const text of ['Second', 'Third']) expect(await otherPage.getByText(text).isVisible()).toBe(true);
  await leave();
});

test('what was being written is there after a reload, until it is sent or its writer signs out', async ({
  page,
  expectProblem,
}) => {
  // Who reads the conversation is asked for while somebody types, and the answer may come after the sign-out.
  expectProblem(/status of 401 .*\/e2ee\/devices\//);
  const me = await createAccount(page.request);
  const path = await startConversation(page, me, 'ben');
  await signIn(page, me);
  await openTalk(page, path);
  const field = page.getByLabel('Message', { exact: true });
  const reload = async () => {
    await page.reload();
    await declineRecovery(page);
  };
  // The first part is put in as a whole, the rest key by key at the end of the text, so the draft
  // has to keep up with typing.
  await field.fill('Coffee at');
  await field.press('End');
  await page.keyboard.type(' six');
  await reload();
  await expect(field).toHaveValue('Coffee at six');

  const reloaded = page.waitForEvent('load');
  // Click and reload run in one go within the page, so nothing the test does can come between
  // them.
  await page.getByRole('button', { name: 'Send' }).evaluate((send: HTMLElement) => {
    send.click();
    location.reload();
  });
  await reloaded;
  await declineRecovery(page);
  // The text is now a message and no longer a draft: it must be in the conversation and gone from
  // the field.
  await expect(page.getByText('Coffee at six')).toBeVisible();
  await expect(field).toHaveValue('');

  // Never sent, so it exists only as a draft when its writer signs out. The same person then finds
  // the sent message, but an empty field.
  await field.fill('Or later?');
  await signOut(page);
  await signInByForm(page, me);
  await openTalk(page, path);
  await expect(page.getByText('Coffee at six')).toBeVisible();
  await expect(field).toHaveValue('');
});

test('every kind of message shows, also those that only others can send', async ({ page }) => {
  await signIn(page, 'ben');
  await page.goto('/messages-tab');
  await page.getByRole('button', { name: 'Not now' }).click();
  await page.getByRole('link', { name: '@coach' }).click();
  await expect(page.getByRole('button', { name: /\.pdf/ })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Kettlebell Swing Shared exercise' })).toBeVisible();
  await expect(page.getByLabel('Deleted message')).toBeVisible();
  // The photo opens in a view of its own, which Escape has to close again.
  await page.getByRole('button', { name: 'Photo', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Close image' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Close image' })).toHaveCount(0);
});

test(
  'what is written without reception arrives once and in order, after a reload and a lost answer',
  { tag: '@device' },
  async ({ page, browser, expectProblem }) => {
    expectProblem(/ERR_(INTERNET_DISCONNECTED|FAILED)|Network Error/);
    const { otherPage, leave } = await startTalk(page, browser, 'allow');

    // Only this page loses the API; the other person's goes on as usual. The page itself can still
    // be loaded, which the reload below needs.
    await page.route('**/api/**', (route) => route.abort('internetdisconnected'));
    // The wait comes before the click that opens the file dialog, or the event could be missed.
    const choosing = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Choose a photo' }).click();
    await (await choosing).setFiles('service/demo/media/exercises/deadlift/thumb.jpg');
    await page.getByRole('button', { name: 'Send' }).click();
    await expect(page.getByRole('button', { name: 'Photo', exact: true })).toBeVisible();
    await page.getByLabel('Message', { exact: true }).fill('From the cellar');
    // The page goes before its database can have heard of the message.
    const reloaded = page.waitForEvent('load');
    await page.getByRole('button', { name: 'Send' }).evaluate((send: HTMLElement) => {
      send.click();
      location.reload();
    });
    await reloaded;
    const tryAgain = page.getByRole('button', { name: 'Try again' });
    // The button is seen after the reload, so what was written has outlived the page.
    await expect(tryAgain).toBeVisible();
    await page.unroute('**/api/**');
    // The server takes the first of them, but nobody hears of it.
    let hasLost = false;
    await page.route('**/api/messages/conversations/*/messages/', async (route) => {
      // Just the first POST is caught; reads and later attempts go through. `fetch` delivers it to
      // the server, and `abort` then makes it look failed to the page. The message is sent again,
      // and must still exist only once.
      if (hasLost || route.request().method() !== 'POST') return route.continue();
      hasLost = true;
      await route.fetch();
      await route.abort();
    });
    // The app tries by itself, too, and may be first.
    await tryAgain.click({ timeout: 3000 }).catch(() => {});

    await expect(otherPage.getByText('From the cellar')).toBeVisible();
    // Nothing may be left waiting or on its way before the order is compared.
    await expect(page.getByText(/^(Queued|Sending…)$/)).toHaveCount(0);
    for (const one of [page, otherPage]) {
      const photo = one.getByRole('button', { name: 'Photo', exact: true });
      const text = one.getByText('From the cellar');
      // Were there two of one, neither would have a place.
      const [above, below] = [await photo.boundingBox(), await text.boundingBox()];
      // A smaller y is higher up. The photo was sent first, so it has to stand above the text for
      // both people.
      expect(above!.y).toBeLessThan(below!.y);
    }
    await leave();
  },
);
