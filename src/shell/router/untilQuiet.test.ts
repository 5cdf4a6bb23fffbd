/*
 * Checks with fake timers that touches put off the end of the wait.
 */
import { fireEvent } from '@testing-library/react';

import { untilQuiet } from './untilQuiet';

test('waits for as long as somebody touches the page', async () => {
  jest.useFakeTimers();
  const quiet = jest.fn();
  void untilQuiet().then(quiet);
  for (const touch of [fireEvent.pointerDown, fireEvent.touchMove, fireEvent.wheel, fireEvent.keyDown]) {
    await jest.advanceTimersByTimeAsync(400);
    touch(document.body);
  }
  // Less than the 500 ms of quiet, counted from the last touch, so it must still wait.
  await jest.advanceTimersByTimeAsync(400);
  expect(quiet).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1_000);
  expect(quiet).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
