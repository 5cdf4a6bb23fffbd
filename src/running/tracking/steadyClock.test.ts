import { createSteadyClock } from './steadyClock';

const show = (state: DocumentVisibilityState) => {
  jest.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
};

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

it('counts the time in which the phone slept, and goes on from what the device knows of a run', () => {
  const now = createSteadyClock();
  const start = now();
  show('hidden');
  jest.setSystemTime(1_600_000);
  show('visible');
  expect(now() - start).toBe(600_000);
  expect(createSteadyClock(2_000_000)()).toBe(2_000_000);
});
