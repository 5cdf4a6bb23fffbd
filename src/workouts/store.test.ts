import { waitFor } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { cacheKeyForRequest, clearJsonCache, writeJsonCache } from '@/core/cache/jsonCache';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { saveWorkout } from '@/exercises/localWorkouts';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';
import { forgetDatabases } from '@/native/sqlite/fake';
import { settle } from '@/testing/answers';

import { workoutExercisePayload, type WorkoutItemPayload } from './records';
import { useStore } from './store';

const LIST = '/api/workouts/?page_size=10';
const DETAIL = '/api/workouts/7/';
const MINUTE = 60_000;
const store = useStore.getState;
const lost = () => {
  throw new NoAnswerError('network');
};
class Refusal {
  constructor(readonly status: number) {}
}

// A server with one workout, number 7.
type Item = WorkoutItemPayload & { id: number };
let title: string;
let items: Item[];
let lastId: number;
/** What happens to a request on its way; what it gives is the answer, in place of the server's own. */
let onTheWay: (request: string) => unknown;

const newItem = (exercise: string): Item => ({ id: ++lastId, exercise: { id: exercise, name: exercise } });

function change(request: string, body: never): void {
  const [, itemId] = /exercise-items\/(\d+)/.exec(request) ?? [];
  if (itemId) {
    const targets: object = body;
    items = items.map((item) => (item.id === Number(itemId) ? { ...item, ...targets } : item));
  } else if (request.includes('add_exercises')) {
    const { exerciseIds }: { exerciseIds: string[] } = body;
    items = [...items, ...exerciseIds.map(newItem)];
  } else if (request.includes('remove_exercises')) {
    const { workout_exercise_ids: ids }: { workout_exercise_ids: unknown[] } = body;
    items = items.filter(({ id }) => !ids.includes(id));
  } else if (request.startsWith('PUT')) {
    const list: { workout_exercise_id?: string; exercise_id: string; notes?: string }[] = body;
    items = list.map(({ workout_exercise_id: id, exercise_id, notes }) => ({
      ...(items.find((item) => String(item.id) === id) ?? newItem(exercise_id)),
      notes,
    }));
  } else if (request.startsWith('PATCH')) {
    ({ title } = body);
  }
}

server.answer = async ({ method, url, body }): Promise<HttpAnswer> => {
  const request = `${method} ${url.replace(BASE_URL, '')}`;
  const instead = await onTheWay(request);
  if (instead instanceof Refusal) return { status: instead.status, body: '{}' };
  if (instead) return { status: 200, body: JSON.stringify(instead) };
  if (body) change(request, JSON.parse(body as string) as never);
  const workout = { id: 7, title, exerciseCount: items.length };
  const answer = url.includes('page_size') ? { count: 1, results: [workout] } : { ...workout, exercises: items };
  return { status: 200, body: JSON.stringify(answer) };
};

const requests = () => sentRequests.map(({ method, url }) => `${method} ${url.replace(BASE_URL, '')}`);
const shownNames = () => store().workoutExercisesById['7']?.map(({ name }) => name);

/** Holds back what matches until it is let through, or lost. */
function holdBack(pattern: RegExp) {
  let letThrough = () => {};
  let lose = () => {};
  const held = new Promise<void>((resolve, reject) => {
    letThrough = resolve;
    lose = () => reject(new NoAnswerError('network'));
  });
  held.catch(() => {});
  onTheWay = (request) => pattern.test(request) && held;
  return { letThrough, lose };
}

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
  resetInMemoryAccountState();
  await clearJsonCache();
  title = 'Legs';
  lastId = 0;
  items = [newItem('squat'), newItem('squat'), newItem('plank')];
  onTheWay = () => {};
  sentRequests.length = 0;
});
afterAll(forgetDatabases);

describe('loading', () => {
  /** Keeps an answer on the device that came some minutes ago. */
  const keepFor = async (minutes: number, path: string, answer: unknown) => {
    const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - minutes * MINUTE);
    await writeJsonCache(cacheKeyForRequest(path), answer, 60 * MINUTE);
    now.mockRestore();
  };

  it.each([
    ['asks nobody while the kept list is young enough', { maxAgeMs: 5 * MINUTE }, 1, 0],
    ['asks when it is older', { maxAgeMs: 5 * MINUTE }, 6, 1],
    ['asks who names no limit', {}, 1, 1],
    ['asks when it must', { maxAgeMs: 5 * MINUTE, force: true }, 1, 1],
  ])('%s, and shows that at once', async (_, options, minutes, count) => {
    await keepFor(minutes, LIST, [{ id: 7, title: 'Kept' }]);
    const { letThrough } = holdBack(/GET/);
    const load = store().loadWorkouts(options);
    await settle();
    expect(store()).toMatchObject({ workouts: [{ id: '7', title: 'Kept' }], isLoadingWorkouts: count > 0 });
    letThrough();
    await load;
    expect(store()).toMatchObject({ workouts: [{ title: count ? 'Legs' : 'Kept' }], isLoadingWorkouts: false });
    expect(requests()).toHaveLength(count);
  });

  it('shows the kept list only with its kept exercises, and asks anew for old ones', async () => {
    await keepFor(61, LIST, [{ id: 7, title: 'Kept' }]);
    await keepFor(61, DETAIL, { id: 7, exercises: [newItem('bench')] });
    const shown: unknown[] = [];
    const stop = useStore.subscribe(({ workouts }) => workouts.length > 0 && shown.push(shownNames()));
    await store().loadWorkouts({ maxAgeMs: 5 * MINUTE });
    await waitFor(() => expect(shown.at(-1)).toEqual(['squat', 'squat', 'plank']));
    stop();
    expect(shown[0]).toEqual(['bench']);
  });

  it('shows what the player stored on the device when there is nothing else', async () => {
    await saveWorkout({ id: '9', title: 'Stored', exercises: [{}] });
    onTheWay = lost;
    await store().loadWorkouts();
    expect(store()).toMatchObject({ workouts: [{ id: '9', title: 'Stored' }], workoutsTotalCount: 1 });
    onTheWay = () => {};
    await store().loadWorkouts();
    await store().loadWorkouts();
    expect(store().workouts.map(({ id }) => id)).toEqual(['7']);
    onTheWay = lost;
    await store().loadWorkouts();
    expect(store().workouts.map(({ id }) => id)).toEqual(['7']);
  });

  it('keeps the pages below for who has scrolled there, and takes over exercises that come with the list', async () => {
    const workouts = ['1', '2', '3', '4', '5'].map((id) => ({
      id,
      exercises: [{ exercise: { id, name: `of ${id}` } }],
    }));
    const pages: Record<string, [first: number, end: number, next: string | null]> = {
      [LIST]: [0, 2, '/more'],
      '/more': [1, 4, '/rest'],
    };
    onTheWay = (request) => {
      const [first, end, next] = pages[request.slice('GET '.length)]!;
      return { count: 5, next, results: workouts.slice(first, end) };
    };
    await store().loadWorkouts();
    await store().loadMoreWorkouts();
    await store().loadWorkouts();
    expect(store()).toMatchObject({ workoutsTotalCount: 5, workoutsNextPage: '/rest', isLoadingMoreWorkouts: false });
    expect(store().workouts.map(({ id }) => id)).toEqual(['1', '2', '3', '4']);
    expect(store().workoutExercisesById).toMatchObject({ 1: [{ name: 'of 1' }], 2: [{ name: 'of 2' }] });
  });

  it('loads several workouts once each, and none that is known', async () => {
    await store().loadWorkoutExercisesBatch(['7', ' 7 ', '']);
    await store().loadWorkoutExercisesBatch(['7']);
    expect(requests()).toEqual([`GET ${DETAIL}`]);
    await store().loadWorkoutExercisesBatch(['7'], { force: true });
    expect(requests()).toHaveLength(2);
    expect(store()).toMatchObject({ workoutLoadingById: { 7: false } });
  });

  it('drops a workout that was deleted elsewhere', async () => {
    onTheWay = (request) => (request.includes('page_size') ? [{ id: 7 }, { id: 8 }] : undefined);
    await store().loadWorkouts();
    onTheWay = (request) => (request.includes('workouts/8') ? new Refusal(404) : undefined);
    await store().loadWorkoutExercisesBatch(['7', '8']);
    expect(store()).toMatchObject({ workouts: [{ id: '7' }], workoutsTotalCount: 1 });
  });

  it('lets a slow workout hold up none of the others', async () => {
    holdBack(/workouts\/8/);
    void store().loadWorkoutExercisesBatch(['8', '7']);
    await waitFor(() => expect(shownNames()).toEqual(['squat', 'squat', 'plank']));
  });
});

describe('an edit', () => {
  beforeEach(async () => {
    await store().loadWorkouts();
    await store().loadWorkoutExercises('7');
    sentRequests.length = 0;
  });
  const swapLastTwo = () => {
    const [first, second, third] = store().workoutExercisesById['7']!;
    return store().reorderWorkoutExercises(
      '7',
      [first!, third!, second!].map((item, order) => ({ ...item, order })),
    );
  };

  it('that fails takes only itself back, and says so', async () => {
    const { lose } = holdBack(/add_exercises/);
    store().toggleExerciseSelection('row');
    await store().addExercisesToWorkout('7');
    await store().removeExercisesFromWorkout('7', ['3']);
    expect(shownNames()).toEqual(['squat', 'squat', 'Exercise']);
    lose();
    await settle();
    expect(shownNames()).toEqual(['squat', 'squat']);
    expect(store().workoutSyncError).toMatch('Could not sync added exercises.');
    expect(items.map(({ id }) => id)).toEqual([1, 2]);
  });

  it('leaves the other exercises as they are, so that nobody has to draw them again', async () => {
    const before = store().workoutExercisesById['7']!;
    const saving = swapLastTwo();
    const shown = store().workoutExercisesById['7']!;
    await saving;
    const after = store().workoutExercisesById['7']!;
    expect([after[0] === before[0], after[1] === shown[1], after[2] === shown[2]]).toEqual([true, true, true]);
  });

  it('is not shown as saved when the app is closed in the middle of it', async () => {
    holdBack(/POST/);
    store().toggleExerciseSelection('row');
    await store().addExercisesToWorkout('7');
    expect(shownNames()).toEqual(['squat', 'squat', 'plank', 'Exercise']);
    await settle();
    resetInMemoryAccountState();
    sentRequests.length = 0;

    const { letThrough } = holdBack(/GET/);
    const loads = [store().loadWorkouts({ maxAgeMs: 5 * MINUTE })];
    loads.push(store().loadWorkoutExercises('7', { maxAgeMs: 60 * MINUTE }));
    await settle();
    expect(shownNames()).toEqual(['squat', 'squat', 'plank']);
    expect(requests().sort()).toEqual([`GET ${DETAIL}`, `GET ${LIST}`]);
    letThrough();
    await Promise.all(loads);
  });

  it('is over before anybody else gets the list of exercises or replaces it', async () => {
    const { letThrough } = holdBack(/POST/);
    store().toggleExerciseSelection('row');
    await store().addExercisesToWorkout('7');
    const detail = store().fetchWorkoutDetail('7');
    const change = store().changeWorkoutExercises('7', (list) =>
      list.map((item, order) => ({ ...workoutExercisePayload(item, order), notes: 'Deep' })),
    );
    await settle();
    expect(requests()).toEqual([`POST ${DETAIL}add_exercises/`]);
    letThrough();
    await change;
    expect(items.map(({ id, notes }) => [id, notes])).toEqual([1, 2, 3, 4].map((id) => [id, 'Deep']));
    expect((await detail).exercises).toEqual(items);
  });

  it('of the order keeps two of the same exercise apart', async () => {
    const [first, second, plank] = store().workoutExercisesById['7']!;
    await store().reorderWorkoutExercises(
      '7',
      [plank!, second!, first!].map((item, order) => ({ ...item, order })),
    );
    expect(items.map(({ id }) => id)).toEqual([3, 2, 1]);
    expect(store().workoutExercisesById['7']!.map((item) => item.workoutExerciseId)).toEqual(['3', '2', '1']);
  });

  it.each([[[]], [['lunge']]])(
    'that fails to add brings the picked exercises back, unless %j are picked',
    async (picked) => {
      onTheWay = (request) => (request.includes('POST') ? lost() : undefined);
      store().toggleExerciseSelection('row');
      await store().addExercisesToWorkout('7');
      expect(store().selectedExerciseIds).toEqual([]);
      picked.forEach(store().toggleExerciseSelection);
      await settle();
      expect(store()).toMatchObject({ selectedExerciseIds: picked.length > 0 ? picked : ['row'] });
      expect(store().workoutSyncError).toMatch('Could not sync added exercises.');
      expect(shownNames()).toEqual(['squat', 'squat', 'plank']);
    },
  );

  it('of a new workout waits until that has its id', async () => {
    resetInMemoryAccountState();
    const { letThrough } = holdBack(/POST/);
    store().toggleExerciseSelection('row');
    await store().createWorkoutFromSelection();
    const { id, title: shownTitle } = store().workouts[0]!;
    expect([shownTitle, store().workoutsTotalCount]).toEqual(['Workout 1', 1]);
    await store().renameWorkout(id, ' Mine ');
    expect(store().workouts[0]).toMatchObject({ id, title: 'Mine', exerciseCount: 1 });
    letThrough();
    await settle();
    expect(requests().slice(0, 3)).toEqual(['POST /api/workouts/', `PUT ${DETAIL}exercises/`, `PATCH ${DETAIL}`]);
    expect([title, shownNames()]).toEqual(['Mine', ['row']]);
    expect(store().workoutExercisesById[id]).toBeUndefined();
  });

  it('that removes exercises names them as the server did', async () => {
    await store().removeExercisesFromWorkout('7', ['1', '3']);
    await settle();
    expect(items.map(({ id }) => id)).toEqual([2]);
  });

  it('of an exercise’s name shows in every place that it has', () => {
    store().renameExercise('squat', 'Deep squat');
    expect(shownNames()).toEqual(['Deep squat', 'Deep squat', 'plank']);
  });

  it('that the server refuses brings a deleted workout back and says so', async () => {
    const { lose } = holdBack(/DELETE/);
    await store().deleteWorkout('7');
    expect(store()).toMatchObject({ workouts: [], workoutsTotalCount: 0, workoutExercisesById: {} });
    lose();
    await settle();
    expect(store()).toMatchObject({ workouts: [{ id: '7' }], workoutsTotalCount: 1 });
    expect(store().workoutSyncError).toBe('Could not remove the workout. It is back in your list.');
    expect(shownNames()).toHaveLength(3);
  });

  it('that deletes a workout ends whatever still asks for it', async () => {
    const { letThrough } = holdBack(/GET/);
    const load = store().loadWorkoutExercises('7', { force: true });
    await settle();
    await store().deleteWorkout('7');
    letThrough();
    await load;
    expect(requests().filter((request) => request.endsWith(DETAIL))).toEqual([`GET ${DETAIL}`, `DELETE ${DETAIL}`]);
  });

  it('that makes a workout without its exercises leaves nothing behind', async () => {
    onTheWay = (request) => (request.startsWith('PUT') ? lost() : undefined);
    store().toggleExerciseSelection('row');
    await store().createWorkoutFromSelection();
    const load = store().loadWorkoutExercises(store().workouts[0]!.id, { force: true });
    await settle();
    const made = [...new Set(requests())].slice(0, 3);
    expect(made).toEqual(['POST /api/workouts/', `PUT ${DETAIL}exercises/`, `DELETE ${DETAIL}`]);
    await load;
    expect(requests().filter((request) => request.includes('optimistic'))).toEqual([]);
    expect(store()).toMatchObject({ selectedExerciseIds: ['row'], workoutsTotalCount: 1 });
  });

  it('never reaches the server in the name of the next viewer', async () => {
    const { letThrough } = holdBack(/PATCH/);
    const edits = [store().renameWorkout('7', 'Mine'), store().removeExercisesFromWorkout('7', ['1']), swapLastTwo()];
    await settle();
    resetInMemoryAccountState();
    letThrough();
    await Promise.allSettled(edits);
    expect(requests()).toHaveLength(1);
    expect(store()).toMatchObject({ workouts: [], workoutSyncError: null });
  });
});
