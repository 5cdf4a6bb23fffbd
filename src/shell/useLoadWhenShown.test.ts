import { renderHook } from '@testing-library/react';

import { useLoadWhenShown } from './useLoadWhenShown';

jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
}));

const becomes = (state: DocumentVisibilityState, at: number) => {
  jest.setSystemTime(at);
  jest.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
};

beforeEach(() => jest.useFakeTimers({ now: 0 }));
afterEach(() => jest.useRealTimers());

test('a screen that was left open loads again after a while, and not after a moment', () => {
  const load = jest.fn();
  const { unmount } = renderHook(() => useLoadWhenShown(load));
  expect(load).toHaveBeenCalledTimes(1);
  becomes('hidden', 0);
  becomes('visible', 5_000);
  expect(load).toHaveBeenCalledTimes(1);
  becomes('hidden', 10_000);
  becomes('visible', 3_600_000);
  expect(load).toHaveBeenCalledTimes(2);

  becomes('hidden', 4_000_000);
  unmount();
  becomes('visible', 8_000_000);
  expect(load).toHaveBeenCalledTimes(2);
});

test('midnight makes a moment long enough', () => {
  const midnight = new Date(2027, 0, 5).getTime();
  jest.setSystemTime(midnight - 10_000);
  const load = jest.fn();
  renderHook(() => useLoadWhenShown(load));
  becomes('hidden', midnight - 5_000);
  becomes('visible', midnight + 5_000);
  expect(load).toHaveBeenCalledTimes(2);
  becomes('hidden', midnight + 10_000);
  becomes('visible', midnight + 20_000);
  expect(load).toHaveBeenCalledTimes(2);
});
