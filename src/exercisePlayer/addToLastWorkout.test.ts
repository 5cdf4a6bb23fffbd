import { router } from 'expo-router';

import { normalizeExercise } from '@/exercises/records';
import { useStore } from '@/workouts/store';

import { addToLastWorkout } from './addToLastWorkout';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const row = normalizeExercise({ id: 1, name: 'Row' });

it.each([
  ['opens the workout that an exercise was added to', true, 1],
  ['lets those alone who have gone elsewhere meanwhile', false, 0],
])('%s', async (_, isStillHere, opened) => {
  jest.mocked(router.push).mockClear();
  useStore.setState({ addExerciseToLastWorkout: async () => '7' });
  await addToLastWorkout(row, () => isStillHere);
  expect(router.push).toHaveBeenCalledTimes(opened);
});
