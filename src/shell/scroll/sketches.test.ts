/*
 * Checks when sketched cards are drawn in full, on fake timers and in a list 800 high, where the
 * limit is 1.5 × 800 = 1200.
 */
import { createSketches } from './sketches';

const at = (top: number, bottom: number) =>
  ({ getBoundingClientRect: () => ({ top, bottom, height: bottom - top }) }) as HTMLElement;
const list = at(0, 800);

test('while the list flies nothing is drawn in full, and then the nearest come first and the far ones wait', () => {
  jest.useFakeTimers();
  const sketches = createSketches();
  const drawn: string[] = [];
  const add = (name: string, top: number) => sketches.add(at(top, top + 400), () => drawn.push(name));
  add('below', 900);
  add('in sight', 100);
  add('far below', 5000);
  const leave = add('gone', 200);

  sketches.follow(list, true);
  jest.runAllTimers();
  expect([sketches.isFlying(), drawn]).toEqual([true, []]);

  leave();
  // The flight's timer has run out by now, so this call sets a new one. The card at 5000 starts
  // 4200 below the edge and stays a sketch.
  sketches.follow(list, false);
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'below']);
  jest.useRealTimers();
});
