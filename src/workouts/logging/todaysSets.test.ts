import { normalizeWorkoutExerciseItem } from '../records';
import { isAllDone, itemToday, setProgressOf, type Training } from './todaysSets';
import { normalizeSession } from './records';
import { withExerciseValue } from './sessionChanges';

const item = (id: number, sets = 3, done_sets?: number[]) =>
  normalizeWorkoutExerciseItem({ id, sets, done_sets, exercise: { id: 1 } });
/** What is done today of each exercise. */
const trained = (done: Record<number, number[]>, anewIds: string[] = []): Training => ({
  session: normalizeSession({
    sets: Object.entries(done).flatMap(([workoutExerciseId, numbers]) =>
      [1, 2, 3].map((setNumber) => ({ workoutExerciseId, setNumber, isCompleted: numbers.includes(setNumber) })),
    ),
  }),
  anewIds,
});

test('an exercise shows how many of its sets are done, in own workouts only', () => {
  const known = [item(11), item(12), { ...item(13), workoutExerciseId: undefined }];
  const training = trained({ 11: [1, 3] });
  expect(setProgressOf({ isOwner: true }, known, training)).toEqual({
    11: { completed: 2, total: 3 },
    12: { completed: 0, total: 3 },
  });
  expect(setProgressOf({}, [item(11, 2)], training)).toEqual({ 11: { completed: 1, total: 2 } });
  expect(setProgressOf({ isOwner: false }, known, training)).toEqual({});
});

test('what was done with a coach stands until it is trained once more', () => {
  const coached = [item(11, 3, [1, 2, 3])];
  const completed = (training: Training) => setProgressOf({}, coached, training)[11]!.completed;
  expect(completed(trained({ 11: [] }))).toBe(3);
  expect(completed(trained({ 11: [1] }))).toBe(1);
  expect(completed(trained({ 11: [] }, ['11']))).toBe(0);
});

test('a workout is done with the last set of all its exercises', () => {
  const items = [item(11), item(12)];
  expect(isAllDone(items, trained({ 11: [1, 2, 3], 12: [1, 2] }))).toBe(false);
  expect(isAllDone(items, trained({ 11: [1, 2, 3], 12: [1, 2, 3] }))).toBe(true);
  expect(isAllDone([...items, item(13, 0)], trained({ 11: [1, 2, 3], 12: [1, 2, 3] }))).toBe(true);
  expect(isAllDone([item(13, 0)], trained({}))).toBe(false);
});

test.each([
  ['told by the server', 's', '12 12 12 12'],
  // What it repeats of the workout may be older than the workout itself.
  ['made on the device', 'local:1:2026-03-05', undefined],
])("a session %s shows today's sets once they were changed", (_, sessionId, unchanged) => {
  const plan = item(11, 2);
  const sets = [1, 2, 3, 4].map((setNumber) => ({ workoutExerciseId: 11, setNumber, reps: 12 }));
  const session = normalizeSession({ sessionId, sets });
  const repsOf = (training: Training['session']) =>
    itemToday(plan, { session: training, anewIds: [] })
      .templateSets.map(({ reps }) => reps)
      .join(' ');
  expect(repsOf(session)).toBe(unchanged ?? '');
  expect(repsOf(withExerciseValue(session, '11', { setCount: 3, saveAsDefault: false }))).toBe('12 12 12');
  // Its session without a word of the server holds only what was ticked off since.
  expect(repsOf({ ...withExerciseValue(session, '11', { reps: 8, saveAsDefault: false }), sessionId: '' })).toBe('');
});
