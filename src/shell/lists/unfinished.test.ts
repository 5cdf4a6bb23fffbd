/*
 * Plays a list 800 pixels high on a fake clock, with cards at chosen distances, and checks which
 * are finished at which pace and in what order. Frames are timers of a fixed length, so `frameMs`
 * decides whether the device seems quick or slow.
 */
import { createUnfinished } from './unfinished';

const at = (top: number, bottom: number) =>
  ({ getBoundingClientRect: () => ({ top, bottom, height: bottom - top }) }) as HTMLElement;

/** Notes what is drawn, in this order. */
function listOfCards({ frameMs }: { frameMs: number }) {
  // `performance.now()` runs on the same fake clock, so 16 ms counts as a frame in time, and 50 ms
  // as two lost.
  jest
    .spyOn(window, 'requestAnimationFrame')
    .mockImplementation((draw) => Number(setTimeout(() => draw(performance.now()), frameMs)));
  jest.spyOn(window, 'cancelAnimationFrame').mockImplementation((id) => clearTimeout(id));
  const unfinished = createUnfinished(() => at(0, 800), true);
  const drawn: string[] = [];
  const add = (name: string, top: number) => {
    // A card takes itself out once it is drawn. `leave` is set by then, because finishing waits
    // for a later timer or frame.
    const leave = unfinished.add(at(top, top + 400), () => {
      drawn.push(name);
      leave();
    });
    return leave;
  };
  return { unfinished, drawn, add };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test('where frames come in time, near cards are finished while the list flies', () => {
  const { unfinished, drawn, add } = listOfCards({ frameMs: 16 });
  unfinished.follow('fast');
  // About 250 frames, more than the 200 that fill the credit.
  jest.advanceTimersByTime(4000);
  add('a swipe away', 4000);
  add('near', 1200);
  add('in sight', 100);
  jest.advanceTimersByTime(1000);
  expect(drawn).toEqual(['in sight', 'near']);
});

test('elsewhere cards are finished nearest first: none while the list flies, then near ones, and those of the next swipes at rest', () => {
  const { unfinished, drawn, add } = listOfCards({ frameMs: 50 });
  unfinished.follow('fast');
  // 4000 - 800 = 3200 pixels below the view: beyond the 1200 for near cards, but within the 8000
  // for a resting list. The far one, at 19 200, is outside both.
  add('a swipe away', 4000);
  add('far away', 20_000);
  add('near', 1200);
  add('in sight', 100);
  const leave = add('gone', 200);
  jest.advanceTimersByTime(1000);
  expect(drawn).toEqual([]);

  // It stood in sight, and would be drawn with the others had it stayed.
  leave();
  unfinished.follow('slow');
  jest.advanceTimersByTime(1000);
  expect(drawn).toEqual(['in sight', 'near']);

  unfinished.follow('resting');
  // Whoever swipes again before the device was idle waits for nothing.
  jest.advanceTimersByTime(1);
  unfinished.follow('slow');
  jest.advanceTimersByTime(1000);
  expect(drawn).toEqual(['in sight', 'near']);

  expect(unfinished.isDrawing()).toBe(true);
  unfinished.follow('resting');
  // This can end only because resting has stopped the frame loop, which otherwise sets a new timer
  // in every frame.
  jest.runAllTimers();
  expect(drawn).toEqual(['in sight', 'near', 'a swipe away']);
  // The far one is left for whoever comes there.
  expect(unfinished.isDrawing()).toBe(false);
});
