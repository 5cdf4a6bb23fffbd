/** @jest-environment node */
import type { HttpRequest } from '@/native/http/types';
import { usePhones } from '@/testing/usePhones';

import { listenFor } from '../../../service/areas/messages/live';
import { conversations } from '../../../service/areas/messages/records';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));
// The app counts as being in front throughout, so whether a conversation is looked at depends on
// `activeConversationId`.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active' } }));
// The retry delays run on fake time and pass only when a test lets them. The three that stay real
// let pending asynchronous work go on meanwhile.
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });

/**
 * Gives `getState` itself and not its result: each `store()` reads the state of that moment, while
 * a kept result would go stale.
 */
const { handle, newPhone, pass, service } = usePhones('ana', async () => {
  const { messageE2eeCoordinator } = await import('@/e2ee/coordinator');
  // The first use loads the rest of it, which has to be this phone's own.
  await messageE2eeCoordinator.decryptNotificationPreviewForActiveUser({});
  const { useMessageStore } = await import('../store');
  return { store: useMessageStore.getState };
});
type Phone = Awaited<ReturnType<typeof newPhone>>;

const ana = { id: 1, username: 'ana', avatarUrl: null };
const ben = { id: 2, username: 'ben', avatarUrl: null };

/**
 * Matches the messages of one conversation, but not the list of conversations, whose address ends
 * with `/conversations/`.
 */
const isList = ({ method, url }: HttpRequest) => method === 'GET' && url.endsWith('/messages/');
const isDirectory = ({ url }: HttpRequest) => url.endsWith('/e2ee/recipients/');

// Several tests make requests fail on purpose, and what is logged about that would only clutter
// the output.
beforeEach(() => {
  for (const say of ['warn', 'error'] as const) jest.spyOn(console, say).mockImplementation(() => {});
});

/** Ben looks at his conversation with Ana, who writes to him; his socket isn't open yet. */
async function startTalk() {
  const [hers, his] = [await newPhone(), await newPhone('ben')];
  await hers.store().hydrateOutbox(ana);
  const { id } = await hers.store().startConversation({ userId: ben.id });
  await his.store().hydrateOutbox(ben);
  his.store().setActiveConversation(id);
  await his.store().readNewest(id);
  // Counted after the first reading, so that `news` and `seen` leave out whatever was there
  // before. `seen` applies this count to Ana's list as well, so both have to start with equally
  // many.
  const known = his.store().messagesByConversation[id]!.length;

  // Ben's mark as the service keeps it. Without one it is "", which sorts before any time, so
  // nothing counts as seen.
  const lastRead = () => service().data.table(conversations).get(id)!.readUntil[ben.id] ?? '';
  return {
    his,
    async write(body: string): Promise<void> {
      hers.store().sendMessage(id, { body, sender: ana });
      await pass(1000);
    },
    news: () =>
      his
        .store()
        .messagesByConversation[id]!.slice(known)
        .map(({ body }) => body),
    /** Of what Ana has written, what she takes for seen. */
    async seen(): Promise<string[]> {
      await hers.store().loadMessages(id, { anew: true });
      const written = hers.store().messagesByConversation[id]!.slice(known);
      return written.filter(({ createdAt }) => createdAt <= lastRead()).map(({ body }) => body);
    },
  };
}

/**
 * Frames go from the service straight into the store. Opening doesn't catch up on what came
 * earlier: a test that needs this calls `catchUpRealtime` itself.
 */
function openSocket({ store }: Phone): void {
  store().setRealtimeConnected(true);
  listenFor(service().data, ben.id, (frame) => store().applyRealtimeEvent(frame));
}

it('shows what came before the socket was open, and no sender reads "Seen" earlier', async () => {
  const { his, news, seen, write } = await startTalk();
  await write('one');
  expect(await seen()).toEqual([]);

  // The catching up fails at first, and the socket already brings the next one.
  his.lose('request', isList);
  openSocket(his);
  void his.store().catchUpRealtime();
  await write('two');
  expect(news()).toEqual(['two']);
  // "two" is on the screen, but "one" is missing before it. Marking the conversation now would
  // tell Ana that both were seen.
  expect(await seen()).toEqual([]);
  expect(Object.values(his.store().messagesFailed)).toEqual(['lost']);

  his.reconnect();
  // The first retry comes 1.5 seconds after the failure, so three seconds are enough for it.
  await pass(3000);
  expect(news()).toEqual(['one', 'two']);
  expect(await seen()).toEqual(['one', 'two']);
  expect(Object.values(his.store().messagesFailed)).toEqual([undefined]);
  await write('three');
  expect(await seen()).toEqual(['one', 'two', 'three']);
});

it.each(['socket', 'load'])('takes no message of the %s for unreadable because a request failed', async (way) => {
  const { his, news, seen, write } = await startTalk();
  his.lose('request', isDirectory);
  if (way === 'socket') openSocket(his);
  if (way === 'socket') await his.store().catchUpRealtime();
  await write('one');
  if (way === 'load') void his.store().catchUpRealtime();
  await pass(1000);
  // No row at all, not even the one for messages that can't be opened: a lost request says nothing
  // about the message itself.
  expect(news()).toEqual([]);
  expect(await seen()).toEqual([]);
  his.reconnect();
  // Tries that fail at 0 and 1.5 seconds are followed by one at 4.5. Two seconds have passed
  // before this line, so four more reach it.
  await pass(4000);
  expect(news()).toEqual(['one']);
  expect(await seen()).toEqual(['one']);
});

it('tells once more what was seen when that got lost on its way', async () => {
  const { his, seen, write } = await startTalk();
  openSocket(his);
  await his.store().catchUpRealtime();
  his.lose('request', ({ url }) => url.endsWith('/read/'));
  await write('one');
  // The message is loaded and shown, but the mark was lost. `tellSeen` then plans a new attempt,
  // which loads again before it marks.
  expect(await seen()).toEqual([]);
  his.reconnect();
  await pass(3000);
  expect(await seen()).toEqual(['one']);
});

it('leaves unread what only another device of the viewer can open, until they answer', async () => {
  const { his, news, seen, write } = await startTalk();
  his.intercept(async ({ body, ...request }) => {
    if (request.method !== 'GET') return undefined;
    const answer = await handle(request);
    // Without its envelopes the phone has nothing to decrypt the message with. Only answers to GET
    // are changed, so that Ben can still send.
    return { ...answer, body: answer.body.replace(/"deviceEnvelopes":\[.*?\]/g, '"deviceEnvelopes":[]') };
  });
  await write('one');
  await his.store().catchUpRealtime();
  expect(news()).toEqual(['🔒 Message unavailable on this device']);
  expect(await seen()).toEqual([]);

  // His own message is now the newest one sent, which `isReadable` accepts whoever could open
  // those before it. The mark is a single time, so it covers "one" too.
  his.store().sendMessage(his.store().activeConversationId!, { body: 'Say that again?', sender: ben });
  await pass(1000);
  await his.store().readNewest(his.store().activeConversationId!);
  expect(await seen()).toEqual(['one', 'Say that again?']);
});

it('shows nothing as unread again because an earlier answer comes late', async () => {
  const { his, write } = await startTalk();
  const talk = his.store().activeConversationId!;
  await write('one');
  let deliver = () => {};
  his.intercept(async (request) => {
    if (!request.url.endsWith('/messages/conversations/')) return undefined;
    const answer = await handle(request);
    // The answer is made first and then held back, so it still has the count from before the
    // reading when `deliver` lets it go.
    await new Promise<void>((resolve) => (deliver = resolve));
    return answer;
  });
  const unread = () => his.store().conversations.find(({ id }) => id === talk)?.unreadCount;
  const loading = his.store().loadConversations({ anew: true });
  // Lets the request get as far as being held. Before that, `deliver` does nothing.
  await pass(100);
  await his.store().readNewest(talk);
  deliver();
  await loading;
  expect(unread()).toBe(0);

  // The counterpart: Ben has left the conversation, so "two" really is unread, and ignoring late
  // counts must not hide it.
  his.store().setActiveConversation(null);
  await write('two');
  const next = his.store().loadConversations({ anew: true });
  await pass(100);
  deliver();
  await next;
  expect(unread()).toBe(1);
});

it('keeps what came by itself while the list of conversations was on its way', async () => {
  const { his, write } = await startTalk();
  const talk = his.store().activeConversationId!;
  his.store().setActiveConversation(null);
  await write('one');
  openSocket(his);
  let deliver = () => {};
  his.intercept(async (request) => {
    if (!request.url.endsWith('/messages/conversations/')) return undefined;
    const answer = await handle(request);
    await new Promise<void>((resolve) => (deliver = resolve));
    return answer;
  });
  const loading = his.store().loadConversations({ anew: true });
  await pass(100);
  // The held answer knows neither "two" nor the conversation with emil. Taken as it is, it would
  // drop the new conversation and set the count back from 2 to 1.
  await write('two');
  const begun = await his.store().startConversation({ username: 'emil' });
  deliver();
  await loading;
  const { conversations } = his.store();
  expect(conversations[0]!.id).toBe(begun.id);
  expect(conversations.find(({ id }) => id === talk)).toMatchObject({ lastMessage: { body: 'two' }, unreadCount: 2 });
});
