/*
 * Runs the queue that brings cards back on fake timers, against a list 800 high, and records the
 * order of drawing.
 */
import { createReturns } from './returns';

const at = (top: number, bottom: number) =>
  ({ getBoundingClientRect: () => ({ top, bottom, height: bottom - top }) }) as HTMLElement;

test('cards come back nearest first: only near ones while the list moves, and those of the next swipes once it rests', () => {
  jest.useFakeTimers();
  const returns = createReturns(() => at(0, 800));
  const drawn: string[] = [];
  const add = (name: string, top: number) => {
    const leave = returns.add({
      place: at(top, top + 400),
      drawNext() {
        drawn.push(name);
        // Leaving the queue looks for the next card, so one drawing leads to another; without it
        // the chain would stop after the first.
        leave();
      },
    });
  };
  returns.follow(true);
  // Starts 3200 below the list's edge: beyond 2 × 800 = 1600, within 10 × 800 = 8000.
  add('a swipe away', 4000);
  add('far away', 20_000);
  add('near', 1200);
  add('in sight', 100);
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near']);

  returns.follow(false);
  // Whoever swipes again before the device was idle waits for nothing.
  jest.advanceTimersByTime(1);
  returns.follow(true);
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near']);

  returns.follow(false);
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near', 'a swipe away']);
  jest.useRealTimers();
});
