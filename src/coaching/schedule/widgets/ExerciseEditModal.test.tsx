/*
 * Checks two promises of the exercise sheet: that an unfinished draft belongs to one exercise in
 * one session, and that saving sends only the fields that differ. Both render the real component
 * with mocked handlers.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { sessionExerciseFrom } from '../../sessionRecords';
import { ExerciseEditModal } from './ExerciseEditModal';

test("what was begun for one session's exercise is not proposed for another session's", () => {
  const on = { onClose: jest.fn(), onSave: jest.fn() };
  const exercise = sessionExerciseFrom({ id: 1, exerciseName: 'Squat', sets: 3, reps: 10, restSec: 60 });
  const notes = () => screen.getByLabelText('COACH NOTES');
  const { rerender } = render(<ExerciseEditModal {...on} key="5" sessionId="5" exercise={exercise} />);
  fireEvent.change(notes(), { target: { value: 'Mind the left knee.' } });
  rerender(<ExerciseEditModal {...on} key="6" sessionId="6" exercise={exercise} />);
  expect(notes()).toHaveProperty('value', '');
  // The new key mounts a fresh component, so the note can't come from React state that survived;
  // it has to come from the draft kept under session 5.
  rerender(<ExerciseEditModal {...on} key="again" sessionId="5" exercise={exercise} />);
  expect(notes()).toHaveProperty('value', 'Mind the left knee.');
});

test('only what was changed is saved', async () => {
  const on = { onClose: jest.fn(), onSave: jest.fn() };
  const exercise = sessionExerciseFrom({ id: 1, exerciseName: 'Plank', sets: 3, durationSec: 45, restSec: 60 });
  render(<ExerciseEditModal {...on} sessionId="7" exercise={exercise} />);
  fireEvent.change(screen.getByLabelText('SECS'), { target: { value: '50' } });
  await act(async () => void fireEvent.click(screen.getByText('Save Exercise')));
  // The id 1 arrives as the string '1', and the untouched sets and rest are left out.
  expect(on.onSave).toHaveBeenCalledWith('1', { durationSec: 50 });
});
