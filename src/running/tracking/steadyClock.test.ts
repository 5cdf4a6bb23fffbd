/*
 * Checks that the clock for runs ignores changes of the phone's time in front, yet counts time
 * spent in the background. `setSystemTime` moves only `Date.now()`, while `advanceTimersByTime`
 * moves `performance.now()` along with it.
 */
import { showPage } from '@/testing/beAway';

import { createSteadyClock } from './steadyClock';

beforeEach(() => void jest.useFakeTimers({ now: 1_000_000 }));
afterEach(() => void jest.useRealTimers());

it.each([
  ['back', 500_000],
  ['forward', 5_000_000],
])('goes on when the phone’s clock is set %s', (_, time) => {
  const now = createSteadyClock();
  const start = now();
  jest.setSystemTime(time);
  expect(now() - start).toBe(0);
  jest.advanceTimersByTime(2000);
  expect(now() - start).toBe(2000);
});

it.each([
  ['', () => {}],
  [', also after a fix that came in the background', (now: () => number) => void now()],
])('counts the time in which the phone slept%s', (_, readHidden) => {
  const now = createSteadyClock();
  const start = now();
  showPage('hidden');
  // A reading while hidden moves the starting point of the next stretch, which must still count by
  // the phone's clock.
  readHidden(now);
  jest.setSystemTime(1_600_000);
  showPage('visible');
  expect(now() - start).toBe(600_000);
  // In front again, the phone finds out that its clock was wrong.
  jest.setSystemTime(5_000_000);
  expect(now() - start).toBe(600_000);
});

it('goes on from what the device knows of a run', () => {
  // The later of the two moments counts: 2,000,000 rather than the phone's 1,000,000.
  expect(createSteadyClock(2_000_000)()).toBe(2_000_000);
});
