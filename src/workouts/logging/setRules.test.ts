/*
 * Checks the plain rules for sets, rests and the open exercise, without a store or a server. Rows
 * are built from known sets or from a planned exercise, and the next open set is then found among
 * them. The rest tests hand in their times as numbers, so they don't depend on the clock.
 */
import { remainingRestSeconds } from '@/exercises/sets/rest';

import { normalizeWorkoutExerciseItem } from '../records';
import {
  buildInlineSetRows,
  canCompleteNextSet,
  exerciseSetRows,
  extendRest,
  firstWorkoutExerciseSelection,
  nextIncompleteSetNumber,
  startRest,
  toggleExpandedExercise,
  type InlineSetRow,
} from './setRules';

const row = (setNumber: number, reps: number, weightKg: number, isCompleted = false): InlineSetRow => ({
  workoutExerciseId: '7',
  setNumber,
  reps,
  weightKg,
  isCompleted,
  completedAt: isCompleted ? '2026-03-05T10:00:00Z' : null,
});
/**
 * Leaves out `completedAt`, which `exerciseSetRows` takes from the clock.
 */
const brief = (rows: InlineSetRow[]) =>
  rows.map(({ reps, weightKg, isCompleted }) => `${reps}×${weightKg}${isCompleted ? ' done' : ''}`);

describe('the rows of an exercise', () => {
  it('are the known ones of that exercise, and open ones between them', () => {
    // Two of these must not show: the 99 × 99 belongs to exercise '8', and set 9 lies beyond the
    // count of 3.
    const known = [row(2, 10, 25, true), { ...row(1, 99, 99), workoutExerciseId: '8' }, row(9, 1, 1)];
    expect(buildInlineSetRows('7', 3, 8, 20, known)).toEqual([row(1, 8, 20), row(2, 10, 25, true), row(3, 8, 20)]);
    // A negative count is raised to 0, so even the known rows stay out.
    expect(buildInlineSetRows('7', -1, 8, 20, known)).toEqual([]);
  });

  it.each([
    ['sets without values of their own', { sets: 3, templateSets: [[12, 30]] }, ['12×30', '8×20 done', '8×20']],
    ['more values than sets', { sets: 1, templateSets: [[12, 30], [10, 35]] }, ['12×30', '10×35 done']], // prettier-ignore
    ['neither', { sets: 0, templateSets: [] }, []],
  ])('come from the workout: %s', (_, { sets, templateSets }, expected) => {
    const item = normalizeWorkoutExerciseItem({
      id: 7,
      sets,
      reps: 8,
      weight_kg: 20,
      template_sets: templateSets.map(([reps, weight_kg], index) => ({ set_number: index + 1, reps, weight_kg })),
      exercise: { id: 1 },
    });
    // Set 5 has no row in any of the cases, and ticking it off adds none. With 1 set but two
    // values, the count is 2.
    expect(brief(exerciseSetRows(item, [2, 5]))).toEqual(expected);
  });

  it('say which set is next', () => {
    const rows = [row(1, 8, 20, true), row(2, 8, 20), row(3, 8, 20)];
    expect(nextIncompleteSetNumber(rows)).toBe(2);
    // The second argument says that a save is running, which blocks the next tick even while sets
    // are open.
    expect([canCompleteNextSet(rows, false), canCompleteNextSet(rows, true)]).toEqual([true, false]);
    expect(canCompleteNextSet(rows.slice(0, 1), false)).toBe(false);
  });
});

// Part of a second counts as a whole one: 90 − 30.9 leaves 59.1, which shows as 60. A negative
// duration starts as 0.
test.each([
  [90, 30.9, 60],
  [90, 89.5, 1],
  [90, 90, 0],
  [90, 4000, 0],
  [-5, 0, 0],
])('a rest of %d s has after %d s still %d s to run', (durationSec, passed, left) => {
  const rest = startRest('1', '7', durationSec, 1000);
  expect(remainingRestSeconds(rest, 1000 + passed * 1000)).toBe(left);
});

test('a rest grows by what is added, and never below nothing', () => {
  const rest = startRest('1', '7', 60, 1000);
  // 30 s are added by default: 60 + 30 = 90, and 20 s of them have passed.
  expect(remainingRestSeconds(extendRest(rest), 21_000)).toBe(70);
  expect(extendRest(rest, -90).durationSec).toBe(0);
});

test('one exercise is open at a time, and a second tap closes it', () => {
  const bench = { workoutId: '1', workoutExerciseId: '7' };
  const squat = { workoutId: '1', workoutExerciseId: '8' };
  expect([null, bench, squat].map((open) => toggleExpandedExercise(open, bench))).toEqual([bench, null, bench]);
});

test('only the first workout can open by itself, and only with an exercise that the server knows', () => {
  const workouts = [{ id: 1 }, { id: 2 }];
  const item = normalizeWorkoutExerciseItem({ id: 7, exercise: { id: 1 } });
  expect(firstWorkoutExerciseSelection(workouts, { 1: [item] })).toEqual({ workoutId: '1', workoutExerciseId: '7' });
  // The exercise belongs to the second workout, which isn't looked at.
  expect(firstWorkoutExerciseSelection(workouts, { 2: [item] })).toBeNull();
  expect(firstWorkoutExerciseSelection(workouts, { 1: [{ ...item, workoutExerciseId: undefined }] })).toBeNull();
  expect(firstWorkoutExerciseSelection([], {})).toBeNull();
});
