import { createUnfinished } from './unfinished';

const at = (top: number, bottom: number) =>
  ({ getBoundingClientRect: () => ({ top, bottom, height: bottom - top }) }) as HTMLElement;

test('cards are finished nearest first: none while the list flies, then near ones, and those of the next swipes at rest', () => {
  jest.useFakeTimers();
  const unfinished = createUnfinished(() => at(0, 800));
  const drawn: string[] = [];
  const add = (name: string, top: number) => {
    const leave = unfinished.add(at(top, top + 400), () => {
      drawn.push(name);
      leave();
    });
    return leave;
  };
  unfinished.follow('fast');
  add('a swipe away', 4000);
  add('far away', 20_000);
  add('near', 1200);
  add('in sight', 100);
  const leave = add('gone', 200);
  jest.runAllTimers();
  expect(drawn).toEqual([]);

  leave();
  unfinished.follow('slow');
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near']);

  unfinished.follow('resting');
  // Whoever swipes again before the device was idle waits for nothing.
  jest.advanceTimersByTime(1);
  unfinished.follow('slow');
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near']);

  expect(unfinished.isDrawing()).toBe(true);
  unfinished.follow('resting');
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near', 'a swipe away']);
  // The far one is left for whoever comes there.
  expect(unfinished.isDrawing()).toBe(false);
  jest.useRealTimers();
});
