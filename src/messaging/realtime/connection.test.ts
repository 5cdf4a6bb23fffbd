/*
 * Runs the realtime connection on fake timers, with a fake socket, a fake server and an app state
 * that the tests switch themselves. Each test starts with a connection for viewer 1 whose ticket
 * is still on its way, so `settle` has to run before there is a socket. A socket opens, hears or
 * closes only when the test says so. Tests that need other conditions from the start stop this
 * connection and begin their own.
 */
import * as connectivity from '@/core/connectivity';
import { json, noAnswer } from '@/testing/answers';
import { FakeSocket } from '@/testing/fakeSocket';
import { startOver } from '@/testing/startOver';
import { sentRequests, server } from '@/native/http/fake';
import { lifecycle } from '@/native/lifecycle';

import { useDeviceLinkStore } from '../deviceLinks/store';
import { useMessageStore } from '../store';
import { keepRealtimeConnection, sendMessageTyping } from './connection';

const newest = () => FakeSocket.all.at(-1)!;
/** Until everything is done that needs no time. */
const settle = () => jest.advanceTimersByTimeAsync(0);

let appState: 'active' | 'background';
/**
 * Set when the connection subscribes, so it speaks to the connection begun last.
 */
let tellState: (state: 'active' | 'background') => void;
let ticket: object;
let stop: () => void;

beforeEach(() => {
  jest.useFakeTimers();
  // Takes the random part out of the waits, so they can be checked to the millisecond.
  jest.spyOn(Math, 'random').mockReturnValue(0);
  for (const say of ['warn', 'error'] as const) jest.spyOn(console, say).mockImplementation(() => {});
  Object.assign(globalThis, { WebSocket: FakeSocket });
  FakeSocket.all = [];
  startOver(1);
  appState = 'active';
  jest.spyOn(lifecycle, 'current').mockImplementation(() => appState);
  jest.spyOn(lifecycle, 'subscribe').mockImplementation((listener) => {
    tellState = (state) => {
      // Changed before the listener runs, because the connection asks `lifecycle.current()` while
      // it handles the news.
      appState = state;
      listener(state);
    };
    return () => {};
  });
  // Has characters that mean something else in a query, so the address is right only if the ticket
  // is encoded.
  ticket = { ticket: 'a+b/c' };
  server.answer = ({ url }) => (url.endsWith('/socket-ticket/') ? json(ticket) : json({ results: [], count: 0 }));
  stop = keepRealtimeConnection(1);
});
afterEach(() => {
  stop();
  jest.useRealTimers();
});

const ticketsAsked = () => sentRequests.filter(({ url }) => url.endsWith('/socket-ticket/')).length;

it('opens one socket with a fresh ticket, and hands its frames to whom they concern', async () => {
  await settle();
  expect(newest().url).toMatch(/^ws.*\/ws\/messages\/\?ticket=a%2Bb%2Fc$/);
  // The socket exists but hasn't opened, so nothing can be said through it.
  expect(sendMessageTyping('c', true)).toBe(false);
  newest().open();
  expect(useMessageStore.getState().realtimeConnected).toBe(true);
  expect(sendMessageTyping(' c ', true)).toBe(true);
  expect(sendMessageTyping('  ', true)).toBe(false);
  // The ping comes from the pulse as soon as the socket opens. The blank conversation has sent
  // nothing.
  expect(newest().sent).toEqual([
    expect.objectContaining({ type: 'ping' }),
    { type: 'typing.start', conversationId: 'c' },
  ]);

  const takenByStore = jest.spyOn(useMessageStore.getState(), 'applyRealtimeEvent');
  const refreshed = jest.spyOn(useDeviceLinkStore.getState(), 'refresh');
  newest().onmessage!({ data: 'no JSON' });
  // The first two concern the connection alone, and the third is taken by the device links, so
  // none may reach the message store.
  for (const type of ['pong', 'realtime.ready', 'message.device_link_requested']) newest().hear({ type });
  expect(takenByStore).not.toHaveBeenCalled();
  expect(refreshed).toHaveBeenCalledTimes(1);
  newest().hear({ type: 'typing.started', conversationId: 'c', actorUserId: 2, actorUsername: 'ben' });
  expect(useMessageStore.getState().typingByConversation).toEqual({ c: { userId: 2, username: 'ben' } });
  newest().close();
  expect(useMessageStore.getState()).toMatchObject({ realtimeConnected: false, typingByConversation: {} });
});

it('waits longer after each failure, and not at all when somebody comes back to the app', async () => {
  stop();
  server.answer = noAnswer;
  stop = keepRealtimeConnection(1);
  await settle();
  // The waits double from one second. The sixth would be 32 seconds and is cut to 30, where it
  // stays.
  for (const seconds of [1, 2, 4, 8, 16, 30, 30]) {
    const asked = ticketsAsked();
    // One millisecond short of the wait nothing may have been asked; the next one brings the
    // request.
    await jest.advanceTimersByTimeAsync(seconds * 1000 - 1);
    expect(ticketsAsked()).toBe(asked);
    await jest.advanceTimersByTimeAsync(1);
    expect(ticketsAsked()).toBe(asked + 1);
  }
  tellState('background');
  // Going to the background has cleared the timer, so not even a wait of 30 seconds may end in a
  // request.
  const asked = ticketsAsked();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(ticketsAsked()).toBe(asked);
  tellState('active');
  await settle();
  expect(ticketsAsked()).toBe(asked + 1);
});

it('brings a list that was shown before up to date with every return', async () => {
  await settle();
  newest().open();
  const lists = () => sentRequests.filter(({ url }) => url.endsWith('/messages/conversations/')).length;
  // Before any list was loaded, an opening asks for the unread count only.
  expect(lists()).toBe(0);
  await useMessageStore.getState().loadConversations();
  tellState('background');
  tellState('active');
  await settle();
  // One from the load above and one from the return. The new socket hasn't opened, so it adds
  // none.
  expect(lists()).toBe(2);
});

it('opens nothing for a ticket that comes after the app has gone', async () => {
  stop();
  FakeSocket.all = [];
  stop = keepRealtimeConnection(1);
  // Comes while the ticket is being fetched, which makes that attempt outdated.
  tellState('background');
  await settle();
  expect(FakeSocket.all).toEqual([]);
});

it('begins anew when a connection does not open', async () => {
  await settle();
  // The socket is given up after 20 seconds and the first wait takes one more, so the second one
  // is there at 21.
  await jest.advanceTimersByTimeAsync(22_000);
  expect(FakeSocket.all).toHaveLength(2);
  newest().open();
  // Well past the second socket's own 20 seconds: once it is open, that limit must not close it.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(FakeSocket.all).toHaveLength(2);
});

it('gives up a connection that has died silently, but not a server that never answers pings', async () => {
  await settle();
  newest().open();
  // Ten pings without an answer. As no pong has ever come, they prove nothing.
  await jest.advanceTimersByTimeAsync(250_000);
  expect(FakeSocket.all).toHaveLength(1);
  newest().hear({ type: 'pong' });
  // From the pong on, the pings at 25 and 50 seconds go unanswered, which is still allowed.
  await jest.advanceTimersByTimeAsync(50_000);
  expect(FakeSocket.all).toHaveLength(1);
  // The check at 75 seconds finds two unanswered pings and gives up the socket; one second later
  // the next is made.
  await jest.advanceTimersByTimeAsync(26_000);
  expect(FakeSocket.all).toHaveLength(2);
});

it('keeps a socket from before the reception was gone only if somebody still answers there', async () => {
  let tellOnline: (isOnline: boolean) => void = () => {};
  jest.spyOn(connectivity, 'subscribeConnectivity').mockImplementation((listener) => {
    tellOnline = listener;
    return () => {};
  });
  stop();
  FakeSocket.all = [];
  stop = keepRealtimeConnection(1);
  await settle();
  newest().open();
  tellOnline(true);
  // Answers the ping that the return of reception has sent, and so calls off the ten seconds of
  // patience.
  newest().hear({ type: 'pong' });
  await jest.advanceTimersByTimeAsync(20_000);
  expect(FakeSocket.all).toHaveLength(1);
  tellOnline(true);
  // This time nobody answers: ten seconds of patience and one of waiting make eleven.
  await jest.advanceTimersByTimeAsync(12_000);
  expect(FakeSocket.all).toHaveLength(2);
  newest().open();
  expect(useMessageStore.getState().realtimeConnected).toBe(true);
});
