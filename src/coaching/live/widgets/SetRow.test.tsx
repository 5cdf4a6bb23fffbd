/*
 * Checks how `SetRow` settles between what the coach has entered, what was logged and what is
 * planned. Most tests render a row, act on it, and then pass new props with `rerender`, as the
 * store would when a set is saved, refused or taken back. What the steppers show afterwards tells
 * which of the values won. The callbacks are mocks, so nothing changes by itself after a tap: each
 * new state of the set has to be passed in by the test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { SetRow } from './SetRow';

const onComplete = jest.fn();
const onUndo = jest.fn();
/**
 * A log that isn't completed and has no values; each test adds what it is about.
 */
const log = (values: object) => ({
  setNumber: 1,
  repsActual: null,
  weightKgActual: null,
  isCompleted: false,
  completedAt: null,
  loggedByUsername: 'coach',
  ...values,
});
const row = {
  exerciseName: 'Squat',
  setNumber: 1,
  targetReps: 8,
  isInSeconds: false,
  targetWeight: 40,
  isCurrent: true,
  isOnRaised: true,
  onComplete,
  onUndo,
};
/**
 * In the order of the page: repetitions first, then weight. A value whose field is open for typing
 * is a textbox and isn't among them.
 */
const shown = () => screen.getAllByRole('spinbutton').map((stepper) => Number(stepper.getAttribute('aria-valuenow')));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const tapCheck = () => fireEvent.click(screen.getByRole('checkbox'));

// The row's pause after a change runs on a timer, so time has to be in the test's hands. Calls are
// cleared because the mocks are shared, and an earlier call would break `not.toHaveBeenCalled`.
beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
});

test('what was entered is logged, and stays when the set could not be saved', () => {
  const { rerender } = render(<SetRow {...row} set={null} />);
  press('Increase Squat set 1 weight');
  press('Decrease Squat set 1 reps');
  tapCheck();
  // One press is one step: 8 repetitions become 7, and 40 kg become 42.5.
  expect(onComplete).toHaveBeenCalledWith({ reps: 7, weightKg: 42.5 });
  rerender(<SetRow {...row} set={log({ isCompleted: true, repsActual: 7, weightKgActual: 42.5 })} />);
  // The set goes back to null, as when saving failed. The entered 7 and 42.5 must win over the
  // planned 8 and 40.
  rerender(<SetRow {...row} set={null} />);
  expect(shown()).toEqual([7, 42.5]);
});

test('a set that the server refused opens with what was done, also after a restart, and can be corrected', () => {
  // A function, so that each render gets a new object with equal content. The corrected 45 must
  // outlast that, though the log still says 42.5.
  const refused = () => log({ repsActual: 7, weightKgActual: 42.5, unsaved: 'refused' });
  const { rerender } = render(<SetRow {...row} set={refused()} />);
  expect(shown()).toEqual([7, 42.5]);
  press('Increase Squat set 1 weight');
  rerender(<SetRow {...row} set={refused()} />);
  expect(shown()).toEqual([7, 45]);
});

test('what nobody has touched follows what is likely', () => {
  const { rerender } = render(<SetRow {...row} targetWeight={0} set={null} />);
  rerender(<SetRow {...row} targetWeight={20} set={null} />);
  expect(shown()).toEqual([8, 20]);
});

test('a set that is taken back has the planned weight again, and the repetitions that were done', () => {
  const { rerender } = render(<SetRow {...row} set={log({ isCompleted: true, repsActual: 6, weightKgActual: 50 })} />);
  expect(shown()).toEqual([6, 50]);
  tapCheck();
  expect(onUndo).toHaveBeenCalled();
  // The log is still there but empty. The weight returns from 50 to the planned 40, while the 6
  // repetitions stay and don't become 8.
  rerender(<SetRow {...row} set={log({})} />);
  expect(shown()).toEqual([6, 40]);
});

test('no answer touches what is being typed', () => {
  const { rerender } = render(<SetRow {...row} set={null} />);
  press('Edit Squat set 1 weight');
  const field = screen.getByRole('textbox', { name: 'Squat set 1 weight' });
  // Typed with a decimal comma. The text stays as it is while the field is open, and is read as
  // 62.5 when it loses focus.
  fireEvent.change(field, { target: { value: '62,5' } });
  rerender(<SetRow {...row} set={log({})} />);
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('62,5');
  fireEvent.blur(field);
  expect(shown()).toEqual([8, 62.5]);
});

test('nothing is logged while a value can not be read, or without repetitions', () => {
  render(<SetRow {...row} targetReps={null} set={null} />);
  press('Edit Squat set 1 weight');
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '62..5' } });
  // Instead of logging, the tap leads back to the field that can't be read.
  tapCheck();
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Squat set 1 weight' }));
  fireEvent.change(screen.getByRole('textbox', { name: 'Squat set 1 weight' }), { target: { value: '62.5' } });
  // The weight can be read now, but with no target and no entry there are still no repetitions to
  // log.
  tapCheck();
  expect(onComplete).not.toHaveBeenCalled();
  fireEvent.change(screen.getByRole('textbox', { name: 'Squat set 1 reps' }), { target: { value: '5' } });
  tapCheck();
  expect(onComplete).toHaveBeenCalledWith({ reps: 5, weightKg: 62.5 });
});

test('takes no touches for a moment after it has changed, so that a double tap does not undo it', () => {
  const isStill = () => screen.getByRole('checkbox').closest('[aria-disabled="true"]') !== null;
  const { rerender } = render(<SetRow {...row} set={null} />);
  expect(isStill()).toBe(false);
  rerender(<SetRow {...row} set={log({ isCompleted: true })} />);
  expect(isStill()).toBe(true);
  // Longer than the pause lasts; `act` lets React draw the row again before the next check.
  act(() => void jest.advanceTimersByTime(1000));
  expect(isStill()).toBe(false);
});
