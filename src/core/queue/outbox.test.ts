/** @jest-environment node */
import { ApiRequestError, SessionFailure } from '../api/apiRequest';
import type { ViewerScope } from '../session/viewer';
import { createOutbox } from './outbox';
import type { OutboxEntry, OutboxHandler } from './records';
import { createDevice } from './simulation/device';
import { createRandom, createTime } from './simulation/time';
import type { OutboxState } from './state';

/**
 * An answer with a status and no body. The cases with an HTML page build their own error, because
 * the body decides there how the queue judges the same kind of status.
 */
const refusal = (status: number) => new ApiRequestError(`http ${status}`, { status, data: null });
/**
 * Without a response the error means that nobody answered, so the request may or may not have
 * arrived.
 */
const silence = () => new ApiRequestError('Network Error');

/** A device with one signed-in account, on which tabs can be opened. `answer` decides what the server does. */
function createWorld() {
  const time = createTime(() => {});
  const device = createDevice(time, createRandom(1));
  const sent: unknown[] = [];
  const told: string[] = [];
  // The closures below read `answer`, `find` and `viewer` from this object at each call, so a test
  // can replace them while a tab is open. They don't use `this`, so `open` can be destructured; a
  // destructured `viewer` would be a mere copy.
  const world = {
    time,
    device,
    sent,
    told,
    viewer: 'user:1' as ViewerScope,
    // By default the server echoes the payload, so "tab: a" in `told` means that payload "a" was
    // answered.
    answer: async (payload: unknown): Promise<unknown> => payload,
    find: async (_: unknown): Promise<unknown> => undefined,
    open(name = 'tab', kinds = ['post', 'like']) {
      // The empty object serves as the identity of the tab: the device is given the same one to
      // connect, forget, rest and wake it.
      const tab = {};
      let state: OutboxState = { entries: [], viewer: world.viewer, flushing: false, isKept: true };
      const handler: OutboxHandler = {
        async send(payload) {
          sent.push(payload);
          return world.answer(payload);
        },
        find: (payload) => world.find(payload),
        reconcile: (_, result) => told.push(`${name}: ${result}`),
        onGiveUp: (payload) => told.push(`${name}: no ${JSON.stringify(payload)}`),
      };
      const handlers: Record<string, OutboxHandler> = {
        post: handler,
        upload: { ...handler, carriesFiles: true },
        portrait: { ...handler, carriesFiles: true, dedupeKey: () => 'like' },
        like: { ...handler, strategy: 'toggle', dedupeKey: () => 'like' },
        set: { ...handler, subject: () => 'training' },
        weight: { ...handler, subject: () => 'training' },
      };
      const outbox = createOutbox({
        clock: time.clock,
        storage: device.storageFor(() => true),
        aside: { readAll: async () => ({ ...device.aside }), write: device.putAside },
        tabs: device.tabsFor(tab),
        newId: device.newId,
        activeViewer: () => world.viewer,
        // Captures the viewer of this moment; the returned function says whether that one is still
        // active when it is called.
        rememberViewer() {
          const { viewer } = world;
          return () => viewer === world.viewer;
        },
        isOnline: () => device.isOnline,
        // A kind left out of `kinds` has no handler in this tab, though entries of it may lie in
        // the storage that tabs share.
        handlerOf: (kind) => (kinds.includes(kind) ? handlers[kind] : undefined),
        show: (next) => void (state = next),
        onLateRead: () => told.push(`${name}: late`),
        onAsked() {},
        onTaken() {},
        onDone() {},
      });
      outbox.start();
      return {
        ...outbox,
        state: () => state,
        waiting: () => state.entries.map(({ payload }) => payload),
        // Only the device forgets the tab. A test that wants the page to put its unsaved work
        // aside calls `followClosing` before this.
        close: () => device.forget(tab),
        sleep: () => device.rest(tab),
        wake: () => device.waitForLead(tab),
      };
    },
  };
  return world;
}

// The queue warns about failures that it survives, and many tests here cause such failures on
// purpose.
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

it('keeps what is written offline and sends it in order, once', async () => {
  const { device, time, sent, open } = createWorld();
  device.isOnline = false;
  const outbox = open();
  // None of these calls is awaited, so all three actions are made at the same simulated time and
  // must still keep their order.
  for (const text of ['a', 'b', 'c']) void outbox.enqueue('post', text);
  await time.pass(100);
  expect([outbox.waiting(), sent]).toEqual([['a', 'b', 'c'], []]);
  device.isOnline = true;
  // Two calls in a row start two flushes of the same list, and the second must not send again what
  // the first has under way.
  void outbox.resume();
  void outbox.resume();
  await time.pass(100);
  expect([outbox.waiting(), sent]).toEqual([[], ['a', 'b', 'c']]);
});

// `sends` counts the tries within 340 seconds, and `isGivenUp` says whether the action has left
// the queue by then. A page of HTML with a 403 is tried again, while a bare 404 ends the action at
// once. An ended session stops sending too, but keeps the action.
it.each<[string, () => unknown, { sends: number; isGivenUp: boolean }]>([
  ['a refusal', () => refusal(404), { sends: 1, isGivenUp: true }],
  ['a server in trouble', () => refusal(500), { sends: 8, isGivenUp: true }],
  [
    'the page of a network that blocks',
    () => new ApiRequestError('http 403', { status: 403, data: '<html>' }),
    { sends: 8, isGivenUp: true },
  ],
  [
    'the page of a gateway that takes nothing so large',
    () => new ApiRequestError('http 413', { status: 413, data: '<html>' }),
    { sends: 1, isGivenUp: true },
  ],
  ['a server that restarts', () => refusal(503), { sends: 16, isGivenUp: false }],
  ['a fault in the own code', () => new TypeError('undefined'), { sends: 8, isGivenUp: true }],
  ['silence', silence, { sends: 16, isGivenUp: false }],
  [
    'a sign-in whose renewal got no answer',
    () => Object.assign(new ApiRequestError('Network Error'), { endedBySession: true }),
    { sends: 16, isGivenUp: false },
  ],
  ['a session that has ended', () => new SessionFailure('over'), { sends: 1, isGivenUp: false }],
])('after %s an action is tried again as often as it makes sense', async (_, error, { sends, isGivenUp }) => {
  const world = createWorld();
  world.answer = async () => Promise.reject(error());
  const outbox = world.open();
  void outbox.enqueue('post', 'a');
  // With waits of 1, 2, 4, 8 and 16 seconds and then 30 each time, sends fall at 0, 1, 3, 7, 15,
  // 31, 61 and 91 seconds, which are the eight of a lasting fault. Going on every 30 seconds up to
  // 331 makes sixteen.
  await world.time.pass(340_000);
  expect(world.sent).toHaveLength(sends);
  expect(world.told).toEqual(isGivenUp ? ['tab: no "a"'] : []);
  expect(outbox.waiting()).toEqual(isGivenUp ? [] : ['a']);

  world.answer = async () => 'fine';
  void outbox.resume();
  // After the send at 331 seconds the next is due at 361, so this reaches it even if `resume`
  // doesn't hurry it. An action that was given up must cause no further call.
  await world.time.pass(30_000);
  expect(world.told).toEqual([isGivenUp ? 'tab: no "a"' : 'tab: fine']);
});

it.each([
  ['sends at once what nobody has answered', silence, ['tab: fine']],
  ['leaves a server in trouble its time', () => refusal(500), []],
])('when the connection is back it %s', async (_, error, told) => {
  const world = createWorld();
  world.answer = async () => Promise.reject(error());
  const outbox = world.open();
  void outbox.enqueue('post', 'a');
  // The sixth try was at 31 seconds and the seventh is due at 61. An answer within the one second
  // after `resume` can therefore only come from a try that was brought forward.
  await world.time.pass(33_000);
  world.answer = async () => 'fine';
  void outbox.resume();
  await world.time.pass(1_000);
  expect(world.told).toEqual(told);
});

it('lets a request that hangs hold up the others for a limited time', async () => {
  const world = createWorld();
  // The promise for "film" never settles, so only a time limit in the queue can let "text" go. The
  // film isn't lost by that and stays in the list.
  world.answer = (payload) => (payload === 'film' ? new Promise(() => {}) : Promise.resolve(payload));
  const outbox = world.open();
  void outbox.enqueue('post', 'film');
  void outbox.enqueue('post', 'text');
  await world.time.pass(125_000);
  expect(world.told).toEqual(['tab: text']);
  expect(outbox.waiting()).toEqual(['film']);
});

it('lets a file wait for what is about the same thing, and no longer', async () => {
  const world = createWorld();
  // An answer takes 50 ms, so at 40 ms the first action is still under way. At 140 ms both are
  // answered, which leaves no room for a longer wait between them.
  world.answer = async (payload) => world.time.wait(50).then(() => payload);
  const outbox = world.open('tab', ['like', 'portrait']);
  void outbox.enqueue('like', 'first');
  void outbox.enqueue('portrait', 'second');
  await world.time.pass(40);
  expect(world.sent).toEqual(['first']);
  await world.time.pass(100);
  expect(world.told).toEqual(['tab: first', 'tab: second']);
});

it('lets nothing overtake an older action with its subject, and anything else', async () => {
  const world = createWorld();
  let tries = 0;
  world.answer = async (payload) => {
    // `tries` counts only sends of "set 1": the first two fail and the third succeeds. With waits
    // of 1 and 2 seconds they happen at about 0, 1 and 3 seconds, and "hello" goes out in the
    // first gap while "all sets" has to wait.
    if (payload === 'set 1' && ++tries < 3) throw refusal(500);
    return payload;
  };
  const outbox = world.open('tab', ['post', 'set', 'weight']);
  void outbox.enqueue('set', 'set 1');
  void outbox.enqueue('weight', 'all sets');
  void outbox.enqueue('post', 'hello');
  await world.time.pass(10_000);
  expect(world.sent).toEqual(['set 1', 'hello', 'set 1', 'set 1', 'all sets']);
});

it('looks first whether a create has arrived whose answer was lost', async () => {
  const world = createWorld();
  const onServer: unknown[] = [];
  world.find = async (payload) => onServer.find((one) => one === payload);
  world.answer = async (payload) => {
    // The payload is stored before the error is thrown, which imitates a request that arrived and
    // whose answer was lost. The other text fails without leaving a trace.
    if (payload !== 'never arrives') onServer.push(payload);
    throw silence();
  };
  const outbox = world.open();
  for (const text of ['a', 'never arrives']) void outbox.enqueue('post', text);
  await world.time.pass(100_000);
  // The send of "a" never succeeded, so this result comes from `find`. For the other text `find`
  // gives undefined, and it goes on waiting for its next try.
  expect(world.told).toEqual(['tab: a']);
  expect(world.sent.filter((payload) => payload === 'a')).toHaveLength(1);
  expect(outbox.waiting()).toEqual(['never arrives']);
});

it('sends files beside everything else, which waits for none of them', async () => {
  const world = createWorld();
  // Only the first photo hangs. The second would be answered at once if it were sent, so its place
  // in the waiting list shows that files go one after another.
  world.answer = (payload) => (payload === 'photo' ? new Promise(() => {}) : Promise.resolve(payload));
  const outbox = world.open('tab', ['upload', 'post']);
  void outbox.enqueue('upload', 'photo');
  void outbox.enqueue('upload', 'second photo');
  void outbox.enqueue('post', 'text');
  await world.time.pass(100);
  expect(world.told).toEqual(['tab: text']);
  expect(outbox.waiting()).toEqual(['photo', 'second photo']);
});

it("gives what happens to a former viewer's action to nobody else, and keeps it for them", async () => {
  const world = createWorld();
  let fail = (_: unknown) => {};
  // Keeps the reject function of the latest send, so the test can let the request fail after the
  // viewer has changed.
  world.answer = () => new Promise((_, reject) => (fail = reject));
  const outbox = world.open();
  void outbox.enqueue('post', "ana's");
  await world.time.pass(100);
  world.viewer = 'user:2';
  // Asks for the list of the new viewer. The list of the former one stays in memory, where the
  // running send finds its action.
  void outbox.open();
  await world.time.pass(100);
  expect(outbox.state()).toMatchObject({ viewer: 'user:2', entries: [] });
  // The server doesn't know the post of the account whose token it got.
  fail(refusal(404));
  // Even a 404, which otherwise ends an action at the first try, must neither call `onGiveUp` nor
  // remove the action now.
  await world.time.pass(100);
  expect([world.told, outbox.waiting()]).toEqual([[], []]);

  world.answer = async () => 'fine';
  world.viewer = 'user:1';
  void outbox.resume();
  await world.time.pass(100);
  // No rows are left, so the action was still there for its owner, went out again and was removed
  // from the device after the answer.
  expect([world.told, world.device.rows.size]).toEqual([['tab: fine'], 0]);
});

it('overwrites nothing that it could not read, and finds it later', async () => {
  const { device, time, told, open } = createWorld();
  device.isOnline = false;
  const former = open();
  void former.enqueue('post', 'old');
  await time.pass(100);
  former.close();
  // From here on the storage doesn't answer, so the new tab can't know that "old" exists. It must
  // take in "new" all the same.
  device.storage = 'hangs';
  const outbox = open('restarted');
  void outbox.enqueue('post', 'new');
  await time.pass(15_000);
  expect(outbox.waiting()).toEqual(['new']);

  device.storage = 'works';
  await time.pass(60_000);
  // The device stays offline, so nothing is sent. The late read puts "old" before "new" by age,
  // and two rows show that storing the new one didn't overwrite the old.
  expect(outbox.waiting()).toEqual(['old', 'new']);
  expect([device.rows.size, told]).toEqual([2, ['restarted: late']]);
});

it('does at the next start what a closing page could not store any more', async () => {
  const { device, time, sent, open } = createWorld();
  device.isOnline = false;
  const closing = open();
  const storing = closing.enqueue('post', 'wrong');
  await time.pass(100);
  const { entryId } = await storing;
  device.storage = 'hangs';
  // The storage hangs, so neither this removal nor the action after it reaches the device's rows.
  // Both have to be put aside when the page closes.
  void closing.cancel(entryId);
  void closing.enqueue('post', 'last moment');
  closing.followClosing(true);
  closing.stop();
  closing.close();

  device.storage = 'works';
  device.isOnline = true;
  const outbox = open();
  await time.pass(100);
  // The row of "wrong" is still stored at the restart. It isn't sent because the cancellation is
  // taken back before the first send, and what was put aside is cleared afterwards.
  expect([sent, outbox.waiting(), device.aside]).toEqual([['last moment'], [], {}]);
});

it('keeps the order of what two pages had no time for, the second of which was still reading what the first had left', async () => {
  const { device, time, sent, open } = createWorld();
  device.storage = 'hangs';
  // Opens a page that writes one action, and returns the function that closes it, so the test
  // decides how long the page lives.
  const closeWith = (text: string) => {
    const page = open();
    void page.enqueue('post', text);
    return () => {
      page.followClosing(true);
      page.stop();
      page.close();
    };
  };
  closeWith('first')();
  await time.pass(1);
  const close = closeWith('second');
  // Long enough for the second page to start reading, and too short for it to finish. On closing
  // it has to put aside the first page's action as well as its own, with the first in front.
  await time.pass(2);
  close();
  device.storage = 'works';
  open();
  await time.pass(100);
  expect([sent, device.aside]).toEqual([['first', 'second'], {}]);
});

it('sends from one tab, and all tabs see what waits and hear the answer', async () => {
  const { device, time, sent, told, open } = createWorld();
  device.isOnline = false;
  const first = open('first');
  // Gives the first tab time to take the lead, so the action of the second has to travel to it.
  await time.pass(10);
  const second = open('second');
  void second.enqueue('post', 'a');
  await time.pass(100);
  expect([first.waiting(), second.waiting()]).toEqual([['a'], ['a']]);
  device.isOnline = true;
  for (const tab of [first, second]) void tab.resume();
  await time.pass(100);
  // `sent` is shared by all tabs, so a single entry proves that only one of them sent, although
  // both were resumed. The answer reaches the second tab as news from the first.
  expect([sent, told]).toEqual([['a'], ['first: a', 'second: a']]);
  expect([first.waiting(), second.waiting()]).toEqual([[], []]);
});

it('sends from another tab while the leading one sleeps, and nothing twice when that wakes', async () => {
  const { device, time, sent, open } = createWorld();
  device.isOnline = false;
  const first = open();
  void first.enqueue('post', 'a');
  await time.pass(100);
  const second = open();
  // The leading tab stops responding without being closed. The second has to take the lead and
  // find "a" in the shared storage.
  first.sleep();
  device.isOnline = true;
  void second.enqueue('post', 'b');
  await time.pass(100);
  expect(sent).toEqual(['a', 'b']);
  first.wake();
  second.close();
  // The woken tab leads again now that the second is gone. If it still used its old list, in which
  // "a" waits, that would go out a second time.
  void first.enqueue('post', 'c');
  await time.pass(100);
  expect([sent, first.waiting(), device.rows.size]).toEqual([['a', 'b', 'c'], [], 0]);
});

it('sends no second time what a closed tab had stored, though that is read late', async () => {
  const { device, time, sent, open } = createWorld();
  // Plays a leading tab by hand: it stores the action that it is asked to add, but never sends or
  // answers. Requests without an entry are ignored.
  const closing = {};
  const tabs = device.tabsFor(closing);
  tabs.takeLead('outbox', () => {});
  tabs.listen('outbox-work', (message) => {
    const { request } = message as { request?: { entry?: OutboxEntry } };
    if (request?.entry) device.rows.set(request.entry.id, { viewer: 'user:1', text: JSON.stringify(request.entry) });
  });
  const outbox = open();
  void outbox.enqueue('post', 'a');
  await time.pass(5);
  device.storage = 'hangs';
  // The lead passes to the real tab, which still has its request unanswered and carries it out
  // itself, while the row stored by the other can't be read.
  device.forget(closing);
  await time.pass(15_000);
  expect([sent, device.rows.size]).toEqual([['a'], 1]);

  device.storage = 'works';
  await time.pass(60_000);
  // The late read brings up the row of an action that is already done. It has to be recognised by
  // its id and removed, not sent.
  expect([sent, device.rows.size]).toEqual([['a'], 0]);
});

describe('a second tap while the first is on its way', () => {
  // The baseline is the opposite of what is wanted, as for a switch that the person sees in its
  // other position.
  const tap = (desired: boolean) => ({ desired, baseline: !desired });

  it('keeps the screen from showing the first answer', async () => {
    const world = createWorld();
    world.answer = async (payload) => world.time.wait(50).then(() => (payload as { desired: boolean }).desired);
    const outbox = world.open();
    void outbox.enqueue('like', tap(true));
    await world.time.pass(20);
    // At 20 ms the first tap is still under way, as its answer takes 50. Its result then counts as
    // overtaken and isn't passed to `reconcile`.
    void outbox.enqueue('like', tap(false));
    await world.time.pass(200);
    expect(world.told).toEqual(['tab: false']);
  });

  it('is all that is sent from then on when nobody has answered the first', async () => {
    const world = createWorld();
    world.answer = async () => world.time.wait(50).then(() => Promise.reject(silence()));
    const outbox = world.open();
    void outbox.enqueue('like', tap(true));
    await world.time.pass(20);
    // Together the two taps change nothing, but the first may have arrived unheard, so the second
    // must still be sent.
    void outbox.enqueue('like', tap(false));
    await world.time.pass(100);
    world.answer = async (payload) => (payload as { desired: boolean }).desired;
    await world.time.pass(2_000);
    // For arrays `toMatchObject` compares the length too, so another send of either tap would fail
    // here.
    expect(world.sent).toMatchObject([{ desired: true }, { desired: false }]);
    expect(world.told).toEqual(['tab: false']);
  });

  it('is undone to what held before the first when the server refuses both', async () => {
    const world = createWorld();
    world.answer = async () => world.time.wait(50).then(() => Promise.reject(refusal(404)));
    const outbox = world.open();
    void outbox.enqueue('like', tap(true));
    await world.time.pass(20);
    void outbox.enqueue('like', tap(false));
    await world.time.pass(200);
    // The second tap was made with the baseline true, which only the first tap had put on the
    // screen. It took over the baseline false from the first, so undoing it leads back to what the
    // server holds.
    expect(world.told).toEqual(['tab: no {"desired":false,"baseline":false}']);
  });
});

it('skips what nobody can send yet, and takes in nothing of that kind', async () => {
  const { device, time, told, open } = createWorld();
  device.isOnline = false;
  const newer = open();
  void newer.enqueue('post', 'a');
  void newer.enqueue('like', { desired: true, baseline: false });
  await time.pass(100);
  newer.close();
  device.isOnline = true;
  const older = open('older', ['like']);
  // The call throws before the action is handed to the queue, so "b" appears in no list.
  await expect(older.enqueue('post', 'b')).rejects.toThrow('[social-outbox] enqueue before registering handler: post');
  await time.pass(100);
  // The older tab passes over "a" without blocking the like behind it. The like's payload is an
  // object, which the template string of `reconcile` turns into "[object Object]".
  expect([told, older.waiting()]).toEqual([['older: [object Object]'], ['a']]);
});
