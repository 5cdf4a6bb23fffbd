/*
 * Plays one glide and one tap to `tellScrollEnd` on fake time; this needs a window without
 * `onscrollend`, since with it nothing is ever dispatched.
 */
import { tellScrollEnd } from './tellScrollEnd';

it('tells that a scroller rests once it has glided to its end, and not under a finger that pauses', () => {
  jest.useFakeTimers();
  const scroller = document.createElement('div');
  const rested = jest.fn();
  scroller.addEventListener('scrollend', rested);
  const stop = tellScrollEnd(scroller);
  const scroll = () => scroller.dispatchEvent(new Event('scroll'));
  const touch = (type: string, fingers: number) =>
    scroller.dispatchEvent(Object.assign(new Event(type), { touches: Array(fingers).fill({}) }));
  const pass = (ms: number) => jest.advanceTimersByTime(ms);

  touch('touchstart', 1);
  scroll();
  // While a finger is down no timer is set, so even a long pause tells nothing.
  pass(1_000);
  touch('touchend', 0);
  for (let step = 0; step < 10; step++) {
    // Each scroll comes after 50 ms and restarts the wait of 120 ms, which therefore can't run out
    // before the glide ends.
    pass(50);
    scroll();
  }
  expect(rested).not.toHaveBeenCalled();
  pass(200);
  expect(rested).toHaveBeenCalledTimes(1);

  // A tap moves nothing.
  touch('touchstart', 1);
  touch('touchend', 0);
  pass(200);
  expect(rested).toHaveBeenCalledTimes(1);
  stop();
  jest.useRealTimers();
});
