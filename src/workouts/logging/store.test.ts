import { BASE_URL } from '@/core/address';
import { cacheKeyForRequest, clearJsonCache, readJsonCache, writeJsonCache } from '@/core/cache/jsonCache';
import { localToday } from '@/core/localDate';
import { useProfileStore } from '@/core/profile/store';
import { reloadOutboxForViewer, startOutboxAutoFlush } from '@/core/queue/store';
import { resetInMemoryAccountState } from '@/core/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';

import { planSet } from '../sync/planSet';
import type { WorkoutSetAction } from './records';
import { logSet, useWorkoutLoggingStore } from './store';

const logging = useWorkoutLoggingStore.getState;
const today = localToday();
const session = (sessionId: string, date = today) => ({ sessionId, workoutId: '12', date });
const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
const offline = () => {
  throw new NoAnswerError('network');
};
const sent = () => sentRequests.map(({ method, url, body }) => `${method} ${url.replace(BASE_URL, '')} ${body}`);
const OPEN = 'POST /api/workout-sessions/ {"workoutId":"12"}';
const keyOf = (date: string) => cacheKeyForRequest('/api/workout-sessions/', { workoutId: '12', date });
const settle = () => new Promise((resolve) => setTimeout(resolve, 10));

/** Answers wait until the test gives them. */
function answerLater() {
  const waiting: ((answer: HttpAnswer) => void)[] = [];
  server.answer = () => new Promise((resolve) => waiting.push(resolve));
  return waiting;
}

beforeEach(async () => {
  resetInMemoryAccountState();
  await clearJsonCache();
  sentRequests.length = 0;
  server.answer = () => json(session('5'));
});

describe('loading', () => {
  it('asks once a run of the app, unless it is told to', async () => {
    await logging().loadSession(12);
    expect(await logging().loadSession('12')).toMatchObject({ sessionId: '5' });
    expect(sent()).toEqual([OPEN]);
    server.answer = () => json(session('6'));
    expect(await logging().loadSession('12', { force: true })).toMatchObject({ sessionId: '6' });
    expect(logging().sessionsByWorkoutId).toMatchObject({ 12: { sessionId: '6' } });
  });

  it("falls back on today's kept answer, then on the workout, and fails without either", async () => {
    server.answer = offline;
    await expect(logging().loadSession('12')).rejects.toThrow();
    expect(logging()).toMatchObject({ error: expect.stringMatching(/./), loadingByWorkoutId: { 12: false } });

    const exercises = [{ id: 7, sets: 3, reps: 10, weight_kg: 20 }];
    await writeJsonCache(cacheKeyForRequest('/api/workouts/12/'), { id: 12, exercises }, 1);
    await writeJsonCache(keyOf('2020-01-01'), session('4', '2020-01-01'));
    expect(await logging().loadSession('12')).toMatchObject({ sessionId: `local:12:${today}`, sets: [{}, {}, {}] });

    await writeJsonCache(keyOf(today), session('5'), 1);
    expect(await logging().loadSession('12', { force: true })).toMatchObject({ sessionId: '5' });
    expect(logging().error).toBeNull();
  });

  it('runs once at a time for a workout', async () => {
    const waiting = answerLater();
    const first = logging().loadSession('12');
    await expect(logging().loadSession('12')).rejects.toThrow('Workout logging session is already loading.');
    expect(logging()).toMatchObject({ error: null, loadingByWorkoutId: { 12: true } });
    await settle();
    waiting[0]!(json(session('5')));
    await first;
    expect(sent()).toHaveLength(1);
  });
});

describe('changing an exercise', () => {
  const CHANGE = 'PUT /api/workout-sessions/5/exercise-items/7/';

  it('waits for the session that is being loaded', async () => {
    const waiting = answerLater();
    void logging().loadSession('12');
    const change = logging().updateExercise('12', 7, { reps: 9, saveAsDefault: false });
    await settle();
    waiting[0]!(json(session('5')));
    await settle();
    waiting[1]!(json({ ...session('5'), sets: [{ reps: 9 }] }));
    expect(await change).toMatchObject({ sets: [{ reps: 9 }] });
    expect(sent()).toEqual([OPEN, `${CHANGE} {"reps":9,"saveAsDefault":false}`]);
  });

  it('is not undone by a load that it has overtaken, nor by one that fails', async () => {
    await logging().loadSession('12');
    const waiting = answerLater();
    const load = logging().loadSession('12', { force: true });
    const change = logging().updateExercise('12', '7', { reps: 9, saveAsDefault: false });
    await settle();
    waiting[1]!(json({ ...session('5'), sets: [{ reps: 9 }] }));
    await change;
    waiting[0]!(json(session('5')));
    expect(await load).toMatchObject({ sets: [{ reps: 9 }] });

    server.answer = offline;
    expect(await logging().loadSession('12', { force: true })).toMatchObject({ sets: [{ reps: 9 }] });
    expect(logging().sessionsByWorkoutId['12']).toMatchObject({ sets: [{ reps: 9 }] });
  });

  it("gets the server's session first where there is only the device's own", async () => {
    await writeJsonCache(cacheKeyForRequest('/api/workouts/12/'), { id: 12, exercises: [{ id: 7 }] });
    server.answer = offline;
    await logging().loadSession('12');
    await expect(logging().updateExercise('12', '7', { setCount: 4, saveAsDefault: true })).rejects.toThrow();
    expect(logging().error).toMatch(/./);

    server.answer = () => json(session('5'));
    await logging().updateExercise('12', '7', { setCount: 4, saveAsDefault: true });
    expect(sent().slice(-2)).toEqual([OPEN, `${CHANGE} {"setCount":4,"saveAsDefault":true}`]);
  });

  it('makes a new rest the usual one, in the profile and not in its kept answer', async () => {
    useProfileStore.setState({ defaultWorkoutRestSec: 60 });
    const profile = cacheKeyForRequest('/api/me/');
    await writeJsonCache(profile, {});
    await logging().updateExercise('12', '7', { reps: 9, saveAsDefault: false });
    await settle();
    expect([useProfileStore.getState().defaultWorkoutRestSec, !!(await readJsonCache(profile))]).toEqual([60, true]);

    server.answer = () => json({ detail: 'Too long.' }, 400);
    await expect(logging().updateExercise('12', '7', { restSec: 9999, saveAsDefault: false })).rejects.toThrow();
    expect([useProfileStore.getState().defaultWorkoutRestSec, logging().error]).toEqual([60, 'Too long.']);

    server.answer = () => json(session('5'));
    await logging().updateExercise('12', '7', { restSec: 0, saveAsDefault: false });
    await settle();
    expect([useProfileStore.getState().defaultWorkoutRestSec, !!(await readJsonCache(profile))]).toEqual([0, false]);
  });

  it('leaves the next viewer alone', async () => {
    await logging().loadSession('12');
    useProfileStore.setState({ defaultWorkoutRestSec: 60 });
    const waiting = answerLater();
    const change = logging().updateExercise('12', '7', { restSec: 30, saveAsDefault: false });
    await settle();
    resetInMemoryAccountState();
    const { defaultWorkoutRestSec } = useProfileStore.getState();
    waiting[0]!(json(session('5')));
    await change.catch(() => {});
    expect(logging().sessionsByWorkoutId).toEqual({});
    expect(useProfileStore.getState().defaultWorkoutRestSec).toBe(defaultWorkoutRestSec);
  });
});

test('no change is sent in the name of somebody who has signed in since', async () => {
  const waiting = answerLater();
  const change = logging().updateExercise('12', '7', { reps: 9, saveAsDefault: false });
  await settle();
  resetInMemoryAccountState();
  waiting[0]!(json(session('5')));
  await expect(change).rejects.toThrow();
  expect(sent()).toEqual([OPEN]);
  expect(logging().error).toBeNull();
});

test('a set that waits in the queue shows, and is kept for its own day with the session that comes back', async () => {
  const action = (date: string): WorkoutSetAction => ({
    workoutId: '12',
    workoutExerciseId: '7',
    setNumber: 2,
    date,
    reps: 8,
    weightKg: 60,
    isCompleted: true,
  });
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  await logging().loadSession('12');
  const waiting = answerLater();
  void logSet(action(today));
  expect(logging().sessionsByWorkoutId['12']!.sets).toMatchObject([{ setNumber: 2, reps: 8, isCompleted: true }]);
  await settle();
  waiting[0]!(json(session('6')));
  await settle();
  expect(logging().sessionsByWorkoutId['12']).toMatchObject({ sessionId: '6', sets: [] });

  await logSet(action('2020-01-01'));
  await settle();
  waiting[1]!(json(session('4', '2020-01-01')));
  await settle();
  stop();
  expect(logging().sessionsByWorkoutId['12']!.sessionId).toBe('6');
  expect((await readJsonCache(keyOf('2020-01-01')))?.value).toMatchObject({ sessionId: '4' });
});

test('what was entered in the list without reception counts for today, unless the set is done', async () => {
  const set = { workoutExerciseId: 7, reps: 10, weightKg: 20 };
  const sets = [1, 2].map((setNumber) => ({ ...set, setNumber, isCompleted: setNumber === 2 }));
  server.answer = () => json({ ...session('5'), effectiveSets: sets });
  await logging().loadSession('12');
  server.answer = offline;
  const planned = { workoutId: '12', workoutExerciseId: '7', reps: 8, weightKg: 25 };
  void planSet({ ...planned, setNumber: 1 });
  void planSet({ ...planned, setNumber: 2 });
  expect(logging().sessionsByWorkoutId['12']!.sets).toMatchObject([
    { setNumber: 1, reps: 8, weightKg: 25 },
    { setNumber: 2, reps: 10, weightKg: 20 },
  ]);
  await settle();
});
