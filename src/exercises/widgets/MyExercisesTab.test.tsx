import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { ApiRequestError } from '@/core/api/client';
import { useAuthStore } from '@/core/session/store';

import { deletionImpactFrom } from '../deletionImpact';
import { normalizeExercise } from '../records';
import { useExerciseStore } from '../store';
import { DeleteExerciseDialog } from './DeleteExerciseDialog';
import { ExerciseCard } from './ExerciseCard';
import { MyExercisesTab } from './MyExercisesTab';

const mockPush = jest.fn();
jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useRouter: () => ({ push: mockPush }),
}));

const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));

test('somebody who is signed out is led to the sign-in, and nothing is loaded', async () => {
  const fetchMyExercises = jest.fn(async () => {});
  useExerciseStore.setState({ fetchMyExercises });
  useAuthStore.setState({ isLoggedIn: false });
  render(<MyExercisesTab />);
  screen.getByText('Login to see your exercises');
  await press('Login');
  expect(mockPush).toHaveBeenCalledWith('/auth/login');
  expect(fetchMyExercises).not.toHaveBeenCalled();
});

test('whoever has no exercises can go on adding one while the list is asked for anew', () => {
  useAuthStore.setState({ isLoggedIn: true });
  const fetchMyExercises = async () => {};
  useExerciseStore.setState({ fetchMyExercises, myExercisesAnswer: 'known', isLoadingMyExercises: true });
  render(<MyExercisesTab />);
  screen.getByRole('button', { name: '+ Add Exercise' });
});

test.each([
  [{}, 'Squat', null],
  [{ processingStatus: 'pending' }, 'Squat, Video still processing', 'Queued'],
  [{ processing_status: 'failed' }, 'Squat, Video processing failed', 'Failed'],
  [{ processingStatus: 'failed', processing_error: 'No picture.' }, 'Squat, No picture.', 'Failed'],
])('the card of %j is called "%s", its badge "%s"', (record, name, badge) => {
  const exercise = normalizeExercise({ id: 1, name: 'Squat', ...record });
  render(<ExerciseCard exercise={exercise} onPress={() => {}} onLongPress={() => {}} />);
  screen.getByRole('button', { name });
  expect(screen.queryByText(/^(Queued|Processing|Failed)$/)?.textContent ?? null).toBe(badge);
});

describe('the question before a deletion', () => {
  const onClose = jest.fn();
  const deleteExercise = jest.fn();
  const texts = () => screen.getByRole('dialog').textContent;

  async function ask(impact: object | Error, name = 'Squat') {
    const fetchDeletionImpact = async () => {
      if (impact instanceof Error) throw impact;
      return deletionImpactFrom(impact);
    };
    useExerciseStore.setState({ fetchDeletionImpact, deleteExercise });
    await act(async () => void render(<DeleteExerciseDialog exercise={{ id: '1', name }} onClose={onClose} />));
  }
  beforeEach(() => {
    onClose.mockReset();
    deleteExercise.mockReset();
  });

  const remains = 'Sets, reps and notes will remain with an “Exercise removed by owner” placeholder.';
  const everywhere = 'Deleting everywhere removes this exercise’s media from all of them.';
  test.each([
    [{}, 'Squat', 'Delete Squat?'],
    [{}, '', 'Delete this exercise?'],
    [new Error('offline'), 'Squat', 'Delete Squat?'],
    [
      { hasActiveSnapshots: true, ownWorkoutReferences: 1 },
      'Squat',
      `Copies of Squat are used in workouts.It is used in 1 of your workout.${remains}`,
    ],
    [
      { has_active_snapshots: true, own_workout_references: 3, external_workout_references: 1 },
      '',
      `Copies of this exercise are used in workouts.1 copied workout belongs to other users. ${everywhere}${remains}`,
    ],
    [
      { hasActiveSnapshots: true, externalWorkoutReferences: 2 },
      'Squat',
      `Copies of Squat are used in workouts.2 copied workouts belong to other users. ${everywhere}${remains}`,
    ],
  ])('after %j about "%s"', async (impact, name, text) => {
    await ask(impact, name);
    expect(texts()).toContain(text);
  });

  test('is asked anew when copies turn up after all', async () => {
    const body = { code: 'exercise_in_use', own_workout_references: 2, externalWorkoutReferences: 0 };
    deleteExercise.mockRejectedValueOnce(new ApiRequestError('refused', { status: 409, data: body }));
    await ask(new Error('offline'));
    await press('Delete');
    expect(texts()).toContain('It is used in 2 of your workouts.');
    expect(onClose).not.toHaveBeenCalled();
    await press('Delete everywhere');
    expect(deleteExercise.mock.calls).toEqual([
      ['1', { everywhere: false }],
      ['1', { everywhere: true }],
    ]);
    expect(onClose).toHaveBeenCalledTimes(1);
  });

  test('stays open when the server fails, and says so for a while', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    deleteExercise.mockRejectedValue(new ApiRequestError('failed', { status: 500, data: null }));
    await ask({});
    jest.useFakeTimers();
    await press('Delete');
    screen.getByText('Exercise could not be deleted.');
    act(() => jest.advanceTimersByTime(3000));
    jest.useRealTimers();
    expect(screen.queryByText('Exercise could not be deleted.')).toBeNull();
    expect(texts()).toContain('Delete Squat?');
    expect(onClose).not.toHaveBeenCalled();
  });
});
