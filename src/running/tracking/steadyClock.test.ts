import { createSteadyClock } from './steadyClock';

it('goes on when the phone’s clock is set back', () => {
  jest.useFakeTimers({ now: 1_000_000 });
  const now = createSteadyClock();
  const start = now();
  jest.setSystemTime(500_000);
  expect(now() - start).toBe(0);
  jest.advanceTimersByTime(2000);
  expect(now() - start).toBe(2000);
  expect(createSteadyClock(start)()).toBe(start);
  jest.useRealTimers();
});
