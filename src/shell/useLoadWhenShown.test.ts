import { renderHook } from '@testing-library/react';

import { useLoadWhenShown } from './useLoadWhenShown';

jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => jest.requireActual('react').useEffect(effect, [effect]),
}));

test('a screen that was left open loads again after a while, and not after a moment', () => {
  const now = jest.spyOn(Date, 'now');
  const visibility = jest.spyOn(document, 'visibilityState', 'get');
  const becomes = (state: DocumentVisibilityState, at: number) => {
    now.mockReturnValue(at);
    visibility.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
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
