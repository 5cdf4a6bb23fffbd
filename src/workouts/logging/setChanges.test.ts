/** @jest-environment node */
import { clearJsonCache } from '@/core/cache/jsonCache';
import { refreshConnectivity } from '@/core/connectivity';
import { waitingActions } from '@/core/queue/state';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { NoAnswerError } from '@/native/http/types';
import { settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { useStore } from '../store';
import { markSets } from './markSets';
import { createSetChanges } from './setChanges';
import { exerciseSetRows } from './setRules';
import { useWorkoutLoggingStore } from './store';
import { itemToday, setCountToday, trainingOf } from './todaysSets';
import { trainingDate } from './trainingDay';

// The fake lifecycle stays 'active' and never calls a subscriber, so no change of the app's state
// can come into the middle of a test.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));
jest.mock('@/core/media/mediaCache', () => ({ prefetchMediaCache: () => {} }));

const service = useService('ana');
beforeEach(() => {
  // Answers are lost on purpose here, and what is logged about that on these two levels stays out
  // of the test output.
  for (const level of ['warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
});

/** A new workout with one exercise, as it shows in the list. */
async function openExercise(planned: number) {
  const ana = await service.askAs('ana');
  const [exercise] = (await ana('GET /api/exercises/')).body.results;
  const { id } = (await ana('POST /api/workouts/', { title: 'Legs' })).body;
  const values = { reps: 10, weight_kg: 40 };
  await ana(`PUT /api/workouts/${id}/exercises/`, [{ exercise_id: exercise.id, sets: planned, ...values }]);
  // Both loads must come before `createSetChanges` is used: `changeCount` does nothing while the
  // store doesn't hold the exercise.
  await useStore.getState().loadWorkoutExercises(id, { force: true });
  await useWorkoutLoggingStore.getState().loadSession(id);
  // A function, so that each call reads the list as it stands after the latest change and not as
  // it was first loaded.
  const item = () => useStore.getState().workoutExercisesById[id]![0]!;
  return { ana, id, item, itemId: item().workoutExerciseId! };
}

/** Once the device is back, and all that waited has reached the server. */
async function sendAll(): Promise<void> {
  await refreshConnectivity();
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  // Ends as soon as nothing waits. The limit of 100 rounds keeps an action that stays in the queue
  // from holding up the test for good.
  for (let round = 0; waitingActions().length > 0 && round < 100; round++) await settle(50);
  stop();
}

it.each([
  ['planned ones', 3],
  ['those of a new exercise', 0],
])('sets that were added without reception stay beside %s, whatever is changed then', async (_, planned) => {
  const { ana, id, item, itemId } = await openExercise(planned);
  // The rows as the workout plans them: the empty list means that none is ticked off.
  const shown = () => exerciseSetRows(item(), []).map(({ reps, weightKg }) => `${reps} × ${weightKg}`);
  const inPlayer = () => useWorkoutLoggingStore.getState().sessionsByWorkoutId[id]!.exerciseSummaries[itemId];

  // From here on no request gets an answer, so whatever shows comes from the device alone.
  server.answer = () => {
    throw new NoAnswerError('network');
  };
  const sets = createSetChanges(id, itemId, () => {});
  // Three taps add a set and one takes it away: 3 planned sets become 5, and none become 2.
  const last = planned + 2;
  // As fast as one can tap, and one too many.
  for (const step of [1, 1, 1, -1] as const) sets.changeCount(step);
  await settle(50);
  // Being without reception is no error to show: the changes just wait.
  expect([shown().length, useStore.getState().workoutSyncError]).toEqual([planned + 2, null]);
  sets.enter({ setNumber: 1, reps: 10, weightKg: 40 }, { weightKg: 42.5 });
  sets.enter({ setNumber: last, reps: 10, weightKg: 40 }, { reps: 8 });
  // Saves both sets now. Otherwise each would wait for the delay that `enter` starts with every
  // change.
  sets.saveAll();
  await settle(50);
  // For 5 sets the middle is three times '10 × 40'; for 2 sets it is empty, and just the two
  // changed ones remain.
  const wanted = ['10 × 42.5', ...Array<string>(last - 2).fill('10 × 40'), '8 × 40'];
  expect(shown()).toEqual(wanted);
  expect(inPlayer()).toMatchObject({ setCount: last });

  server.answer = service.handle;
  await sendAll();
  // Both are forced, so that the comparison is with what the server now tells and not with what
  // the store already held.
  await useStore.getState().loadWorkoutExercises(id, { force: true });
  await useWorkoutLoggingStore.getState().loadSession(id, { force: true });
  expect(shown()).toEqual(wanted);
  expect(inPlayer()).toMatchObject({ setCount: last });
  // So that another phone, or the next whole list, knows of them too.
  expect((await ana(`GET /api/workouts/${id}/`)).body.exercises[0]).toMatchObject({
    sets: last,
    template_sets: { length: last },
  });
});

it('a set that is added before the server has told of today leaves the others as they are planned', async () => {
  const { ana, id, item, itemId } = await openExercise(2);
  // Set 2 gets values that differ from the exercise's 10 × 40, so that it shows below which of the
  // two a new set repeats.
  await ana(`PUT /api/workouts/${id}/exercise-items/${itemId}/template-sets/2/`, { reps: 8, weight_kg: 45 });
  await useStore.getState().loadWorkoutExercises(id, { force: true });
  // Forgets the session in the store, in the account's memory and in the cache. Then only the list
  // is loaded again, so nothing is known of today but the plan.
  useWorkoutLoggingStore.setState({ sessionsByWorkoutId: {} });
  resetInMemoryAccountState();
  await clearJsonCache();
  await useStore.getState().loadWorkoutExercises(id, { force: true });
  server.answer = () => {
    throw new NoAnswerError('network');
  };
  createSetChanges(id, itemId, () => {}).changeCount(1);
  await settle(50);
  const today = itemToday(item(), trainingOf(id, trainingDate()));
  // The third set repeats the second with its 8 × 45, and the first two keep what was planned for
  // each.
  expect(today.templateSets.map(({ reps, weightKg }) => `${reps} × ${weightKg}`)).toEqual([
    '10 × 40',
    '8 × 45',
    '8 × 45',
  ]);
});

it.each([
  ['the answer to its removal is lost', 'PUT', 'exercise-items'],
  ['it is still being ticked off, and that answer is lost', 'POST', 'session-sets'],
])('a removed set stays away where %s', async (_, method, path) => {
  const { id, item, itemId } = await openExercise(3);
  // Today's count, which may differ from the number that the workout plans.
  const count = () => setCountToday(item(), trainingOf(id, trainingDate()));
  const exercise = { workoutId: id, workoutExerciseId: itemId };
  // The queue runs while the set is removed, so that requests are already on their way when the
  // next change comes.
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  let hasLost = false;
  server.answer = async (request) => {
    // The service handles the request before its answer is thrown away: the server has made the
    // change, but the device doesn't know. Only the first match is lost, so the next attempt gets
    // through.
    const answer = await service.handle(request);
    if (hasLost || request.method !== method || !request.url.includes(path)) return answer;
    hasLost = true;
    await new Promise((resolve) => setTimeout(resolve, 50));
    throw new NoAnswerError('timeout');
  };
  markSets(exercise, [3]);
  // Lets the tick of set 3 go out first. Its lost answer takes another 50 ms, so in the second
  // case the removal falls into that gap.
  await new Promise((resolve) => setTimeout(resolve, 10));
  createSetChanges(id, itemId, () => {}).changeCount(-1);
  await settle(0);
  // Gathers each different count that the store passes through. Were the set to come back for a
  // moment, a 3 would stay in here, even if the end result were right.
  const counts = new Set([count()]);
  const unsubscribe = useWorkoutLoggingStore.subscribe(() => counts.add(count()));
  await settle(50);
  stop();
  await sendAll();
  await useWorkoutLoggingStore.getState().loadSession(id, { force: true });
  unsubscribe();
  expect([...counts]).toEqual([2]);
  // `hasLost` shows that an answer was really lost; without it a case could pass though its
  // request was never sent.
  expect([hasLost, useStore.getState().workoutSyncError]).toEqual([true, null]);
});

it.each([
  ['all sets', [50, 50]],
  ['one set', [50, 45]],
])(
  'the weight that was last entered, for %s, holds, though the one before gets through later',
  async (last, weights) => {
    const { ana, id, itemId } = await openExercise(2);
    const stop = startOutboxAutoFlush();
    await reloadOutboxForViewer();
    let hasLost = false;
    server.answer = async (request) => {
      // Unlike a lost answer, this PUT never reaches the service. It has to be sent again, by
      // which time the other change may have overtaken it.
      if (hasLost || request.method !== 'PUT') return service.handle(request);
      hasLost = true;
      throw new NoAnswerError('network');
    };
    const changes = [
      () => useStore.getState().saveWorkoutExerciseTemplateSet(id, itemId, 2, { reps: 10, weightKg: 45 }),
      () => useWorkoutLoggingStore.getState().updateExercise(id, itemId, { weightKg: 50, saveAsDefault: false }),
    ];
    // As listed, 45 for set 2 comes first and 50 for all sets last, which gives 50 and 50. Turned
    // round, 45 comes last and holds for set 2 alone: 50 and 45.
    for (const change of last === 'all sets' ? changes : changes.reverse()) {
      await change();
      await settle(50);
    }
    stop();
    await sendAll();
    // Asks the service directly, so that the weights are the server's own and not what the store
    // shows.
    const { effectiveSets } = (await ana('POST /api/workout-sessions/', { workoutId: id })).body;
    expect(effectiveSets.map((set: { weightKg: number }) => set.weightKg)).toEqual(weights);
  },
);
