/** @jest-environment node */
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { finishTraining } from './logging/markSets';
import { createSetChanges } from './logging/setChanges';
import { setCountOf } from './logging/setRules';
import { useWorkoutLoggingStore } from './logging/store';
import { setCountToday, trainingOf } from './logging/todaysSets';
import { trainingDate } from './logging/trainingDay';
import { workoutExercisePayload } from './records';
import { useStore } from './store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const service = useService('ana');
const store = useStore.getState;

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

it.each([
  ['that workout', (workoutId: string, id: string) => store().addExerciseToWorkout(workoutId, id)],
  ['the last one', (_: string, id: string) => store().addExerciseToLastWorkout(id)],
])('an exercise that joins %s while its list is being saved stays in it', async (_, join) => {
  await store().loadWorkouts();
  const { id } = store().workouts[0]!;
  await store().loadWorkoutExercises(id);
  const before = store().workoutExercisesById[id]!.map((item) => item.id);

  let letThrough = () => {};
  const held = new Promise<void>((resolve) => (letThrough = resolve));
  server.answer = async (request) => {
    if (request.method === 'PUT') await held;
    return service.handle(request);
  };
  const saving = store().changeWorkoutExercises(id, (items) => items.map(workoutExercisePayload));
  const joining = join(id, before[0]!);
  await settle(200);
  letThrough();
  await Promise.all([saving, joining]);
  await store().loadWorkoutExercises(id, { force: true });
  expect(store().workoutExercisesById[id]!.map((item) => item.id)).toEqual([...before, before[0]]);
});

it.each([
  ['blank', () => store().createBlankWorkout('Twice?')],
  ['copied', () => store().copyWorkout(store().workouts[0]!.id, 'ana')],
])('a %s workout is made once, though its answer was lost', async (_, make) => {
  await store().loadWorkouts();
  const before = store().workoutsTotalCount;
  let isLost = false;
  server.answer = async (request) => {
    const answer = await service.handle(request);
    if (request.method !== 'POST' || isLost) return answer;
    isLost = true;
    throw new NoAnswerError('network');
  };
  await make();
  await store().loadWorkouts();
  expect(store().workoutsTotalCount).toBe(before + 1);
});

it('a workout of picked exercises is made, though the server does not say what is in it', async () => {
  await store().loadWorkouts();
  await store().loadWorkoutExercises(store().workouts[0]!.id);
  const picked = store()
    .workoutExercisesById[store().workouts[0]!.id]!.slice(0, 2)
    .map(({ id }) => id);
  picked.forEach(store().toggleExerciseSelection);
  server.answer = async (request) => {
    const answer = await service.handle(request);
    return request.method === 'PUT' ? { status: 204, body: '' } : answer;
  };
  await store().createWorkoutFromSelection();
  await settle(200);
  expect(store().workoutSyncError).toBeNull();
  const [made] = store().workouts;
  expect(store().workoutExercisesById[made!.id]!.map(({ id }) => id)).toEqual(picked);
});

it('a title and a deletion hold though only their answers were lost', async () => {
  await store().createBlankWorkout('Legs');
  const { id } = store().workouts[0]!;
  const lost = new Set<string>();
  server.answer = async (request) => {
    const answer = await service.handle(request);
    if (!['PATCH', 'DELETE'].includes(request.method) || lost.has(request.method)) return answer;
    lost.add(request.method);
    throw new NoAnswerError('network');
  };
  const failed = jest.spyOn(console, 'error').mockImplementation(() => {});
  await store().renameWorkout(id, 'Leg Day');
  await settle(200);
  expect(store().workouts[0]!.title).toBe('Leg Day');
  await store().deleteWorkout(id);
  await settle(200);
  expect(store().workouts.map(({ title }) => title)).not.toContain('Leg Day');
  expect([...lost]).toEqual(['PATCH', 'DELETE']);
  expect([store().workoutSyncError, failed.mock.calls]).toEqual([null, []]);
});

it('keeps whom another phone has mentioned while somebody chose', async () => {
  await store().createBlankWorkout('Shared');
  const { id } = store().workouts[0]!;
  const ask = await service.askAs('ana');
  await ask(`PUT /api/workouts/${id}/mentions/`, { usernames: ['ben', 'kofi'] });
  await store().mentionInWorkout(id, ['coach'], ['kofi']);
  expect(store().workouts[0]!.mentionedUsernames).toEqual(['ben', 'coach']);
  expect((await ask(`GET /api/workouts/${id}/`)).body).toMatchObject({ mentionedUsernames: ['ben', 'coach'] });
  await store().deleteWorkout(id);
});

it('a workout that is finished again has its newest sets done, too', async () => {
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  await store().loadWorkouts();
  const { id } = store().workouts.find(({ title }) => title === 'Legs')!;
  await store().loadWorkoutExercises(id);
  const { loadSession, updateExercise } = useWorkoutLoggingStore.getState();
  const done = async () => {
    await settle(100);
    return (await loadSession(id, { force: true })).sets.map(({ isCompleted }) => isCompleted);
  };
  await loadSession(id);
  await finishTraining(id);
  expect(new Set(await done())).toEqual(new Set([true]));
  await updateExercise(id, store().workoutExercisesById[id]![0]!.workoutExerciseId!, {
    setCount: 9,
    saveAsDefault: false,
  });
  expect(await done()).toContain(false);
  await finishTraining(id);
  expect(await done()).not.toContain(false);
  stop();
});

it('fewer sets than planned are all of today, and the workout keeps its own', async () => {
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  await store().loadWorkouts();
  const { id } = store().workouts.find(({ title }) => title === 'Push Day')!;
  await store().loadWorkoutExercises(id);
  const item = () => store().workoutExercisesById[id]![0]!;
  const { workoutExerciseId = '' } = item();
  const { loadSession, updateExercise } = useWorkoutLoggingStore.getState();
  /** Planned and today's, at once and as the server has them. */
  const counts = async () => {
    const now = () => [setCountOf(item()), setCountToday(item(), trainingOf(id, trainingDate()))];
    const shown = now();
    await settle(100);
    await Promise.all([store().loadWorkoutExercises(id, { force: true }), loadSession(id, { force: true })]);
    expect(now()).toEqual(shown);
    return shown;
  };
  await loadSession(id);
  const { changeCount } = createSetChanges(id, workoutExerciseId, () => {});
  expect(await counts()).toEqual([3, 3]);
  await updateExercise(id, workoutExerciseId, { setCount: 2, saveAsDefault: false });
  expect(await counts()).toEqual([3, 2]);
  changeCount(-1);
  expect(await counts()).toEqual([3, 1]);
  changeCount(1);
  changeCount(1);
  expect(await counts()).toEqual([3, 3]);
  changeCount(1);
  expect(await counts()).toEqual([4, 4]);
  changeCount(-1);
  expect(await counts()).toEqual([3, 3]);
  stop();
});
