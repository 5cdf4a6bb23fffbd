/*
 * Runs `useTaps` on fake timers and compares the handlers called, in order, with what each series
 * of taps should give.
 */
import { renderHook } from '@testing-library/react';

import { useTaps } from './useTaps';

it.each<[string, number[], string[]]>([
  ['one tap', [0], ['single']],
  ['two quick taps', [0, 200], ['double']],
  ['two slow taps', [0, 300], ['single', 'single']],
  ['three quick taps', [0, 150, 300], ['double', 'single']],
])('hears %s', (_, times, heard) => {
  jest.useFakeTimers();
  const calls: string[] = [];
  const { result } = renderHook(() =>
    useTaps({ onSingle: () => calls.push('single'), onDouble: () => calls.push('double') }),
  );
  times.forEach((time, index) => {
    // Times count from the first tap, the clock moves by differences: 0, 150, 300 advances by 0,
    // 150, 150.
    jest.advanceTimersByTime(time - (times[index - 1] ?? 0));
    result.current.tap();
  });
  // Lets a last single tap, still waiting, come through.
  jest.runAllTimers();
  expect(calls).toEqual(heard);
  jest.useRealTimers();
});
