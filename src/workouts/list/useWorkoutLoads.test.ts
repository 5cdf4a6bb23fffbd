/*
 * Follows one workout through the loads of the list screen: first drawing, coming back after a
 * while, pulling to refresh, and coming back after a new workout was made. The fake server reads
 * `workout` and `reps` at each request, so changing them plays the other phone.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { sentRequests, server } from '@/native/http/fake';
import { json } from '@/testing/answers';
import { beAway } from '@/testing/beAway';
import { startOver } from '@/testing/startOver';

import { useStore } from '../store';
import { useWorkoutLoads } from './useWorkoutLoads';

// Without navigation the screen counts as shown from the first render on.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

beforeEach(() => startOver());

it('shows what another phone has changed once somebody is back at the list that was left open, or pulls it', async () => {
  // The count stays 1 throughout, so the list's answer gives no hint that the repetitions have
  // changed.
  let workout = { id: 7, title: 'Legs', exerciseCount: 1 };
  let reps = 8;
  server.answer = ({ url }) => {
    if (url.includes('/api/workouts/?')) return json([workout]);
    if (!url.endsWith('/api/workouts/7/')) return json({}, 404);
    return json({ ...workout, exercises: [{ id: 70, reps, exercise: { id: 1, name: 'Squat' } }] });
  };
  const shown = () => {
    const { workouts, workoutExercisesById } = useStore.getState();
    return [workouts[0]?.title, workoutExercisesById[7]?.[0]?.reps];
  };
  const { result } = renderHook(useWorkoutLoads);
  result.current.needDetails('7');
  await waitFor(() => expect(shown()).toEqual(['Legs', 8]));

  workout = { ...workout, title: 'Leg Day' };
  reps = 10;
  beAway(2 * 3_600_000);
  await waitFor(() => expect(shown()).toEqual(['Leg Day', 10]));

  // The title stays the same here: only a new load of the details can bring the 12.
  reps = 12;
  await result.current.refresh();
  await waitFor(() => expect(shown()).toEqual(['Leg Day', 12]));

  // The list alone has to be asked for where only that has become longer.
  sentRequests.length = 0;
  // Marks the list as outdated, so that the next return asks for it whatever its age.
  result.current.expectWorkout('8');
  beAway(60_000);
  await waitFor(() => expect(sentRequests.some(({ url }) => url.includes('/api/workouts/?'))).toBe(true));
  expect(sentRequests.some(({ url }) => url.endsWith('/api/workouts/7/'))).toBe(false);
});
