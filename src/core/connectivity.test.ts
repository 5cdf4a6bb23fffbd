import type { NetworkState } from '@/native/network/types';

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
beforeEach(async () => {
  mockNetwork.state = Promise.resolve({});
  mockNetwork.listeners.clear();
  await jest.isolateModulesAsync(async () => {
    connectivity = await import('./connectivity');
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

  mockNetwork.state = Promise.reject(new Error('no monitor'));
  expect(await connectivity.refreshConnectivity()).toBe(online);
});

it('tells of changes only, and a listener that throws keeps it from nobody', () => {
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
  stop();
  expect(mockNetwork.listeners.size).toBe(1);
});
