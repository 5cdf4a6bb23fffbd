/** @jest-environment node */
import { usePhones } from '@/testing/usePhones';

import { listenFor } from '../../../service/areas/messages/live';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));
// These three stay real, so that waiting promises can go on while the clock stands still.
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });

const { newPhone, pass, service } = usePhones('ana', async () => {
  const { messageE2eeCoordinator } = await import('@/e2ee/coordinator');
  // The first use loads the rest of it, which has to be this phone's own.
  await messageE2eeCoordinator.decryptNotificationPreviewForActiveUser({});
  const { useMessageStore } = await import('../store');
  const { resetInMemoryAccountState } = await import('@/core/session/viewer');
  const { readKept } = await import('@/core/cache/readThrough');
  const { cacheKeyForRequest } = await import('@/core/cache/jsonCache');
  // Gives the entry as it is stored, still sealed. The name must be built just as keptTalks.ts
  // builds it, or nothing would be found.
  const keptOf = (name: string) => readKept(cacheKeyForRequest(`kept-talks/${name}`));
  return { store: useMessageStore.getState, restart: resetInMemoryAccountState, keptOf };
});

const ana = { id: 1, username: 'ana', avatarUrl: null };
const ben = { id: 2, username: 'ben', avatarUrl: null };

// Lost requests are logged as warnings or errors, and here they are part of the tests.
beforeEach(() => {
  for (const say of ['warn', 'error'] as const) jest.spyOn(console, say).mockImplementation(() => {});
});

it('shows what was read before, reactions too, to whoever opens the app without reception', async () => {
  const [hers, his] = [await newPhone(), await newPhone('ben')];
  await his.store().hydrateOutbox(ben);
  await hers.store().hydrateOutbox(ana);
  const { id } = await hers.store().startConversation({ userId: ben.id });
  hers.store().sendMessage(id, { body: 'At the bridge', sender: ana });
  await pass(1000);

  // The loads are started first, then time passes, and only then are they awaited: with a faked
  // clock, awaiting them at once could wait for a timer that never fires. The outbox may fail
  // without reception, which doesn't matter here.
  const open = async () => {
    his
      .store()
      .hydrateOutbox(ben)
      .catch(() => {});
    const loads = [his.store().loadConversations(), his.store().loadMessages(id)];
    await pass(20_000);
    return Promise.all(loads);
  };
  // Asked anew each time, since the store replaces its lists instead of changing them.
  const newest = () => his.store().messagesByConversation[id]?.at(-1);
  await open();
  await his.store().reactToMessage(newest()!, '👍');
  // Longer than the one second for which keptTalks.ts gathers changes, so the reaction has been
  // written before the storage is looked at.
  await pass(3000);
  // Neither the text nor even a field name may be readable in what lies on the device.
  expect(JSON.stringify([await his.keptOf(id), await his.keptOf('conversations')])).not.toMatch(/bridge|username/);

  // Memory is emptied and every request is lost, so whatever shows up now can only come from the
  // device.
  his.restart();
  his.lose('request', () => true);
  // Both loads report failure although the kept records are shown: the result tells about the
  // server, not about the screen.
  expect(await open()).toEqual([false, false]);
  expect(newest()).toMatchObject({ body: 'At the bridge', myReaction: '👍' });
  expect(his.store().conversations.find((one) => one.id === id)).toMatchObject({
    otherParticipant: { username: 'ana' },
    lastMessage: { body: 'At the bridge' },
  });

  his.reconnect();
  hers.store().sendMessage(id, { body: 'Or at the lake', sender: ana });
  await pass(1000);
  expect(await open()).toEqual([true, true]);
  // The server's page must not wipe out the earlier reaction, and the new message must follow the
  // old one.
  expect(his.store().messagesByConversation[id]!.slice(-2)).toMatchObject([
    { body: 'At the bridge', myReaction: '👍' },
    { body: 'Or at the lake' },
  ]);
});

it('shows all conversations without reception, also when a message has come before they were opened', async () => {
  const [hers, his] = [await newPhone(), await newPhone('ben')];
  await his.store().hydrateOutbox(ben);
  await his.store().loadConversations();
  await pass(2000);
  const known = his.store().conversations.length;
  // With just one conversation, the single one that arrives after the restart couldn't be told
  // from the whole list.
  expect(known).toBeGreaterThan(1);

  his.restart();
  listenFor(service().data, ben.id, (frame) => his.store().applyRealtimeEvent(frame));
  await hers.store().hydrateOutbox(ana);
  const { id } = await hers.store().startConversation({ userId: ben.id });
  hers.store().sendMessage(id, { body: 'At the bridge', sender: ana });
  await pass(2000);
  // Only the conversation of the live message is there, and no list has been loaded since the
  // restart. This short list must not be written over the kept one.
  expect(his.store().conversations).toHaveLength(1);
  his.lose('request', () => true);
  const opening = his.store().hydrateOutbox(ben);
  opening.catch(() => {});
  const loading = his.store().loadConversations();
  await pass(20_000);
  expect(await loading).toBe(false);
  // The count is `known` and not one more, because the conversation that came live is among the
  // kept ones and is merged with its older copy.
  expect(his.store().conversations).toHaveLength(known);
  expect(his.store().conversations[0]!.id).toBe(id);
});

it('knows without reception that there were no conversations', async () => {
  const phone = await newPhone('ben');
  const open = async () => {
    phone
      .store()
      .hydrateOutbox(ben)
      .catch(() => {});
    const load = phone.store().loadConversations();
    await pass(20_000);
    return [await load, phone.store().conversationsRecalled];
  };
  phone.lose('request', () => true);
  // Nothing was ever kept, so nothing is recalled; this differs from an empty list that was kept.
  expect(await open()).toEqual([false, false]);
  phone.reconnect();
  // Now the server has answered. The time that passes in `open` also covers the pause before the
  // empty list is written.
  expect(await open()).toEqual([true, false]);
  phone.restart();
  phone.lose('request', () => true);
  // The request fails again, but the kept empty list counts as recalled, so the app can say that
  // there are no conversations.
  expect(await open()).toEqual([false, true]);
});
