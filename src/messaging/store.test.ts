/** @jest-environment node */
import { usePhones } from '@/testing/usePhones';

import { devicesOf, retireDevice } from '../../service/areas/messages/devices';
import { listenFor } from '../../service/areas/messages/live';

import { withNewestHeld } from './messages/order';
import type { MessageRecord } from './messages/records';

// Jest lifts its mocks above the imports, so the phones load quickOlm in place of the native
// module from the start.
jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));
/**
 * The prefix `mock` is what allows a lifted factory to refer to this variable. It is read only
 * when somebody subscribes, by which time it exists. Tests use it to tell the app that it goes to
 * the background.
 */
const mockFollowers = new Set<(state: string) => void>();
jest.mock('@/native/lifecycle', () => ({
  lifecycle: {
    current: () => 'active',
    subscribe(follower: (state: string) => void) {
      mockFollowers.add(follower);
      return () => mockFollowers.delete(follower);
    },
  },
}));
// Promises and immediate callbacks go on by themselves, while timeouts and the clock wait for a
// test to move them.
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });

/**
 * The modules are imported inside the callback rather than at the top, so that a phone can have
 * its own store, storage and keys. What is returned is all that a test can reach of them.
 */
const { newPhone, pass, service } = usePhones('ana', async () => {
  const { messageE2eeCoordinator } = await import('@/e2ee/coordinator');
  // The first use loads the rest of it, which has to be this phone's own.
  await messageE2eeCoordinator.decryptNotificationPreviewForActiveUser({});
  const { storedFiles } = await import('@/native/files/fake');
  const { resetInMemoryAccountState } = await import('@/core/session/viewer');
  const { useMessageStore } = await import('./store');
  const { changeStoredOutbox } = await import('./outbox/storage');
  const { keyValueFailure, storedItems } = await import('@/native/keyValue/fake');
  const { useUnkept } = await import('@/core/unkept');
  return {
    changeStoredOutbox,
    keyValueFailure,
    messageE2eeCoordinator,
    resetInMemoryAccountState,
    storedFiles,
    storedItems,
    useMessageStore,
    useUnkept,
  };
});
type Phone = Awaited<ReturnType<typeof newPhone>>;

/**
 * Compared by identity further down, so tests have to pass these very objects and not copies.
 */
const ana = { id: 1, username: 'ana', avatarUrl: null };
const ben = { id: 2, username: 'ben', avatarUrl: null };

/** Opens the messages of `user`, and the conversation that both have. */
async function openMessages(phone: Phone, user: typeof ana): Promise<string> {
  await phone.useMessageStore.getState().hydrateOutbox(user);
  const other = user === ana ? ben : ana;
  const { id } = await phone.useMessageStore.getState().startConversation({ userId: other.id });
  phone.useMessageStore.getState().setActiveConversation(id);
  await phone.useMessageStore.getState().loadMessages(id);
  return id;
}

/**
 * Joins the lists of all conversations. The tests hold one at a time, which is why at(-1) can
 * stand for its last message.
 */
const messagesOf = (phone: Phone): readonly MessageRecord[] =>
  Object.values(phone.useMessageStore.getState().messagesByConversation).flat();
/** What the list of conversations shows of one. */
function lastListed(phone: Phone, conversationId: string): MessageRecord | null | undefined {
  // Combines the listed conversation with the messages held in memory, as either may have the
  // newer one. The result is undefined if the conversation isn't listed, and null if it has no
  // message.
  const { conversations, messagesByConversation } = phone.useMessageStore.getState();
  return withNewestHeld(conversations, messagesByConversation).find(({ id }) => id === conversationId)?.lastMessage;
}
/**
 * A photo without text has an empty body and is therefore listed as 'image'.
 */
const linesOf = (phone: Phone) => messagesOf(phone).map(({ body, kind }) => body || kind);
/**
 * Picks out the requests that send a message, so that a test can disturb these and let the others
 * through.
 */
const isMessage = ({ method, url }: { method: string; url: string }) => method === 'POST' && url.endsWith('/messages/');

/** Asks the server again, which the store does at most once a second. */
async function look(phone: Phone, id: string): Promise<void> {
  // 1100 ms is just over that second; with less, loadMessages could return without asking.
  await pass(1100);
  await phone.useMessageStore.getState().loadMessages(id);
}

/** The app is closed and opened again. */
function restart(phone: Phone): void {
  // Only memory is emptied. Stored items and files stay, so whatever is there afterwards must have
  // been stored or come from the server.
  phone.messageE2eeCoordinator.resetMessageE2eeMemory();
  phone.resetInMemoryAccountState();
}

async function bothOpen() {
  const hers = await newPhone();
  const his = await newPhone('ben');
  const id = await openMessages(his, ben);
  await openMessages(hers, ana);
  // Counted on her phone but cut off on both, so the two have to start with equally many lines.
  // `news` then gives just what a test has added.
  const said = linesOf(hers).length;
  // Whoever doesn't write from her first phone is taken for Ben, so a second phone of Ana's can't
  // send through this.
  const send = (phone: Phone, body: string, more = {}) =>
    phone.useMessageStore.getState().sendMessage(id, { body, sender: phone === hers ? ana : ben, ...more });
  return { hers, his, id, send, news: (phone: Phone) => linesOf(phone).slice(said) };
}

it('sends what was written without reception once, in the order of the taps, also after a restart', async () => {
  const { hers, his, id, send, news } = await bothOpen();
  hers.storedFiles.set('file:///cache/lake.jpg', new TextEncoder().encode('a lake'));
  // The request itself is lost, so the server knows nothing of either message yet.
  hers.lose('request', isMessage);
  const photo = { uri: 'file:///cache/lake.jpg', name: 'lake.jpg', type: 'image/jpeg', kind: 'image' };
  send(hers, '', { attachment: photo });
  send(hers, 'Look at this');
  // No time has passed since the taps: both have to be shown before anything is sent.
  expect(news(hers)).toEqual(['image', 'Look at this']);
  await pass(2000);
  expect(messagesOf(hers).slice(-2)).toMatchObject([
    { deliveryStatus: 'queued', sendError: 'Waiting for connection' },
    { deliveryStatus: 'queued' },
  ]);

  restart(hers);
  // The original is gone, so the photo can be sent only from a copy that the outbox has made.
  hers.storedFiles.delete(photo.uri);
  // This time the answers get lost, and the server has to know the messages again.
  hers.lose('answer', isMessage);
  await openMessages(hers, ana);
  expect(news(hers)).toEqual(['image', 'Look at this']);
  await pass(3000);
  hers.reconnect();
  await pass(8000);

  expect(messagesOf(hers).slice(-2)).toMatchObject([{ deliveryStatus: 'sent' }, { deliveryStatus: 'sent' }]);
  // No file comes over this connection, and the messages are there all the same.
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await look(his, id);
  expect(news(his)).toEqual(['image', 'Look at this']);
  // 'a lake' is six bytes, hence the size. The name and size are known although the file itself
  // could not be fetched.
  expect(messagesOf(his).at(-2)!.attachments).toMatchObject([{ originalFilename: 'lake.jpg', size: 6, fileUrl: null }]);
});

it('tells an open conversation that another device has removed this one', async () => {
  const { hers, his, send } = await bothOpen();
  // A second device of Ana's, so that she still has one once the first is removed.
  await openMessages(await newPhone(), ana);
  const { deviceId } = await hers.messageE2eeCoordinator.ensureMessageE2ee(ana.id);
  const whenRefused = jest.fn();
  hers.messageE2eeCoordinator.onDeviceRefused(whenRefused);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  listenFor(service().data, ana.id, (frame) => hers.useMessageStore.getState().applyRealtimeEvent(frame));

  send(his, 'Coffee?');
  await pass(3000);
  // The control: an ordinary message must not count as a refusal.
  expect(whenRefused).not.toHaveBeenCalled();
  const { data } = service();
  // Changed directly in the service's data. Her phone has to find out from the next message that
  // arrives.
  retireDevice(
    data,
    devicesOf(data, ana.id).find((device) => device.deviceId === deviceId)!,
  );
  send(his, 'At six?');
  await pass(3000);
  expect(whenRefused).toHaveBeenCalled();
});

it('keeps what is written after a start without reception', async () => {
  const { hers, id, send } = await bothOpen();
  restart(hers);
  // Every request fails here, not just the sending, so the outbox has to open without any help
  // from the server.
  hers.lose('request', () => true);
  const opening = hers.useMessageStore.getState().hydrateOutbox(ana);
  await expect(opening).rejects.toThrow('Could not reach the server.');
  send(hers, 'From the cellar');
  await pass(1000);

  restart(hers);
  expect(
    await hers.useMessageStore
      .getState()
      .hydrateOutbox(ana)
      .catch(() => 'offline'),
  ).toBe('offline');
  // The array must match in length as well: after the restart the stored message is all that this
  // phone holds, and it is there although opening failed.
  expect(messagesOf(hers)).toMatchObject([{ body: 'From the cellar', deliveryStatus: 'queued' }]);
  hers.reconnect();
  await hers.useMessageStore.getState().hydrateOutbox(ana);
  await pass(1000);
  await look(hers, id);
  expect(messagesOf(hers).at(-1)).toMatchObject({ body: 'From the cellar', deliveryStatus: 'sent' });
});

it.each(['has', "doesn't have"])(
  'sends once what is written while the page closes, when the database %s it',
  async (database) => {
    const { hers, his, id, send, news } = await bothOpen();
    hers.lose('request', isMessage);
    send(hers, 'Last words');
    // Nothing is awaited between the tap, this call and the copy of the storage, so `left` has
    // only what could be written at once, as when a page closes.
    for (const tell of mockFollowers) tell('background');
    const left = [...hers.storedItems];
    const aside = left.filter(([name]) => name.includes('outbox-aside'));
    expect(aside).toHaveLength(1);
    await pass(1000);
    // Neither the copy made at closing nor what is stored later may hold the text in readable
    // form.
    expect(JSON.stringify([left, ...hers.storedItems])).not.toContain('Last words');

    // Two ways it can end. With 'has', the later storage stays and the aside entry is put back, so
    // the message is there twice and must still go once. Otherwise the storage returns to the
    // moment of closing, and the aside entry has to be enough.
    if (database !== 'has') hers.storedItems.clear();
    for (const [name, value] of database === 'has' ? aside : left) hers.storedItems.set(name, value);
    restart(hers);
    hers.reconnect();
    await hers.useMessageStore.getState().resumePendingOutbox(ana);
    await openMessages(hers, ana);
    await pass(3000);
    expect(news(hers)).toEqual(['Last words']);
    await look(his, id);
    expect(news(his)).toEqual(['Last words']);
    // Once taken over, the entry has to go, or a later start would find the message again.
    expect([...hers.storedItems.keys()].filter((name) => name.includes('outbox-aside'))).toEqual([]);
  },
);

it('keeps a message for somebody who has never opened their messages until they do', async () => {
  const hers = await newPhone();
  const id = await openMessages(hers, ana);
  hers.useMessageStore.getState().sendMessage(id, { body: 'Are you there?', sender: ana });
  await pass(5000);
  // The message waits rather than fails, since Ben has no device yet that it could be encrypted
  // for.
  expect(messagesOf(hers).at(-1)).toMatchObject({ body: 'Are you there?', deliveryStatus: 'queued' });

  const his = await newPhone('ben');
  await openMessages(his, ben);
  await pass(10_000);
  // Nothing was done on her phone in between: it has to try again by itself.
  expect(messagesOf(hers).at(-1)).toMatchObject({ deliveryStatus: 'sent' });
  await look(his, id);
  expect(linesOf(his).at(-1)).toBe('Are you there?');
});

it('says when a waiting message is in memory only, until there is room for it or it is sent', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const { hers, send } = await bothOpen();
  const { keyValueFailure, useUnkept } = hers;
  const subjects = () => useUnkept.getState().subjects;
  hers.lose('request', isMessage);
  // The order matters. First there is room again while the message still can't be sent; then
  // writing goes on failing and only the sending ends the notice. The other way round, the
  // connection would be back before the first case was tried.
  for (const end of [() => delete keyValueFailure.onWrite, hers.reconnect]) {
    keyValueFailure.onWrite = new Error('The quota has been exceeded.');
    send(hers, 'Look at this');
    await pass(1000);
    expect(subjects()).toEqual(['messages']);
    end();
    await hers.useMessageStore.getState().hydrateOutbox(ana);
    await pass(10_000);
    expect(subjects()).toEqual([]);
  }
});

it('no longer shows what another tab has discarded, and keeps what is just being written', async () => {
  const { hers, id, send, news } = await bothOpen();
  hers.lose('request', isMessage);
  const discarded = send(hers, 'Never mind');
  send(hers, 'Look at this');
  await pass(2000);
  // Goes past the store and changes what is stored, as another tab would. The store still holds
  // the discarded message in memory.
  await hers.changeStoredOutbox(ana.id, (all) =>
    all.filter(({ clientMessageId }) => clientMessageId !== discarded.clientMessageId),
  );
  // No time passes before the outbox is read again, so this message may not be stored yet. Being
  // absent from storage must not make it look discarded.
  send(hers, 'And at this');
  await hers.useMessageStore.getState().hydrateOutbox(ana);
  await pass(2000);
  expect(news(hers)).toEqual(['Look at this', 'And at this']);
  expect(lastListed(hers, id)?.body).toBe('And at this');
});

it('takes a message that comes before Messages was opened for no sign of a removed device', async () => {
  const { his, send } = await bothOpen();
  const closed = await newPhone();
  const lookAfter = jest.spyOn(closed.messageE2eeCoordinator, 'listRegisteredMessageDevices');
  listenFor(service().data, ana.id, (frame) => closed.useMessageStore.getState().applyRealtimeEvent(frame));
  send(his, 'Coffee?');
  await pass(3000);
  // The message can't be read here, which on an opened phone might mean that the device was
  // removed. Here it must not lead to a look at the devices.
  expect(closed.useMessageStore.getState().conversations).toMatchObject([{ lastMessage: { isClosed: true } }]);
  expect(lookAfter).not.toHaveBeenCalled();
});

it('knows what lies before a message that arrived while its conversation was closed', async () => {
  const { useMessageStore } = await newPhone();
  const store = useMessageStore.getState;
  await store().loadConversations();
  const { id, lastMessage } = store().conversations.find((one) => one.lastMessage?.encryptionVersion === 'legacy_v1')!;
  store().applyRealtimeEvent({ type: 'message.created', message: { ...lastMessage, conversation: id } });
  await pass(100);
  // The event alone puts one message into a conversation that has never been loaded.
  expect(store().messagesByConversation[id]).toHaveLength(1);

  store().setActiveConversation(id);
  await store().loadMessages(id);
  // One held message must not pass for a loaded conversation: the earlier ones still have to be
  // fetched, and the next page noted.
  expect(store().messagesByConversation[id]!.length).toBeGreaterThan(1);
  // In an array the id is taken as one key, whatever characters it contains.
  expect(store().messagesNextPage).toHaveProperty([id]);
});

it('opens the whole history once its vault is open here, also what had been looked at before', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { hers, id, send } = await bothOpen();
  const PAGE = 50;
  for (let count = 0; count <= PAGE; count += 1) send(hers, `Line ${count}`);
  await pass(15_000);
  // Made after the lines were sent, so they weren't encrypted for it and stay closed until the
  // vault is opened.
  const second = await newPhone();
  const lookBack = async () => {
    await openMessages(second, ana);
    await second.useMessageStore.getState().loadMoreMessages(id);
  };
  const isClosed = () => messagesOf(second).some((message) => message.isClosed);
  await lookBack();
  expect(isClosed()).toBe(true);

  const password = 'finch quarry tumble oboe';
  await hers.messageE2eeCoordinator.setupMessageRecovery(ana.id, password);
  await pass(5000);
  await second.messageE2eeCoordinator.unlockMessageRecovery(ana.id, 'strong_passphrase_v1', password);
  // Without this wait the store would not ask again so soon, and the closed messages would stay as
  // they were.
  await pass(1100);
  await lookBack();
  expect(linesOf(second)).toEqual(expect.arrayContaining(['Line 0', `Line ${PAGE}`]));
  expect(isClosed()).toBe(false);
});

it('opens what was being read while the device was prepared anew', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { hers, his, id, send, news } = await bothOpen();
  for (let count = 0; count < 5; count += 1) send(his, `Line ${count}`);
  await pass(3000);
  // Taken before the spy is set, or the replacement would call itself.
  const { decryptMessagePayload } = hers.messageE2eeCoordinator;
  // As another tab makes it do.
  jest.spyOn(hers.messageE2eeCoordinator, 'decryptMessagePayload').mockImplementationOnce((...args) => {
    // Decryption has begun but is not awaited when the memory is reset, so the reset falls into
    // the middle of it. Only the first call is disturbed.
    const opening = decryptMessagePayload(...args);
    hers.messageE2eeCoordinator.resetMessageE2eeMemory();
    return opening;
  });
  await look(hers, id);
  // Sorted because only completeness counts here. With single digits the order of the texts is
  // that of the numbers.
  expect(news(hers).sort()).toEqual([0, 1, 2, 3, 4].map((count) => `Line ${count}`));
});

it('lays reactions on their message, also one that was still on its way', async () => {
  const { hers, his, id, send } = await bothOpen();
  hers.lose('request', isMessage);
  const waiting = send(hers, 'Coffee?');
  // The server doesn't have the message yet, so the reaction is shown at once and has to follow
  // when the message is sent.
  await hers.useMessageStore.getState().reactToMessage(waiting, '🔥');
  expect(messagesOf(hers).at(-1)).toMatchObject({ myReaction: '🔥', reactions: [{ emoji: '🔥', count: 1 }] });
  hers.reconnect();
  await pass(3000);
  await look(his, id);
  expect(messagesOf(his).at(-1)).toMatchObject({
    body: 'Coffee?',
    myReaction: null,
    reactions: [{ emoji: '🔥', count: 1 }],
  });

  // The same emoji from a second person raises the count from 1 to 2 instead of adding another
  // entry.
  await his.useMessageStore.getState().reactToMessage(messagesOf(his).at(-1)!, '🔥');
  await look(hers, id);
  expect(messagesOf(hers).at(-1)).toMatchObject({ reactions: [{ emoji: '🔥', count: 2 }] });
  // Choosing one's own emoji again takes it back, so the count falls from 2 to 1 and Ben's
  // remains.
  await hers.useMessageStore.getState().reactToMessage(messagesOf(hers).at(-1)!, '🔥');
  await look(his, id);
  expect(messagesOf(his).at(-1)).toMatchObject({ myReaction: '🔥', reactions: [{ emoji: '🔥', count: 1 }] });
});

it('lays a reaction on a message that was sent while its menu was open', async () => {
  const { hers, his, id, send } = await bothOpen();
  // This record is from the moment of sending. By the time of the reaction the message has been
  // sent, so the stale record must still lead to the current one.
  const inMenu = send(hers, 'Coffee?');
  await pass(3000);
  await hers.useMessageStore.getState().reactToMessage(inMenu, '🔥');
  expect(messagesOf(hers).at(-1)).toMatchObject({ deliveryStatus: 'sent', myReaction: '🔥' });
  await look(his, id);
  expect(messagesOf(his).at(-1)).toMatchObject({ body: 'Coffee?', reactions: [{ emoji: '🔥', count: 1 }] });
});

it('says why a message was refused, and sends it again or gives it up when asked', async () => {
  const { hers, send } = await bothOpen();
  hers.intercept((request) =>
    isMessage(request) ? { status: 403, body: '{"detail":"You can\'t write to this person."}' } : undefined,
  );
  const { clientMessageId } = send(hers, 'Hello?');
  const given = send(hers, 'Never mind');
  await pass(1000);
  expect(messagesOf(hers).at(-2)).toMatchObject({
    deliveryStatus: 'failed',
    sendError: "You can't write to this person.",
  });
  await pass(1000);
  // It is refused again, since the interception still holds. Discarding has to work after a failed
  // retry too.
  hers.useMessageStore.getState().retryMessage(given.clientMessageId!);
  await pass(1000);
  hers.useMessageStore.getState().discardMessage(given.clientMessageId!);
  expect(linesOf(hers).at(-1)).toBe('Hello?');

  // Also ends the interception, so the next try gets through.
  hers.reconnect();
  hers.useMessageStore.getState().retryMessage(clientMessageId!);
  await pass(1000);
  expect(messagesOf(hers).at(-1)).toMatchObject({ body: 'Hello?', deliveryStatus: 'sent' });
});

it('goes on with what was written after a message that is refused', async () => {
  const { hers, send } = await bothOpen();
  hers.lose('request', isMessage);
  const { clientMessageId } = send(hers, 'Hello?');
  send(hers, 'Coffee?');
  await pass(3000);
  // Takes the place of the lost connection and refuses only the first message, known by its id in
  // the body. The second must not wait behind it for good.
  hers.intercept((request) =>
    isMessage(request) && String(request.body).includes(clientMessageId!) ? { status: 400, body: '{}' } : undefined,
  );
  await pass(10_000);
  expect(messagesOf(hers).slice(-2)).toMatchObject([
    { body: 'Hello?', deliveryStatus: 'failed' },
    { body: 'Coffee?', deliveryStatus: 'sent' },
  ]);
});

it('shows among the conversations what was said after a message that was refused', async () => {
  const { hers, id, his, send } = await bothOpen();
  hers.intercept((request) => (isMessage(request) ? { status: 400, body: '{}' } : undefined));
  send(hers, 'Hello?');
  await pass(3000);
  const shown = () => lastListed(hers, id)?.body;
  expect(shown()).toBe('Hello?');
  send(his, 'Coffee?');
  await pass(3000);
  // After this her phone holds only the failed message, and Ben's is known just from the list of
  // conversations. The later of the two has to be shown.
  restart(hers);
  await hers.useMessageStore.getState().loadConversations();
  await hers.useMessageStore.getState().hydrateOutbox(ana);
  await pass(3000);
  await hers.useMessageStore.getState().loadConversations();
  expect(shown()).toBe('Coffee?');
  expect(messagesOf(hers)).toMatchObject([{ body: 'Hello?', deliveryStatus: 'failed' }]);
});

// Both ways have to lead to the same end: one retries the single message, the other reads the
// whole outbox again.
it.each<[string, (store: ReturnType<Phone['useMessageStore']['getState']>, failed: MessageRecord) => unknown]>([
  ['who tries it again', (store, { clientMessageId }) => store.retryMessage(clientMessageId!)],
  ['who opens the messages again', (store) => store.hydrateOutbox(ana)],
])('sends as a new device what was written on a removed one, for %s', async (_, goOn) => {
  const { hers, his, id, send, news } = await bothOpen();
  const { deviceId } = await hers.messageE2eeCoordinator.ensureMessageE2ee(ana.id);
  // The message is encrypted already when another device removes this one.
  hers.lose('request', isMessage);
  send(hers, 'Still me');
  await pass(1000);
  const removed = '{"code":"message_device_permanently_retired","detail":"This messaging device was removed."}';
  // Leaving out the first letter matches both `deviceId` and longer keys that end in `DeviceId`.
  // Only requests naming the old device are refused, so sending succeeds only under a new one.
  hers.intercept(({ body }) =>
    String(body).includes(`eviceId":"${deviceId}"`) ? { status: 409, body: removed } : undefined,
  );
  await pass(3000);
  const failed = messagesOf(hers).at(-1)!;
  expect(failed).toMatchObject({ deliveryStatus: 'failed', sendError: 'This messaging device was removed.' });

  void goOn(hers.useMessageStore.getState(), failed);
  await pass(1000);
  expect(messagesOf(hers).at(-1)).toMatchObject({ body: 'Still me', deliveryStatus: 'sent' });
  await look(his, id);
  // Exactly one copy may arrive, although the message was encrypted once for each device it was
  // sent from.
  expect(news(his)).toEqual(['Still me']);
});
