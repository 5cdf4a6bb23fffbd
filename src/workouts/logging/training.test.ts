/** @jest-environment node */
import { waitingActions } from '@/core/queue/state';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain } from '@/core/queue/store';
import { getActiveViewerScope, resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { json, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { useStore } from '../store';
import { loadTraining } from './loadTraining';
import { finishTraining, isTrained, markSets } from './markSets';
import { completeWorkout } from './completeAction';
import { createSetChanges } from './setChanges';
import { useWorkoutLoggingStore } from './store';
import { setProgressOf, trainingOf } from './todaysSets';
import { trainingDate } from './trainingDay';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

jest.mock('@/core/media/mediaCache', () => ({ prefetchMediaCache: () => {} }));

const service = useService('ana');
let stop: () => void;
beforeEach(async () => {
  stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
});
afterEach(() => stop());

/** A workout with two exercises of two sets, as the list has it. */
async function openNewWorkout() {
  const ana = await service.askAs('ana');
  const exercises = (await ana('GET /api/exercises/')).body.results.slice(0, 2) as { id: number }[];
  const { id } = (await ana('POST /api/workouts/', { title: 'Legs' })).body;
  const list = exercises.map((exercise) => ({ exercise_id: exercise.id, sets: 2, reps: 10, weight_kg: 40 }));
  await ana(`PUT /api/workouts/${id}/exercises/`, list);
  await useStore.getState().loadWorkoutExercises(id, { force: true });
  const items = useStore.getState().workoutExercisesById[id]!;
  const [first, second] = items.map(({ workoutExerciseId }) => ({
    workoutId: id,
    workoutExerciseId: workoutExerciseId!,
  }));
  const progress = () =>
    Object.values(setProgressOf({}, items, trainingOf(id, trainingDate()))).map(({ completed }) => completed);
  return { id, first: first!, second: second!, progress, ana };
}

/** The same person on another phone. */
async function changePhone(): Promise<void> {
  const viewer = Number(getActiveViewerScope().replace(/\D/g, ''));
  resetInMemoryAccountState();
  setActiveViewerScope(viewer);
}

test('what is ticked off is on record, there on another phone, and the last set finishes the workout', async () => {
  const { id, first, second, progress, ana } = await openNewWorkout();
  const done = async () => (await ana('POST /api/workout-sessions/', { workoutId: id })).body.effectiveSets;
  markSets(first, [1]);
  markSets(first, [1, 2]);
  expect(progress()).toEqual([2, 0]);
  await settle(50);
  expect((await done()).map((set: { isCompleted: boolean }) => set.isCompleted)).toEqual([true, true, false, false]);

  await changePhone();
  expect(progress()).toEqual([0, 0]);
  await loadTraining();
  expect(progress()).toEqual([2, 0]);
  await useStore.getState().loadWorkoutExercises(id);
  markSets(first, [2]);
  expect(progress()).toEqual([1, 0]);
  expect(markSets(second, [1, 2])).toBe(false);
  expect(markSets(first, [1, 2])).toBe(true);
  await settle(50);
  expect((await done()).every((set: { isCompleted: boolean }) => set.isCompleted)).toBe(true);
});

test.each([
  ['a set was taken away meanwhile', 1],
  ['another exercise has none yet', 0],
])('the last set of a workout leaves its end to the viewer where %s', async (_, setsOfSecond) => {
  const { id, first, second, ana } = await openNewWorkout();
  if (setsOfSecond > 0) createSetChanges(id, second.workoutExerciseId, () => {}).changeCount(-1);
  else {
    await ana(`PATCH /api/workouts/${id}/exercise-items/${second.workoutExerciseId}/`, { sets: 0 });
    await useStore.getState().loadWorkoutExercises(id, { force: true });
  }
  await settle(50);
  if (setsOfSecond > 0) expect(markSets(second, [1])).toBe(false);
  expect([markSets(first, [1, 2]), isTrained(id)]).toEqual([false, false]);
  await finishTraining(id);
  expect(isTrained(id)).toBe(true);
});

test('a workout that is finished in the player is ticked off in the list', async () => {
  const { id, progress } = await openNewWorkout();
  await loadTraining(id);
  await completeWorkout(id);
  expect(progress()).toEqual([2, 2]);
  await settle(50);
  await loadTraining(id);
  expect(progress()).toEqual([2, 2]);

  // The next start is without reception, and the list doesn't open at this workout.
  await changePhone();
  server.answer = () => {
    throw new NoAnswerError('network');
  };
  await useStore.getState().loadWorkoutExercises(id);
  await loadTraining();
  expect(progress()).toEqual([2, 2]);
});

test('an exercise that is added after the end, and finished as well, counts for the same day', async () => {
  const { id, ana } = await openNewWorkout();
  await finishTraining(id);
  await settle(50);
  const { exercises } = (await ana(`GET /api/workouts/${id}/`)).body;
  await ana(`PUT /api/workouts/${id}/exercises/`, [
    ...exercises.map(({ id: item, ...rest }: { id: string }) => ({ ...rest, workout_exercise_id: item })),
    { exercise_id: exercises[0].exercise_id, sets: 3, reps: 8, weight_kg: 20 },
  ]);
  await finishTraining(id);
  await settle(50);
  const { effectiveSets } = (await ana('POST /api/workout-sessions/', { workoutId: id })).body;
  expect(effectiveSets.map((set: { isCompleted: boolean }) => set.isCompleted)).toEqual(Array(7).fill(true));
});

test.each([
  ['opened again', [2, 1], [true, true, true, false]],
  ['added', [2, 2], [true, true, true, true, false]],
])("a set that is %s stays open, also where the workout's end gets through only later", async (what, shown, saved) => {
  const { id, first, second, progress, ana } = await openNewWorkout();
  markSets(first, [1, 2]);
  await settle(50);
  server.answer = (request) =>
    String(request.body).includes('complete') ? json({ detail: 'Busy.' }, 500) : service.handle(request);
  expect(markSets(second, [1, 2])).toBe(true);
  await settle(50);
  const { updateExercise } = useWorkoutLoggingStore.getState();
  if (what === 'added') await updateExercise(id, second.workoutExerciseId, { setCount: 3, saveAsDefault: false });
  else markSets(second, [1]);
  await settle(50);
  expect(progress()).toEqual(shown);

  server.answer = service.handle;
  await Promise.all(waitingActions().map((entry) => tryActionAgain(entry.id)));
  await settle(50);
  expect([waitingActions(), progress()]).toEqual([[], shown]);
  const { effectiveSets } = (await ana('POST /api/workout-sessions/', { workoutId: id })).body;
  expect(effectiveSets.map((set: { isCompleted: boolean }) => set.isCompleted)).toEqual(saved);
});
