import { act, renderHook } from '@testing-library/react';

import { normalizeWorkout, normalizeWorkoutExerciseItem, type WorkoutExerciseItem } from '../records';
import { useListLogging } from './listLogging';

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
