/*
 * Runs the polling hook against requests that the test ends by hand and against fake time. The
 * count of waiting requests tells how often the hook has asked, so each test moves the clock or
 * ends a request and then counts.
 */
import { act, renderHook } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { usePolling } from './usePolling';

// Mounting stands for the screen coming to show, unmounting for leaving it. Jest lifts this call
// above the imports and lets its factory use outer names only if they begin with "mock".
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

const PAUSE_MS = 5000;
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const comeOutOfPocket = () => act(async () => void document.dispatchEvent(new Event('visibilitychange')));

/** Each request waits until the test ends it. */
function poll() {
  const waiting: (() => void)[] = [];
  const load = () => new Promise<void>((resolve) => waiting.push(resolve));
  return { waiting, ...renderHook(() => usePolling(load, PAUSE_MS)) };
}

beforeEach(() => jest.useFakeTimers());

test('each request waits for the one before, and none follows once the screen is left', async () => {
  const { waiting, unmount } = poll();
  // Three pauses go by with the first request unanswered, and no second one starts: the pause
  // counts from the answer.
  await pass(3 * PAUSE_MS);
  expect(waiting).toHaveLength(1);
  waiting[0]!();
  await pass(PAUSE_MS);
  expect(waiting).toHaveLength(2);
  unmount();
  // This answer comes after leaving, so it must not set another timer.
  waiting[1]!();
  await pass(2 * PAUSE_MS);
  await comeOutOfPocket();
  expect(waiting).toHaveLength(2);
});

test('a phone that comes out of the pocket asks at once, or right after a request that was lost there', async () => {
  const { waiting } = poll();
  await comeOutOfPocket();
  expect(waiting).toHaveLength(1);
  waiting[0]!();
  // The wish voiced during the first request cuts the pause from 5000 to 0, so 1 ms is enough.
  await pass(1);
  expect(waiting).toHaveLength(2);
  waiting[1]!();
  await pass(1);
  await comeOutOfPocket();
  expect(waiting).toHaveLength(3);
});
