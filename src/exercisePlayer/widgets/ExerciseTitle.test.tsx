/*
 * Tests that an edited title is saved for the exercise it was typed for, and that a blank or
 * unchanged one isn't saved.
 */
import { fireEvent, render, screen } from '@testing-library/react';

import { normalizeExercise } from '@/exercises/records';
import { renameExercise } from '@/exercises/exerciseActions';
import { ExerciseTitle } from './ExerciseTitle';

jest.mock('@/exercises/exerciseActions', () => ({ renameExercise: jest.fn() }));

/**
 * The array index serves as the id, which gives the two exercises different keys below.
 */
const [row, curl] = ['Row', 'Curl'].map((name, id) => normalizeExercise({ id, name, isOwner: true }));
/**
 * Through the key, rendering the other exercise unmounts the first title, and that is what saves
 * the text here without a press or a blur.
 */
const titleOf = (exercise: typeof row) => <ExerciseTitle key={exercise!.id} exercise={exercise!} />;

function edit(text: string) {
  const { rerender } = render(titleOf(row));
  fireEvent.click(screen.getByRole('button', { name: 'Edit title' }));
  fireEvent.change(screen.getByLabelText('Exercise title'), { target: { value: text } });
  return { showNext: () => rerender(titleOf(curl)) };
}

beforeEach(() => jest.clearAllMocks());

it('gives what was typed to the exercise where the editing began, also when another one takes its place', () => {
  edit(' Cable Row ').showNext();
  expect(jest.mocked(renameExercise).mock.calls).toEqual([[row, 'Cable Row', expect.any(Function)]]);
  expect(screen.getByRole('heading').textContent).toBe('Curl');
});

it.each(['  ', 'Row '])('keeps the title when "%s" is typed', (text) => {
  edit(text);
  fireEvent.click(screen.getByRole('button', { name: 'Save title' }));
  // "Row " is trimmed before it is compared, so it counts as unchanged.
  expect(screen.getByRole('heading').textContent).toBe('Row');
  expect(renameExercise).not.toHaveBeenCalled();
});
