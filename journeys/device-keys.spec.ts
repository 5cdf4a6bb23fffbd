/*
 * Runs the storage and encryption code that a bare page puts on window, and checks that tabs of
 * one browser can share it. The first test fills the key-value store, the second lets several tabs
 * encrypt for one account and a friend decrypt, and the third lets two tabs set up the same
 * device. Tabs of one context share their storage, so what one tab writes must hold for the
 * others. The work happens inside evaluate, and just plain values such as envelopes and names
 * travel between the page and the test.
 */
import type { Page } from '@playwright/test';

import { createAccount, signIn } from './support/people';
import { openPiece } from './support/pieces';
import { expect, test } from './support/test';

test('keeps small texts of an earlier version, and finds room for many more', async ({ page }) => {
  await openPiece(page, 'deviceKeys');
  const kept = await page.evaluate(async () => {
    const { keyValue } = window;
    await keyValue.setItem('newer', 'now');
    // The same name now stands in both stores with different texts. The one written through
    // keyValue has to win, while 'older', which exists in localStorage alone, has to be taken
    // over.
    localStorage.setItem('newer', 'before');
    localStorage.setItem('older', 'before');
    return keyValue.getItem('newer');
  });
  expect(kept).toBe('now');

  await page.reload();
  const found = await page.evaluate(async () => {
    const { keyValue } = window;
    const texts = [await keyValue.getItem('newer'), await keyValue.getItem('older'), await keyValue.getItem('never')];
    // Read after the three lookups, so that the old texts have had their chance to move. Zero
    // means that localStorage was emptied, also of the text that lost.
    const left = localStorage.length;
    const names = Array.from({ length: 60 }, (_, at) => `key:${at}`);
    // Sixty texts of 200,000 characters make 12 million, more than browsers commonly grant to
    // localStorage. They are written at once, so the store also has to cope with overlapping
    // writes.
    await Promise.all(names.map((name) => keyValue.setItem(name, 'x'.repeat(200_000))));
    const count = (await keyValue.listNames('key:')).length;
    // Leaves out the first name, so key:0 has to survive, and adds one that was never stored,
    // which must not make the removal fail.
    await keyValue.removeItems([...names.slice(1), 'never']);
    return { texts, left, count, rest: await keyValue.listNames('') };
  });
  expect(found).toEqual({ texts: ['now', 'before', null], left: 0, count: 60, rest: ['key:0', 'newer', 'older'] });
});

test('two tabs and a closed one write to a friend, who reads everything', async ({ page, context }) => {
  const openTab = async (): Promise<Page> => {
    const tab = await context.newPage();
    await openPiece(tab, 'deviceKeys');
    return tab;
  };
  await openPiece(page, 'deviceKeys');
  const { friend, oneTimeKey } = await page.evaluate(async () => {
    await window.olm.openAccount({ accountId: '1:a' });
    const { identityKey } = await window.olm.openAccount({ accountId: '2:b' });
    const keys = await window.olm.generateOneTimeKeys({ accountId: '2:b', count: 1 });
    return { friend: { deviceId: 'b', identityKey, sessionGeneration: 0 }, oneTimeKey: Object.values(keys)[0]! };
  });

  // Starts the encryptions of a tab without waiting in between, so they overlap within the tab as
  // well as with the other tabs. Each call has one message and therefore yields one envelope.
  const write = (tab: Page, texts: string[]) =>
    tab.evaluate(
      async ({ message, plaintexts }) => {
        const { olm } = window;
        const sent = plaintexts.map((plaintext) =>
          olm.encryptForDevices({ accountId: '1:a', messages: [{ ...message, plaintext }] }),
        );
        return (await Promise.all(sent)).map(({ envelopes }) => envelopes[0]!);
      },
      { message: { ...friend, oneTimeKey }, plaintexts: texts },
    );
  const texts = (name: string) => Array.from({ length: 10 }, (_, at) => `${name} ${at}`);
  const [first, second, dying] = [await openTab(), await openTab(), await openTab()];
  // Closing the tab rejects its evaluate. The catch is attached at once, so that this expected
  // failure does not end the test.
  const lost = write(dying, texts('lost')).catch(() => []);
  const sent = Promise.all([write(first, texts('first')), write(second, texts('second'))]);
  await dying.close();
  await lost;

  const envelopes = (await sent).flat();
  const read = await page.evaluate(async (received) => {
    const { olm } = window;
    const { identityKey } = await olm.openAccount({ accountId: '1:a' });
    const from = { deviceId: 'a', identityKey, sessionGeneration: 0 };
    // The newest first, each of them twice at once.
    const opened = [...received].reverse().map(async (envelope, at) => {
      // The position serves as the message id: envelopes differ in it, but both calls for one
      // envelope carry the same.
      const request = { ...envelope, ...from, accountId: '2:b', serverMessageId: String(at), serverCreatedAt: '' };
      const [once, again] = await Promise.all([olm.decryptEnvelope(request), olm.decryptEnvelope(request)]);
      return once.plaintext === again.plaintext ? once.plaintext : 'two different texts';
    });
    return Promise.all(opened);
  }, envelopes);
  // Ten texts from each surviving tab, 20 in all. The numbers have one digit, so the expected list
  // is already in the order that sort gives. Nothing of the closed tab is handed to the friend.
  expect(read.sort()).toEqual([...texts('first'), ...texts('second')]);
});

test('two tabs that open messages at once are one device, which a second sign-in finds again', async ({ page }) => {
  const account = await createAccount(page.request);
  await signIn(page, account);
  // The middle part of the token is its payload, JSON in Base64, which names the user.
  const userId = JSON.parse(atob(account.access.split('.')[1]!)).user_id as number;
  const second = await page.context().newPage();
  const prepare = (tab: Page) => tab.evaluate((id) => window.messageE2eeCoordinator.ensureMessageE2ee(id), userId);
  // Both pages are ready before either prepares, so that the two calls below really meet.
  for (const tab of [page, second]) await openPiece(tab, 'deviceKeys');
  const [device, same] = await Promise.all([prepare(page), prepare(second)]);
  expect(same).toEqual(device);

  const sealed = await page.evaluate(
    (id) => window.messageE2eeCoordinator.sealMessageLocalRecord(id, 'a', 'Hi'),
    userId,
  );
  // Signs out without revoking the device or wiping what is stored, so preparing again has to
  // return the same device instead of a new one.
  await page.evaluate(
    (id) => window.messageE2eeCoordinator.logoutMessageE2eeUser(id, { revokeDevice: false, wipeLocal: false }),
    userId,
  );
  expect(await prepare(page)).toEqual(device);
  const opened = await second.evaluate(
    ({ id, record }) => window.messageE2eeCoordinator.openMessageLocalRecord(id, 'a', record),
    { id: userId, record: sealed },
  );
  expect(opened).toBe('Hi');
  const headers = { Authorization: `Bearer ${account.access}` };
  const { devices } = await (await page.request.get('/api/messages/e2ee/devices/', { headers })).json();
  // An array in toMatchObject must have the same length, so a second device registered by the
  // other tab would fail here.
  expect(devices).toMatchObject([{ ...device, active: true, oneTimeKeyCount: 40 }]);
});
