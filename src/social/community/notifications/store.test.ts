/*
 * Runs the notification store against a small fake server, with the real queue and cache between
 * them. The tests change `all` as the server's truth, call the store's actions and compare ids,
 * unread ids and the count. They cover paging, marks that are shown before they are answered, and
 * starts without a connection. `settle` stands between steps so that background work, such as
 * reloading the count, is done before the next look.
 */
import { clearJsonCache } from '@/core/cache/jsonCache';
import { waitingActions } from '@/core/queue/state';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain } from '@/core/queue/store';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { answerLater, json, noAnswer, noAnswerInTime, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useNotificationStore } from './store';

const store = useNotificationStore.getState;
const ids = () => store().items.map(({ id }) => Number(id));
const unread = () =>
  store()
    .items.filter(({ isRead }) => !isRead)
    .map(({ id }) => Number(id));

/** What the server has: the newest one first, the highest id. */
let all: { id: number; is_read: boolean }[];
/**
 * Puts it in front, which keeps `all` newest first. The store learns of it only with its next
 * load.
 */
const tell = (id: number) => all.unshift({ id, is_read: false });

/**
 * Pages go by id, not by offset, so new ones on top do not shift the later pages. With 50 items
 * and a size of 20 the pages are 50 to 31, 30 to 11 and 10 to 1; the last has no `next`, as 10 is
 * not more than 20.
 */
function answerAs(url: string) {
  const { pathname, searchParams } = new URL(url);
  if (pathname.endsWith('/unread-count/')) return json({ count: all.filter(({ is_read: isRead }) => !isRead).length });
  const below = Number(searchParams.get('below') ?? Infinity);
  const size = Number(searchParams.get('page_size'));
  const rest = all.filter(({ id }) => id < below);
  const results = rest.slice(0, size);
  const next = rest.length > size ? `${pathname}?page_size=${size}&below=${results.at(-1)!.id}` : null;
  return json({ results, next: next && new URL(next, url).href });
}

let viewerId = 0;
let stop: () => void;
beforeEach(async () => {
  // A new viewer for each test, so that nothing kept for one account reaches the next test.
  startOver(++viewerId);
  await clearJsonCache();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  // Ids 50 down to 1, of which the first three, 50, 49 and 48, are unread.
  all = Array.from({ length: 50 }, (_, index) => ({ id: 50 - index, is_read: index >= 3 }));
  server.answer = ({ url }) => answerAs(url);
  stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
});
afterEach(() => stop());

// Two pages give 50 to 11. The preview brings 51 to 47, which overlaps what is there, so the list
// becomes 51 to 11 and the next page still starts below 11.
test('coming back keeps the place, also after the preview of the newest ones', async () => {
  await store().loadNotifications();
  await store().loadMore();
  expect(ids()).toHaveLength(40);

  tell(51);
  await store().loadPreview();
  expect(ids()).toEqual(Array.from({ length: 41 }, (_, index) => 51 - index));
  await store().loadMore();
  expect(ids()).toHaveLength(51);
  expect(store().nextPage).toBeNull();
});

// The new first page is 75 to 56 and does not reach the old top, 50. Joining them would hide that
// 51 to 55 are missing, so the old items go.
test('a list that has moved on further than a page begins anew', async () => {
  await store().loadNotifications();
  for (let id = 51; id <= 75; id += 1) tell(id);
  await store().loadNotifications();
  expect(ids()).toEqual(Array.from({ length: 20 }, (_, index) => 75 - index));
});

/** From now on marks wait until the test answers them. */
function markLater() {
  const waiting = answerLater();
  // Read after `answerLater`, which has put its own waiting answer in place by then. Loads must
  // still be answered at once, so only POST goes to it.
  const wait = server.answer;
  server.answer = (request) => (request.method === 'POST' ? wait(request) : answerAs(request.url));
  return waiting;
}

test('a refused mark is undone alone: what came meanwhile stays, and so does another mark', async () => {
  await store().loadNotifications();
  await settle();
  const waiting = markLater();
  void store().markRead('50');
  void store().markRead('49');
  await settle();
  expect([unread(), store().unreadCount]).toEqual([[48], 1]);

  tell(51);
  const load = store().loadNotifications();
  waiting[0]!.answer({ detail: 'Not yours.' }, 403);
  await settle();
  // The server's data changes before its answer goes out, because a finished mark makes the store
  // ask for the count again: 51, 50 and 48 make 3.
  all.find(({ id }) => id === 49)!.is_read = true;
  waiting[1]!.answer({ id: 49, is_read: true });
  await load;
  await settle();
  expect([unread(), store().unreadCount]).toEqual([[51, 50, 48], 3]);
});

test('all are read at once, and unread again when the server refuses', async () => {
  await store().loadNotifications();
  await settle();
  const waiting = markLater();
  void store().markAllRead();
  await settle();
  expect([unread(), store().unreadCount]).toEqual([[], 0]);
  waiting[0]!.answer({ detail: 'Not now.' }, 403);
  await settle();
  expect([unread(), store().unreadCount]).toEqual([[50, 49, 48], 3]);
});

// The server still calls 50, 49 and 48 unread when the list is loaded again. The mark comes back
// from the outbox and is laid over that answer, which leaves only 51.
test('what was read stays read after a reload, while a slow server still works on it', async () => {
  await store().loadNotifications();
  await settle();
  markLater();
  void store().markAllRead();
  await settle();
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
  await reloadOutboxForViewer();
  tell(51);
  await store().loadNotifications();
  await settle();
  expect([unread(), store().unreadCount]).toEqual([[51], 1]);
});

test('what is marked without reception leaves alone what has come by the time that it is sent', async () => {
  await store().loadNotifications();
  await settle();
  // Only the clock is to be moved; with these faked as well, the awaited work would stand still.
  const doNotFake = ['setTimeout', 'setImmediate', 'nextTick', 'queueMicrotask'] as const;
  // The mark gets a time one hour back. Sent by the real clock it is 3,600,000 ms old, over the
  // limit of 60,000, so each id is sent by itself and 51 stays unread.
  jest.useFakeTimers({ now: Date.now() - 3_600_000, doNotFake: [...doNotFake] });
  server.answer = noAnswer;
  await store().markAllRead();
  await settle();
  jest.useRealTimers();
  tell(51);
  // Forgets the first, unanswered attempt, so that only the second is compared.
  sentRequests.length = 0;
  server.answer = ({ url }) => answerAs(url);
  await Promise.all(waitingActions().map(({ id }) => tryActionAgain(id)));
  await settle();
  const marks = sentRequests.filter(({ method }) => method === 'POST').map(({ url }) => new URL(url).pathname);
  expect(marks).toEqual([50, 49, 48].map((id) => `/api/notifications/${id}/read/`));
});

test('the count of the last time shows after a start without a connection', async () => {
  const countWithoutConnection = async () => {
    await settle();
    resetInMemoryAccountState();
    server.answer = noAnswer;
    await store().loadUnreadCount();
    return store().unreadCount;
  };
  await store().loadUnreadCount();
  expect(await countWithoutConnection()).toBe(3);
  server.answer = () => json({});
  // No items are loaded here, so there are no ids to mark, and the count, taken from the empty
  // list, becomes 0.
  await store().markAllRead();
  expect(await countWithoutConnection()).toBe(0);
});

test('only an answer says that there is nothing', async () => {
  server.answer = noAnswerInTime;
  await store().loadNotifications();
  expect(store()).toMatchObject({ items: [], isKnown: false, loading: false });

  server.answer = () => json([]);
  await store().loadNotifications();
  expect(store()).toMatchObject({ items: [], isKnown: true, nextPage: null });
  // `nextPage` is null, so this sends nothing: the two requests counted below are the two loads.
  await store().loadMore();
  expect(sentRequests.filter(({ url }) => !url.includes('unread-count'))).toHaveLength(2);
});

// Only a page of 20 was kept, while the preview looks for one of 5 and falls back on the other.
// Later the fresh page, 60 to 41, overlaps the kept one, 50 to 31, yet 20 items remain instead of
// 30: kept items are dropped, not merged.
test('without a connection the kept page shows, and makes way for the fresh one', async () => {
  await store().loadNotifications();
  await settle();
  const kept = [...all];
  resetInMemoryAccountState();
  server.answer = noAnswer;
  // The profile's few are among them.
  await store().loadPreview();
  expect(unread()).toEqual([50, 49, 48]);
  resetInMemoryAccountState();
  await store().loadNotifications();
  expect(unread()).toEqual([50, 49, 48]);

  all = kept.map((one) => ({ ...one, is_read: true }));
  for (let id = 51; id <= 60; id += 1) tell(id);
  server.answer = ({ url }) => answerAs(url);
  await store().loadNotifications();
  expect(ids()).toHaveLength(20);
  expect(unread()).toEqual([60, 59, 58, 57, 56, 55, 54, 53, 52, 51]);
});
