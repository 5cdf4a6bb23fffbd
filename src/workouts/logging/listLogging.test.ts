import { act, renderHook } from '@testing-library/react';

import { normalizeWorkout, normalizeWorkoutExerciseItem, type WorkoutExerciseItem } from '../records';
import { setProgressOf, useListLogging } from './listLogging';

const item = (id: number, sets = 3) => normalizeWorkoutExerciseItem({ id, sets, exercise: { id: 1 } });
const workouts = [normalizeWorkout({ id: 1 }), normalizeWorkout({ id: 2 })];
const open = (workoutExercisesById: Record<string, WorkoutExerciseItem[]>) =>
  renderHook((props) => useListLogging({ isLoggedIn: true, workouts, ...props }), {
    initialProps: { workoutExercisesById },
  });

test('the first exercise opens by itself, once', () => {
  const list = open({ 2: [item(21)] });
  expect(list.result.current.expanded).toBeNull();
  list.rerender({ workoutExercisesById: { 1: [item(11)] } });
  expect(list.result.current.expanded).toEqual({ workoutId: '1', workoutExerciseId: '11' });
  act(() => list.result.current.loggerProps.onCollapse());
  list.rerender({ workoutExercisesById: { 1: [item(12)] } });
  expect(list.result.current.expanded).toBeNull();
});

test('who has opened an exercise is not taken to another', () => {
  const list = open({ 2: [item(21)] });
  const pressed = { workoutId: '2', workoutExerciseId: '21' };
  act(() => list.result.current.toggle(pressed));
  act(() => list.result.current.toggle(pressed));
  list.rerender({ workoutExercisesById: { 1: [item(11)] } });
  expect(list.result.current.expanded).toBeNull();
});

test('an exercise shows how many of its sets are done, in own workouts only', () => {
  const done = { 11: [1, 3] };
  const known = [item(11), item(12), { ...item(13), workoutExerciseId: undefined }];
  expect(setProgressOf({ isOwner: true }, known, done)).toEqual({
    11: { completed: 2, total: 3 },
    12: { completed: 0, total: 3 },
  });
  expect(setProgressOf({}, [item(11, 2)], done)).toEqual({ 11: { completed: 1, total: 2 } });
  expect(setProgressOf({ isOwner: false }, known, done)).toEqual({});

  // With a coach, until something else is ticked off here.
  const coached = [item(11), item(12)].map((one) => ({ ...one, doneSets: [1, 2, 3] }));
  expect(setProgressOf({}, coached, { 11: [1] })).toEqual({
    11: { completed: 1, total: 3 },
    12: { completed: 3, total: 3 },
  });
});
