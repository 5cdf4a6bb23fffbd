/*
 * Checks the countdown against a faked clock: what it announces, when it changes, and how often it
 * reports its end. Time moves in two ways, by running the timers or by setting the clock alone, as
 * when an app sleeps.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { WorkoutRestTimer } from './WorkoutRestTimer';

/**
 * The 400 ms matter: a countdown that ticked with the clock's whole seconds would change at the
 * wrong moment in the first test.
 */
const START = new Date('2026-03-05T10:00:00.400Z').getTime();
const shown = () => screen.queryByRole('timer')?.getAttribute('aria-label') ?? null;
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const onSkip = jest.fn();

beforeEach(() => {
  jest.useFakeTimers({ now: START });
});
afterEach(() => {
  jest.useRealTimers();
});

test("counts whole seconds of the rest's own, whenever it is shown", () => {
  // 10.7 s have gone, of which 10 count: 75 - 10 = 65, or 01:05. The eleventh second is full 300
  // ms later, hence the steps of 299 and 1.
  jest.setSystemTime(START + 10_700);
  render(<WorkoutRestTimer triggeredAt={START} durationSec={75} onSkip={onSkip} />);
  expect(shown()).toBe('Rest 01:05 remaining');
  pass(299);
  expect(shown()).toBe('Rest 01:05 remaining');
  pass(1);
  expect(shown()).toBe('Rest 01:04 remaining');
  pass(60_000);
  expect(shown()).toBe('Rest 00:04 remaining');
});

test('is right as soon as the app is back, and says that the rest has run out meanwhile', () => {
  const onFinish = jest.fn();
  render(<WorkoutRestTimer triggeredAt={START} durationSec={6000} onSkip={onSkip} onFinish={onFinish} />);
  expect(shown()).toBe('Rest 100:00 remaining');
  const comeBackAfter = (ms: number) => {
    // The phone's timers stand still while the app sleeps.
    jest.setSystemTime(START + ms);
    // No timer runs here, so only the event can bring the new time to the screen.
    act(() => void fireEvent(document, new Event('visibilitychange')));
  };
  comeBackAfter(100_000);
  expect(shown()).toBe('Rest 98:20 remaining');
  expect(onFinish).not.toHaveBeenCalled();
  comeBackAfter(7_000_000);
  expect(shown()).toBeNull();
  expect(onFinish).toHaveBeenCalledTimes(1);
});

test('follows an extension at once', () => {
  const onExtend = jest.fn();
  const rest = { triggeredAt: START, onSkip, onExtend };
  const { rerender } = render(<WorkoutRestTimer {...rest} durationSec={90} />);
  pass(20_000);
  fireEvent.click(screen.getByLabelText('Add 30 seconds rest'));
  expect(onExtend).toHaveBeenCalledTimes(1);
  rerender(<WorkoutRestTimer {...rest} durationSec={120} />);
  expect(shown()).toBe('Rest 01:40 remaining');
  // 20 s of 120 are gone, and 100 / 120 is 83 percent.
  expect(screen.getByLabelText('Rest').getAttribute('aria-valuenow')).toBe('83');
});

// One rest has used up its 90 s before it is shown, the other has no length at all.
test.each([
  [START - 90_000, 90],
  [START, 0],
])('a rest that is over from the start (%d, %d s) only says so', (triggeredAt, durationSec) => {
  const onFinish = jest.fn();
  render(<WorkoutRestTimer {...{ triggeredAt, durationSec, onSkip, onFinish }} />);
  pass(5000);
  expect(onFinish).toHaveBeenCalledTimes(1);
  expect(shown()).toBeNull();
});
