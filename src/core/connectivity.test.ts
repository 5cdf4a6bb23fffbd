/*
 * Plays both the device and the server to the connectivity module, so that a test decides what is
 * reported and whether anybody answers. `report` calls whoever has subscribed to the made-up
 * network, and `server.answer` settles what a request meets. The module keeps its state, its
 * listeners and its count of reports in variables of its own, so each test loads it afresh. Where
 * timers are faked, that happens before tracking begins, since the rounds of asking hang on them.
 */
import type { NetworkState } from '@/native/network/types';
import { noAnswer, settle } from '@/testing/answers';

const mockNetwork = {
  state: Promise.resolve<NetworkState>({}),
  listeners: new Set<(state: NetworkState) => void>(),
};
jest.mock('@/native/network', () => ({
  network: {
    get: () => mockNetwork.state,
    subscribe: (listener: (state: NetworkState) => void) => {
      mockNetwork.listeners.add(listener);
      return () => mockNetwork.listeners.delete(listener);
    },
  },
}));

const report = (state: NetworkState) => mockNetwork.listeners.forEach((listener) => listener(state));

let connectivity: typeof import('./connectivity');
let server: typeof import('@/native/http/fake').server;
beforeEach(async () => {
  mockNetwork.state = Promise.resolve({});
  mockNetwork.listeners.clear();
  jest.useRealTimers();
  await jest.isolateModulesAsync(async () => {
    connectivity = await import('./connectivity');
    // Loaded within the same isolated registry, since an import from outside would give another
    // `server` than the one that belongs to this test's module.
    ({ server } = await import('@/native/http/fake'));
    server.answer = noAnswer;
  });
});

it.each<[NetworkState, boolean]>([
  [{}, true],
  [{ isConnected: true, isInternetReachable: null }, true],
  [{ isConnected: true, isInternetReachable: false }, false],
  [{ isConnected: false }, false],
])('reads %j as online: %s', async (state, online) => {
  mockNetwork.state = Promise.resolve(state);
  expect(await connectivity.refreshConnectivity()).toBe(online);
  expect(connectivity.getIsOnline()).toBe(online);

  // A device that can't tell changes nothing: a known false stays false, just as a known true
  // stays true.
  mockNetwork.state = Promise.reject(new Error('no monitor'));
  expect(await connectivity.refreshConnectivity()).toBe(online);
});

it('believes no "offline" while the server answers, and asks it again', async () => {
  jest.useFakeTimers();
  const stop = connectivity.startConnectivityTracking();
  server.answer = () => ({ status: 404, body: '' });
  report({ isConnected: false });
  await jest.advanceTimersByTimeAsync(0);
  expect(connectivity.getIsOnline()).toBe(true);

  server.answer = noAnswer;
  // No new report comes here. The first check has set a timer of 10 seconds, which judges the same
  // state again; the silence then means offline, and the round after it finds the server back.
  await jest.advanceTimersByTimeAsync(10_000);
  expect(connectivity.getIsOnline()).toBe(false);
  server.answer = () => ({ status: 404, body: '' });
  await jest.advanceTimersByTimeAsync(10_000);
  expect(connectivity.getIsOnline()).toBe(true);
  stop();
});

it('leaves a late silence out when the network has come back meanwhile', async () => {
  let lose = () => {};
  server.answer = () => new Promise((_, reject) => (lose = () => reject(new Error('lost'))));
  connectivity.startConnectivityTracking();
  await settle();
  report({ isConnected: false });
  // The state read at the start was judged as number 1, the loss is 2 and this return is 3. When
  // the silence of check 2 comes in, the count stands at 3, so it is dropped instead of
  // overwriting newer news.
  report({ isConnected: true });
  lose();
  await settle();
  expect(connectivity.getIsOnline()).toBe(true);
});

it('tells of changes only, and a listener that throws keeps it from nobody', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const heard: boolean[] = [];
  connectivity.subscribeConnectivity(() => {
    throw new Error('oops');
  });
  const unsubscribe = connectivity.subscribeConnectivity((online) => heard.push(online, connectivity.getIsOnline()));
  connectivity.startConnectivityTracking();

  report({ isConnected: true });
  report({ isConnected: false });
  report({ isConnected: false });
  await settle();
  // One call with two values: the second shows that the state is already set when listeners hear
  // of it. The repeated offline report outdates the check of the one before, so a single change is
  // told.
  expect(heard).toEqual([false, false]);
  expect(warn).toHaveBeenCalledWith('[connectivity] listener threw', new Error('oops'));
  unsubscribe();
  report({ isConnected: true });
  expect(heard).toHaveLength(2);
  warn.mockRestore();
});

it('follows the network once, until the one who began stops it', () => {
  const stop = connectivity.startConnectivityTracking();
  const stopNothing = connectivity.startConnectivityTracking();
  expect(mockNetwork.listeners.size).toBe(1);
  stopNothing();
  expect(mockNetwork.listeners.size).toBe(1);
  stop();
  expect(mockNetwork.listeners.size).toBe(0);
  connectivity.startConnectivityTracking();
  // A stop that has been used does nothing more, or it would mark the tracking that began after it
  // as ended.
  stop();
  expect(mockNetwork.listeners.size).toBe(1);
});

describe('a network that leads nowhere', () => {
  const answer = () => ({ status: 404, body: '' });
  const heard: boolean[] = [];
  beforeEach(async () => {
    jest.useFakeTimers();
    heard.length = 0;
    connectivity.startConnectivityTracking();
    connectivity.subscribeConnectivity((online) => heard.push(online));
    await jest.advanceTimersByTimeAsync(0);
  });

  it('is waited for a moment', async () => {
    const found = connectivity.findServer();
    await jest.advanceTimersByTimeAsync(1_500);
    server.answer = answer;
    // The server is looked for at 0, 1,000 and 2,000 ms, so an answer from 1,500 ms on is met by
    // the third and last look.
    await jest.advanceTimersByTimeAsync(1_000);
    await expect(found).resolves.toBe(true);
    expect(heard).toEqual([]);
  });

  it('tells when the server is back, though the device tells of no change', async () => {
    const found = connectivity.findServer();
    await jest.advanceTimersByTimeAsync(60_000);
    await expect(found).resolves.toBe(false);
    await expect(connectivity.findServer()).resolves.toBe(false);
    expect([heard, connectivity.getIsOnline()]).toEqual([[], true]);
    server.answer = answer;
    // The pauses grow by half from 2 seconds up to 30. The looks after the failed search come at
    // 3, 5, 8, 12.5 seconds and so on, the last before the minute at about 44.6 and the next at
    // about 67.3, which finds the server.
    await jest.advanceTimersByTimeAsync(30_000);
    expect(heard).toEqual([true]);
    await jest.advanceTimersByTimeAsync(60_000);
    expect(heard).toEqual([true]);
  });
});
