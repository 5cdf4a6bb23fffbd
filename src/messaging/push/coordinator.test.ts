/*
 * Plays pushes, presses and returns to the app through the native fakes and checks what the push
 * coordinator makes of them: which notifications show, what the server is told and which route
 * opens. `start` runs the coordinator for viewer 1, so whatever it should meet on its way up, such
 * as a mocked answer or an initial notification, has to be in place before. The results are read
 * from the fakes' shared records, after a `settle` that lets pending work finish.
 */
import { compareClocks } from '@/core/api/serverClock';
import * as connectivity from '@/core/connectivity';
import { sentRequests, server } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';
import { playedNotifications, shownNotifications } from '@/native/localNotifications/fake';
import * as permission from '@/native/notificationPermission';
import { pushService } from '@/native/pushService';
import { playedPushService } from '@/native/pushService/fake';
import { createPushRouteOpener } from '@/shell/pushRoutes';
import { json, noAnswerInTime, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useMessageStore } from '../store';
import { registerBackgroundPushHandlers } from './backgroundHandlers';
import { runPushCoordinator } from './coordinator';
import { displayMessageNotification } from './messageNotifications';

/**
 * It has no `sentAt`, so nothing marks it as older than the return to the app, and it shows unless
 * its conversation is open.
 */
const message = (fields: object = {}) => ({
  messageId: 'm1',
  data: { type: 'message', conversationId: 'a', deliveryId: 'd1', preview: 'Hi', route: '/messages/a', ...fields },
});
const sentTo = (end: string) =>
  sentRequests.filter(({ url }) => url.endsWith(end)).map(({ body }) => JSON.parse(String(body)) as object);

let openRoute: jest.Mock;
let stop = () => {};
async function start() {
  stop = runPushCoordinator({ openRoute, viewerUserId: 1 });
  await settle();
}

beforeEach(() => {
  startOver(1);
  playedPushService.token = 'a token';
  server.answer = () => json({ results: [] });
  openRoute = jest.fn();
  jest.spyOn(permission, 'awaitNotificationPermission').mockResolvedValue(true);
});
afterEach(() => {
  // Ends the subscriptions to the store, the fakes and the lifecycle; without it an earlier
  // coordinator would also react to the events of the next test.
  stop();
  jest.restoreAllMocks();
});

describe('a push while the app is in front', () => {
  // The coordinator takes the moment of `start` as the return to the app: 1000 is a time in 1970
  // and lies before it, while "soon" gives no number above 0, so it isn't compared at all.
  test.each([
    ['a message of another conversation shows', message(), ['messages-a', 'messages-summary']],
    ['that of the conversation on screen does not', message({ conversationId: 'open' }), []],
    ['one from before the app came to the front does not', message({ sentAt: '1000' }), []],
    ['one of unknown time does', message({ sentAt: 'soon' }), ['messages-a', 'messages-summary']],
  ])('%s', async (_, push, shown) => {
    await start();
    useMessageStore.setState({ activeConversationId: 'open' });
    playedPushService.pushInFront(push);
    await settle(50);
    expect([...shownNotifications.keys()]).toEqual(shown);
    // Shown or not, the push is acknowledged exactly once: after the display in one case, in place
    // of it in the other.
    expect(sentTo('/ack/')).toEqual([{ deliveryId: 'd1' }]);
  });

  test('on a phone whose clock is minutes ahead, only what was sent before somebody came back stays away', async () => {
    const MINUTE = 60_000;
    // The server runs five minutes behind the phone. Taken as it stands, the time of "after" would
    // be 1,000 - 300,000 = -299,000 ms from the return, and that message would stay away like the
    // other.
    const byServer = (sinceReturn: number) => Date.now() - 5 * MINUTE + sinceReturn;
    await start();
    compareClocks(new Date(byServer(0)).toUTCString(), Date.now(), Date.now());
    playedPushService.pushInFront(message({ conversationId: 'before', sentAt: String(byServer(-MINUTE)) }));
    playedPushService.pushInFront(message({ conversationId: 'after', sentAt: String(byServer(1000)) }));
    await settle(50);
    expect([...shownNotifications.keys()]).toEqual(['messages-after', 'messages-summary']);
  });

  test.each([
    ['coach_request', 'coaching'],
    ['run_post_like', 'runs'],
    ['follow', 'social'],
    [undefined, 'social'],
  ])('one of type %s shows on the channel %s', async (type, channelId) => {
    await start();
    playedPushService.pushInFront({ data: { type }, notification: { body: 'Something new' } });
    // With neither title nor body there is nothing to show, so the list below has one entry, under
    // the fallback title.
    playedPushService.pushInFront({ data: { type } });
    await settle(50);
    expect([...shownNotifications.values()]).toEqual([
      { title: 'Trenix', body: 'Something new', data: { type }, channelId },
    ]);
  });
});

test('a notification of the same conversation leads there each time it is pressed', async () => {
  const go = jest.fn();
  const screens = { currentPath: () => '/', activeConversationId: () => null, markRead: jest.fn(), go };
  // The real opener stands behind the mock and gets the keys `local:messages-a:d1` and
  // `local:messages-a:d2`, which differ only in the delivery.
  openRoute.mockImplementation(createPushRouteOpener(screens));
  await start();
  const now = jest.spyOn(Date, 'now');
  for (const [deliveryId, at] of [
    ['d1', 10_000],
    ['d2', 20_000],
  ] as const) {
    now.mockReturnValue(at);
    // The mocked clock is far behind the moment of `start`; a time that can't be read keeps the
    // push from being held against it.
    playedPushService.pushInFront(message({ deliveryId, sentAt: 'soon' }));
    await settle(50);
    playedNotifications.touchInFront('pressed', 'messages-a');
    await settle();
  }
  expect(go.mock.calls).toEqual([
    ['navigate', '/messages/a'],
    ['navigate', '/messages/a'],
  ]);
});

test('whoever opens a conversation, or comes back to it, needs its notification no more', async () => {
  await start();
  playedPushService.pushInFront(message());
  await settle(50);
  useMessageStore.setState({ activeConversationId: 'a' });
  await settle();
  expect(shownNotifications.size).toBe(0);

  // Called directly, since a push in front for the open conversation would only be acknowledged
  // and leave nothing to clear.
  await displayMessageNotification(message().data);
  document.dispatchEvent(new Event('visibilitychange'));
  await settle();
  expect(shownNotifications.size).toBe(0);
});

test('a message notification pressed while the app was closed opens its route, and nothing else does', async () => {
  registerBackgroundPushHandlers();
  shownNotifications.set('messages-a', { data: message().data, channelId: '' });
  await playedNotifications.touchInBackground('pressed', 'messages-a');
  // The parked route wins: `openParkedRoute` gives true, so this notification is taken but not
  // opened. The wait of 300 outlasts the 250 ms of `START_MS`, after which its route would have
  // turned up.
  playedNotifications.initial = { id: 'other', data: { route: '/leagues' } };
  await start();
  await settle(300);
  expect(openRoute.mock.calls).toEqual([['/messages/a', '']]);
  expect(storedItems.has('@messageNotifPendingRoute')).toBe(false);
  playedNotifications.initial = null;
});

test('a notification that brings the app back to the front opens its place', async () => {
  await start();
  playedNotifications.initial = { id: 'n', data: { route: '/leagues' } };
  document.dispatchEvent(new Event('visibilitychange'));
  await settle(300);
  // The key ends in a colon because the data has no `deliveryId`.
  expect(openRoute.mock.calls).toEqual([['/leagues', 'local:n:']]);
});

test('the notification that started the app opens its post', async () => {
  playedPushService.initial = { messageId: 'm7', data: { route: '/(tabs)/feed', post_id: '7', comment_id: '8' } };
  await start();
  await settle(300);
  // The post and its comment decide the place, not the `route` that the push brings along.
  expect(openRoute.mock.calls).toEqual([['/activity/7?commentId=8', 'fcm:m7']]);
});

test('the server learns where to send as soon as there is reception', async () => {
  // Collects the listeners so that the test can play the return of reception; the mock has to be
  // there before `start` subscribes.
  const comeOnline: ((isOnline: boolean) => void)[] = [];
  jest.spyOn(connectivity, 'subscribeConnectivity').mockImplementation((listener) => {
    comeOnline.push(listener);
    return () => {};
  });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  server.answer = noAnswerInTime;
  await start();
  server.answer = () => json({});
  for (const listener of comeOnline) listener(true);
  await settle();
  for (const listener of comeOnline) listener(true);
  await settle();
  // The first went unanswered, the second was sent when reception came. The further call of the
  // listeners adds none, and `toMatchObject` would notice, since it compares the length of arrays
  // too.
  expect(sentTo('/api/push/devices/')).toMatchObject([{ token: 'a token' }, { token: 'a token' }]);
});

test('a phone whose push service was silent asks it again when the app comes back, until it has a token', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const ask = jest.spyOn(pushService, 'getToken').mockRejectedValue(new Error('SERVICE_NOT_AVAILABLE'));
  const comeBack = async () => {
    document.dispatchEvent(new Event('visibilitychange'));
    await settle();
  };
  await start();
  await comeBack();
  expect(sentTo('/api/push/devices/')).toEqual([]);
  ask.mockResolvedValue('late');
  await comeBack();
  await comeBack();
  // Four occasions, three questions: `start` and the first return fail, the second return gets the
  // token, and the third no longer asks.
  expect(ask).toHaveBeenCalledTimes(3);
  expect(sentTo('/api/push/devices/')).toMatchObject([{ token: 'late' }]);
});

test('without the permission nothing is registered', async () => {
  jest.spyOn(permission, 'awaitNotificationPermission').mockResolvedValue(false);
  await start();
  expect(sentTo('/api/push/devices/')).toEqual([]);
});
