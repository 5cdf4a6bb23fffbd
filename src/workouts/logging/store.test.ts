/*
 * Drives the logging store through loading, changing exercises and logging sets, with
 * `server.answer` in the place of the server and `sentRequests` as the record of what went out. A
 * change goes into the queue, and the running flush sends it; the session that comes back is kept
 * on the device under its own day. Many tests hold answers back to look at the state in between.
 * The queue, the cache and the viewer are shared by the modules, so each test starts over as a new
 * viewer, and a flush that it starts has to be stopped again.
 */
import { act, renderHook } from '@testing-library/react';

import { BASE_URL } from '@/core/api/address';
import { CACHE_FILE, cacheKeyForRequest, readJsonCache, writeJsonCache } from '@/core/cache/jsonCache';
import { localToday } from '@/core/localDate';
import { useProfileStore } from '@/core/profile/store';
import { useFailedActions, waitingActions } from '@/core/queue/state';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain } from '@/core/queue/store';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';
import { sqlite } from '@/native/sqlite';
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { planSet } from '../sync/planSet';
import { changeExercise, useUsualRestSec } from './changeExercise';
import type { WorkoutSetAction } from './records';
import { logSet } from './logSet';
import { useWorkoutLoggingStore } from './store';

/**
 * The function itself, not its result: each `logging()` reads the state as it is at that moment.
 */
const logging = useWorkoutLoggingStore.getState;
const today = localToday();
const session = (sessionId: string, date = today) => ({ sessionId, workoutId: '12', date });
const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
/**
 * Throws instead of answering with a status, since a status would mean that a server was reached
 * and had refused.
 */
const offline = () => {
  throw new NoAnswerError('network');
};
/**
 * The body is compared as the text that was sent, so the order of its keys counts too.
 */
const sent = () => sentRequests.map(({ method, url, body }) => `${method} ${url.replace(BASE_URL, '')} ${body}`);
const OPEN = `POST /api/workout-sessions/ {"workoutId":"12","date":"${today}"}`;
/**
 * The same key as `sessionKey` makes, so that a test can put a session where the store looks for
 * it, or read what was kept.
 */
const keyOf = (date: string) => cacheKeyForRequest('/api/workout-sessions/', { workoutId: '12', date });
/**
 * Gives the ids of all actions that wait, whatever their status.
 */
const failedIds = () => waitingActions().map(({ id }) => id);

/** Answers wait until the test gives them. */
function answerLater() {
  const waiting: ((answer: HttpAnswer) => void)[] = [];
  // One entry for each request, in the order in which they arrive: `waiting[0]` answers the first
  // one after this call.
  server.answer = () => new Promise((resolve) => waiting.push(resolve));
  return waiting;
}

let viewerId = 0;
beforeEach(() => {
  // A new number for each test, so that none finds what another has kept. Some tests sign in again
  // with it later on.
  startOver(++viewerId);
  server.answer = () => json(session('5'));
});

describe('loading', () => {
  it('asks once a run of the app, unless it is told to', async () => {
    // The number 12 and the text '12' mean the same workout, and the request carries the text.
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
    // The mark for loading is taken back after a failure too; otherwise the next attempt would be
    // turned away as already loading.
    expect(logging()).toMatchObject({ error: expect.stringMatching(/./), loadingByWorkoutId: { 12: false } });

    const exercises = [{ id: 7, sets: 3, reps: 10, weight_kg: 20 }];
    await writeJsonCache(cacheKeyForRequest('/api/workouts/12/'), { id: 12, exercises }, 1);
    // A session of another day has to be passed over, though it is on the device.
    await writeJsonCache(keyOf('2020-01-01'), session('4', '2020-01-01'));
    // Built from the workout: its id is made of the workout and the day, and it has the three
    // planned sets.
    expect(await logging().loadSession('12')).toMatchObject({ sessionId: `local:12:${today}`, sets: [{}, {}, {}] });

    await writeJsonCache(keyOf(today), session('5'), 1);
    // The kept session goes before the workout, which is still in the cache as well. A load that
    // succeeds also clears the error of the first one.
    expect(await logging().loadSession('12', { force: true })).toMatchObject({ sessionId: '5' });
    expect(logging().error).toBeNull();
  });

  it.each([
    ['does not tell of a whole day', json({ detail: 'Not found.' }, 404)],
    ['tells of sessions in another way', json({ count: 1, next: null, results: [session('9')] })],
  ])('goes by what the device knows of the day where a server %s', async (_, answer) => {
    await writeJsonCache(keyOf(today), session('5'), 1);
    server.answer = () => answer;
    await logging().loadDay(['12']);
    // Neither the 404 nor session '9' out of the list takes the place of the kept '5', although
    // the list came with status 200.
    expect(logging().sessionsByWorkoutId).toMatchObject({ 12: { sessionId: '5' } });
  });

  it('runs once at a time for a workout', async () => {
    const waiting = answerLater();
    const first = logging().loadSession('12');
    // The second call is refused and doesn't join the first, but it leaves no error in the store
    // for the screen to show.
    await expect(logging().loadSession('12')).rejects.toThrow('Workout logging session is already loading.');
    expect(logging()).toMatchObject({ error: null, loadingByWorkoutId: { 12: true } });
    // The request reaches the fake only after some steps of its own; until then `waiting` may
    // still be empty.
    await settle();
    waiting[0]!(json(session('5')));
    await first;
    expect(sent()).toHaveLength(1);
  });
});

describe('changing an exercise', () => {
  // The path needs the server's id of the session, so a session has to be opened before a change
  // can go out.
  const CHANGE = 'PUT /api/workout-sessions/5/exercise-items/7/';
  const forToday = (patch: object) => logging().updateExercise('12', 7, { saveAsDefault: false, ...patch });
  let stop: () => void;
  beforeEach(async () => {
    stop = startOutboxAutoFlush();
    await reloadOutboxForViewer();
  });
  afterEach(() => stop());

  it('shows at once, without reception too, and reaches the session once the server has one', async () => {
    const exercises = [{ id: 7, sets: 2, reps: 10, weight_kg: 20 }];
    await writeJsonCache(cacheKeyForRequest('/api/workouts/12/'), { id: 12, exercises });
    server.answer = offline;
    // Gives a session built from the cached workout, with two sets of 10 x 20.
    await logging().loadSession('12');
    await forToday({ setCount: 3 });
    await forToday({ weightKg: 22.5 });
    const shown = () => logging().sessionsByWorkoutId['12']!;
    expect(shown().exerciseSummaries['7']).toMatchObject({ setCount: 3 });
    // The added set repeats the planned values, and the later weight goes for all three.
    expect(shown().sets.map(({ reps, weightKg }) => `${reps} x ${weightKg}`)).toEqual(Array(3).fill('10 x 22.5'));

    // Differs on purpose from what the device shows, so that it can be told when the server's
    // session has taken over.
    server.answer = () => json({ ...session('5'), sets: [{ workoutExerciseId: 7, setNumber: 1, reps: 1 }] });
    // Forgets the attempts without reception, so that only what is sent from here on counts.
    sentRequests.length = 0;
    while (failedIds().length > 0) {
      await Promise.all(failedIds().map(tryActionAgain));
      await settle();
    }
    // Both changes go out one by one and in the order in which they were made; they aren't merged
    // into one.
    expect(sent().filter((request) => request.startsWith('PUT'))).toEqual([
      `${CHANGE} {"saveAsDefault":false,"setCount":3}`,
      `${CHANGE} {"saveAsDefault":false,"weightKg":22.5}`,
    ]);
    expect(shown()).toMatchObject({ sessionId: '5', sets: [{ reps: 1 }] });
  });

  it('leaves the other values as they are planned while the session is on its way', async () => {
    const exercises = [{ id: 7, sets: 2, reps: 10, weight_kg: 20 }];
    await writeJsonCache(cacheKeyForRequest('/api/workouts/12/'), { id: 12, exercises });
    // The load stays unanswered while the change is made, so the values around it can only come
    // from the workout.
    const waiting = answerLater();
    const loading = logging().loadSession('12');
    await forToday({ weightKg: 22.5 });
    const shown = () => logging().sessionsByWorkoutId['12']!.sets.map(({ reps, weightKg }) => `${reps} x ${weightKg}`);
    expect(shown()).toEqual(['10 x 22.5', '10 x 22.5']);
    waiting[0]!(json({ ...session('5'), sets: [{ workoutExerciseId: 7, setNumber: 1, reps: 9, weightKg: 20 }] }));
    await loading;
    // The reps are the server's 9, but the weight stays at the 22.5 that was entered: the answer
    // to the load knows nothing of that change yet.
    expect(shown()).toEqual(['9 x 22.5']);
  });

  it('goes on with the same day over midnight', async () => {
    const evening = new Date(2027, 0, 1, 23, 50).getTime();
    // These stay real because the queue and `settle` have to go on running; the test only needs a
    // false date.
    const doNotFake = ['setTimeout', 'setImmediate', 'nextTick', 'queueMicrotask'] as const;
    jest.useFakeTimers({ now: evening, doNotFake: [...doNotFake] });
    server.answer = offline;
    await forToday({ reps: 8 });
    // Twenty minutes later it is 00:10 on the next day.
    jest.setSystemTime(evening + 20 * 60_000);
    await forToday({ weightKg: 22.5 });
    jest.useRealTimers();
    // Both changes carry the day on which the training began, so they end up in the same session.
    expect(waitingActions()).toMatchObject(Array(2).fill({ payload: { date: '2027-01-01' } }));
    expect(logging().sessionsByWorkoutId['12']!.sets).toMatchObject([{ reps: 8, weightKg: 22.5 }]);
  });

  it('makes a new rest the usual one, unless the server refuses it', async () => {
    useProfileStore.setState({ defaultWorkoutRestSec: 60 });
    const usual = renderHook(useUsualRestSec).result;
    const waiting = answerLater();
    // A rest of 0 is a choice like any other and must not be taken for none. It counts at once,
    // while the profile still says 60.
    await act(() => forToday({ restSec: 0 }));
    expect([usual.current, useProfileStore.getState().defaultWorkoutRestSec]).toEqual([0, 60]);
    await act(settle);
    // The first answer only opens the session. The change itself goes out after it, and only its
    // answer lets the profile take over the 0.
    waiting[0]!(json(session('5')));
    await act(settle);
    waiting[1]!(json(session('5')));
    await act(settle);
    expect([usual.current, useProfileStore.getState().defaultWorkoutRestSec]).toEqual([0, 0]);

    // The session still opens; just the change is refused.
    server.answer = ({ method }) => (method === 'PUT' ? json({ detail: 'Too long.' }, 400) : json(session('5')));
    await act(() => forToday({ restSec: 9999 }));
    await act(settle);
    // Back to the last rest that the server took, not to the refused 9999 nor to the first 60.
    expect(usual.current).toBe(0);
    expect(renderHook(() => useFailedActions(changeExercise.kind)).result.current).toMatchObject([
      { lastError: 'Too long.' },
    ]);
  });

  it('sends no change in the name of somebody who has signed in since', async () => {
    const waiting = answerLater();
    await forToday({ reps: 9 });
    await settle();
    // The viewer changes while the session is being opened. The answer brings the id that the
    // waiting change needs, and still no PUT may follow.
    resetInMemoryAccountState();
    setActiveViewerScope(1000);
    waiting[0]!(json(session('5')));
    await settle();
    expect(sent()).toEqual([OPEN]);
  });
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
  // Checked right after the call and before any answer: the set shows without waiting for the
  // queue.
  expect(logging().sessionsByWorkoutId['12']!.sets).toMatchObject([{ setNumber: 2, reps: 8, isCompleted: true }]);
  await settle();
  waiting[0]!(json(session('6')));
  await settle();
  // The answer has no sets, and the store goes by it once the set has left the queue.
  expect(logging().sessionsByWorkoutId['12']).toMatchObject({ sessionId: '6', sets: [] });

  await logSet(action('2020-01-01'));
  await settle();
  // The answer to the second set, which belongs to a day long past.
  waiting[1]!(json(session('4', '2020-01-01')));
  await settle();
  stop();
  // What is shown remains today's session; the other one is only kept, under the key of its own
  // day.
  expect(logging().sessionsByWorkoutId['12']!.sessionId).toBe('6');
  expect((await readJsonCache(keyOf('2020-01-01')))?.value).toMatchObject({ sessionId: '4' });
});

test('a set leaves the queue only once the device keeps it otherwise: a restart may come in between', async () => {
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  await readJsonCache(keyOf(today));
  let goOn = () => {};
  // A promise runs its function at once, so `goOn` can already end the wait when the next line
  // uses it.
  const isBusy = new Promise<void>((resolve) => (goOn = resolve));
  // Holds a transaction open on the cache's file, so that the answered session can't be written
  // until `goOn` is called.
  const busy = (await sqlite.open(CACHE_FILE)).transaction(() => isBusy);
  const set = { workoutExerciseId: '7', setNumber: 1, reps: 10, weightKg: 20, isCompleted: true };
  void logSet({ ...set, workoutId: '12', date: today });
  await settle(50);
  const meanwhile = { sent: sent().length, waiting: waitingActions().length };
  goOn();
  await busy;
  await settle();
  // The request has gone out, but the set still waits: `keepChanged` waits for the write before
  // the queue may forget it. A restart at this point would lose nothing.
  expect(meanwhile).toEqual({ sent: 1, waiting: 1 });
  expect(waitingActions()).toEqual([]);
  expect((await readJsonCache(keyOf(today)))?.value).toMatchObject({ sessionId: '5' });
  stop();
});

test('what is known of today stays when the server tells of another day', async () => {
  const set = { workoutExerciseId: 7, setNumber: 1, reps: 10, weightKg: 20 };
  const exercises = [{ id: 7, sets: 2, reps: 10, weight_kg: 20 }];
  await writeJsonCache(cacheKeyForRequest('/api/workouts/12/'), { id: 12, exercises });
  // The 99 kg and the tick belong to the other day; if either showed today, the wrong session
  // would have been taken.
  const others = { ...session('4', '2020-01-01'), sets: [{ ...set, isCompleted: true, weightKg: 99 }] };
  // Only the request for a set is answered with today's session. Opening one, and changing an
  // exercise, gives that of 2020.
  server.answer = ({ url }) =>
    json(url.includes('session-sets') ? { ...session('5'), sets: [{ ...set, isCompleted: true }] } : others);
  const shown = () => logging().sessionsByWorkoutId['12'];
  const load = () => logging().loadSession('12', { force: true });
  await load();
  // The answer is of another day, so the plan shows instead: two open sets of 20 kg.
  expect(shown()).toMatchObject({ date: today, sets: [{ isCompleted: false, weightKg: 20 }, {}] });

  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  await logSet({ ...set, workoutId: '12', workoutExerciseId: '7', date: today, isCompleted: true });
  await settle();
  for (const isNewStart of [false, true]) {
    // The second round empties the memory first, so what shows then has to come from the device's
    // cache.
    if (isNewStart) resetInMemoryAccountState();
    setActiveViewerScope(viewerId);
    await load();
    expect(shown()).toMatchObject({ sessionId: '5', date: today, sets: [{ isCompleted: true, weightKg: 20 }] });
  }

  await logging().updateExercise('12', 7, { weightKg: 25, saveAsDefault: false });
  await settle();
  // Addressed to '5', the session known for today, and not to the '4' that the server has just
  // told of.
  expect(sent().at(-1)).toMatch('PUT /api/workout-sessions/5/');
  // The answer to this change is of the other day too, so the new weight is worked into the kept
  // session, where the tick remains.
  expect(shown()).toMatchObject({ date: today, sets: [{ isCompleted: true, weightKg: 25 }] });
  stop();
});

test.each([
  ['that is saved', json(session('5')), 0],
  // Whether its exercise has gone can only be asked in the name of whoever sent it.
  ['that is refused', json({ detail: 'Not here.' }, 404), 1],
])('a set %s after somebody else has signed in is none of theirs', async (_, answer, left) => {
  const stop = startOutboxAutoFlush();
  await reloadOutboxForViewer();
  const waiting = answerLater();
  const set = { workoutId: '12', workoutExerciseId: '7', setNumber: 1, reps: 10, weightKg: 20 };
  await logSet({ ...set, date: today, isCompleted: true });
  await settle();
  resetInMemoryAccountState();
  setActiveViewerScope('next');
  // Any question asked in the new viewer's name would get this 404. Taken as an answer about the
  // exercise, it would make the refused set disappear from the queue.
  server.answer = () => json({ detail: 'Not yours.' }, 404);
  waiting[0]!(answer);
  await settle(50);
  // Read as the new viewer, who must find nothing of the session that came back for the one
  // before.
  expect(await readJsonCache(keyOf(today))).toBeNull();
  stop();
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
  // Back as the first viewer: the saved set has left their queue, while the refused one still
  // waits there.
  await reloadOutboxForViewer();
  expect(waitingActions()).toHaveLength(left);
});

describe('a set that is answered with "not found"', () => {
  const set = { workoutId: '12', workoutExerciseId: '7', setNumber: 1, reps: 10, weightKg: 20 };
  // The body isn't JSON as the server's own refusals are, so this 404 says nothing about the set
  // or its exercise.
  const page: HttpAnswer = { status: 404, body: '<html>Not Found</html>' };
  const missing = json({ detail: 'Not here.' }, 404);
  const workout = (...ids: number[]) => json({ id: 12, exercises: ids.map((id) => ({ id })) });

  it.each([
    ['waits when a gateway has said it', page, page, [{ status: 'failed', lastError: 'http 404', attempts: 1 }]],
    ['is said while its exercise is there', missing, workout(6, 7), [{ lastError: 'Not here.' }]],
    ['goes with its exercise', missing, workout(6), []],
    ['goes with its workout', missing, missing, []],
  ])('%s', async (_, refusal, found, left) => {
    // The GET asks for the workout, to see whether exercise 7 is still in it; every other request
    // is refused.
    server.answer = ({ method }) => (method === 'GET' ? found : refusal);
    const stop = startOutboxAutoFlush();
    await reloadOutboxForViewer();
    await logSet({ ...set, date: today, isCompleted: true });
    // Those of one workout wait for each other.
    await planSet({ ...set, workoutId: '13' });
    await settle(50);
    stop();
    // A logged set and a planned one go by the same rule, so what is left is expected twice.
    expect(waitingActions()).toMatchObject([...left, ...left]);
  });
});

test('what was entered in the list without reception counts for today, unless the set is done', async () => {
  const set = { workoutExerciseId: 7, reps: 10, weightKg: 20 };
  // Both begin at 10 × 20, and only set 2 is done.
  const sets = [1, 2].map((setNumber) => ({ ...set, setNumber, isCompleted: setNumber === 2 }));
  server.answer = () => json({ ...session('5'), effectiveSets: sets });
  await logging().loadSession('12');
  server.answer = offline;
  const planned = { workoutId: '12', workoutExerciseId: '7', reps: 8, weightKg: 25 };
  void planSet({ ...planned, setNumber: 1 });
  void planSet({ ...planned, setNumber: 2 });
  // Both sets were planned anew at 8 × 25, but set 2 keeps the values with which it was done.
  expect(logging().sessionsByWorkoutId['12']!.sets).toMatchObject([
    { setNumber: 1, reps: 8, weightKg: 25 },
    { setNumber: 2, reps: 10, weightKg: 20 },
  ]);
  // Lets the two actions that weren't waited for come to rest before the test ends.
  await settle();
});
