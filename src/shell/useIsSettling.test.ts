import { act, renderHook } from '@testing-library/react';

import { useIsSettling } from './useIsSettling';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a layout settles after every change, also when it is soon as before', () => {
  const { result, rerender } = renderHook(useIsSettling, { initialProps: true });
  expect(result.current).toBe(false);
  rerender(false);
  rerender(true);
  expect(result.current).toBe(true);
  act(() => jest.advanceTimersByTime(399));
  expect(result.current).toBe(true);
  act(() => jest.advanceTimersByTime(1));
  expect(result.current).toBe(false);
});
