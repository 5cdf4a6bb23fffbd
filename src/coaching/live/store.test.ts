/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { isGivenUp } from '@/core/queue/rules';
import { waitingActions } from '@/core/queue/state';
import { reloadOutboxForViewer, startOutboxAutoFlush, tryActionAgain, useSocialOutbox } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { completedSets, exerciseKey } from '../sessionRecords';
import { useCoachingStore } from '../store';
import { createLiveSession } from './store';
import { summaryOf } from './summary';

// The app counts as active throughout, and subscribers never hear of a change.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

// Nothing but the requests themselves tells whether they have arrived.
const { askAs, handle } = useService('coach', { strict: true });

type Live = ReturnType<typeof createLiveSession>;
const isLive = (url: string) => url.endsWith('/live/');
const isSet = (url: string) => url.endsWith('/sets/');
/**
 * Needs a session in the store: before follow has brought one, this throws.
 */
const exercise = (live: Live, index = 0) => live.getState().session!.exercises[index]!;
/**
 * The key by which the store's actions and the rests name an exercise. It has to stay the same
 * when an added exercise comes back from the server.
 */
const keyAt = (live: Live, index = 0) => exerciseKey(exercise(live, index));
/**
 * Leaves out refused sets, because they are not marked as completed. Each set becomes a short
 * list, so that one comparison covers number, reps, weight and order.
 */
const doneOf = (live: Live, index = 0) =>
  completedSets(exercise(live, index)).map(({ setNumber, repsActual, weightKgActual }) => [
    setNumber,
    repsActual,
    weightKgActual,
  ]);
const log = (live: Live, set: number, reps: number, weightKg: number, index = 0) =>
  live.getState().logSet(keyAt(live, index), set, { reps, weightKg });

/**
 * The Swedish locale writes the local day as YYYY-MM-DD, which fits in front of the time in
 * scheduled_at. toISOString would give the UTC day, which can be another one around midnight.
 */
const today = new Date().toLocaleDateString('sv');

/** A new appointment with ana and one exercise. */
async function book(day = today): Promise<string> {
  // Books by direct requests and not through the store, so the phone's lists know nothing of the
  // session until a test loads them.
  const coach = await askAs('coach');
  const clients = (await coach('GET /api/coaching/clients/')).body as { client: { id: number; username: string } }[];
  const ana = clients.find(({ client }) => client.username === 'ana')!.client.id;
  const booking = { client: ana, scheduled_at: `${day}T10:00:00`, duration_minutes: 60, session_type: 'strength' };
  const { id } = (await coach('POST /api/coaching/sessions/', booking)).body as { id: number };
  // The three sets are what the test of the "+" button counts up from.
  await coach(`POST /api/coaching/sessions/${id}/exercises/`, { name_override: 'Squat', sets: 3, weight_kg: 40 });
  return String(id);
}
/**
 * Asks as the client, so it shows what has reached the server and not what the coach's phone
 * believes.
 */
const seenByClient = async (sessionId: string) =>
  (await (await askAs('ana'))(`GET /api/coaching/sessions/${sessionId}/live/`)).body;

let stop: (() => void)[] = [];
let id: string;
let live: Live;
beforeEach(async () => {
  for (const level of ['warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  // Both calls return the function that ends them; afterEach calls these, so that no listener
  // lives on into the next test.
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  id = await book();
  live = createLiveSession(id);
});
afterEach(() => stop.forEach((end) => end()));

/**
 * A refused action stays in the outbox as given up. If it counted here, allSent would never
 * finish.
 */
const waiting = () => waitingActions().filter((entry) => !isGivenUp(entry));
/**
 * Only waits for the automatic sending. It needs a server that answers, which is why beOnline puts
 * the answer back first.
 */
const allSent = async () => {
  while (waiting().length > 0) await settle();
};
const beOnline = async () => {
  server.answer = handle;
  await reloadOutboxForViewer();
  await allSent();
};

test('a session without reception is lived as any other, and arrives whole and in order', async () => {
  const other = await book();
  // Sessions and exercises are fetched while there is still reception. Opening both sessions and
  // searching for an exercise later on live off what is kept here.
  await useCoachingStore.getState().loadCoachSessions();
  await useCoachingStore.getState().keepExercises();
  server.answer = noAnswer;

  // Following today's session also starts it, so it is live without a call to start.
  await live.getState().follow();
  expect(live.getState().session).toMatchObject({
    status: 'live',
    viewerRole: 'coach',
    clientUsername: 'ana',
    startedAt: expect.any(String),
  });
  log(live, 1, 8, 42.5);
  expect(live.getState().rests).toMatchObject({ [keyAt(live)]: { durationSec: 60 } });
  log(live, 2, 8, 45);
  // Null takes set 2 back. It is logged again with 6 reps, and the server must end up with those 6
  // and not with the earlier 8.
  live.getState().logSet(keyAt(live), 2, null);
  log(live, 2, 6, 45);
  const [added] = await useCoachingStore.getState().searchExercises('tempo squat', 'all');
  live.getState().addExercise(added!);
  // Takes one set off the added exercise; the server has to show 2 at the end.
  live.getState().changeSetCount(keyAt(live, 1), -1);
  log(live, 1, 10, 20, 1);

  // Whoever comes back finds all of it, and the next client's session opens as well.
  await settle();
  const again = createLiveSession(id);
  await again.getState().follow();
  expect([doneOf(again), doneOf(again, 1)]).toEqual([
    [
      [1, 8, 42.5],
      [2, 6, 45],
    ],
    [[1, 10, 20]],
  ]);
  // Goes on in the second store, which must build on the sets logged through the first.
  log(again, 2, 9, 20, 1);
  again.getState().end();
  expect(again.getState().session).toMatchObject({ status: 'completed', endedAt: expect.any(String) });
  const summary = summaryOf(again.getState().session!);
  // Two sets of each exercise make 4; the one that was taken back doesn't count.
  expect(summary).toMatchObject({ exercisesTotal: 2, totalSetsCompleted: 4 });
  const next = createLiveSession(other);
  await next.getState().follow();
  // The actions of the first session are still waiting here, so the outbox holds two sessions at
  // once and must not mix them.
  log(next, 1, 5, 50);

  await beOnline();
  // The summary worked out on the phone has to equal the stats that the server gives.
  expect(await seenByClient(id)).toMatchObject({
    status: 'completed',
    stats: summary,
    exercises: [
      { loggedSets: [{ repsActual: 8 }, { repsActual: 6, weightKgActual: 45 }] },
      { exerciseName: added!.name, sets: 2, loggedSets: [{ repsActual: 10 }, { repsActual: 9 }] },
    ],
  });
  expect(await seenByClient(other)).toMatchObject({ status: 'live', exercises: [{ loggedSets: [{ repsActual: 5 }] }] });

  // What has arrived is on the phone as well, though nobody has followed the session since.
  server.answer = noAnswer;
  const later = createLiveSession(id);
  await later.getState().follow();
  expect(later.getState().session?.status).toBe('completed');
  expect([doneOf(later).length, doneOf(later, 1).length]).toEqual([2, 2]);
});

test('nothing is there twice when each answer gets lost once', async () => {
  const lost = new Set<string>();
  server.answer = async (request) => {
    // The server does its work before the answer is dropped, so the repeated request meets a
    // change that has already been made.
    const answer = await handle(request);
    const name = `${request.method} ${request.url} ${String(request.body)}`;
    // A request counts as the same when method, address and body agree. Its first answer is lost
    // and the next one gets through; reads are never disturbed.
    if (request.method === 'GET' || lost.has(name)) return answer;
    lost.add(name);
    return noAnswer();
  };
  await live.getState().follow();
  const [added] = await useCoachingStore.getState().searchExercises('tempo squat', 'all');
  live.getState().addExercise(added!);
  const key = keyAt(live, 1);
  log(live, 1, 10, 20, 1);
  // Following between the tries can bring the added exercise from the server while its own request
  // is still waiting. The unchanged keys show that the two are taken for one.
  while (waiting().length > 0) {
    await settle();
    await live.getState().follow();
    expect(live.getState().session!.exercises.map(exerciseKey)).toEqual([keyAt(live), key]);
    await reloadOutboxForViewer();
  }
  expect((await seenByClient(id)).exercises).toMatchObject([{}, { loggedSets: [{ repsActual: 10 }] }]);
  expect((await seenByClient(id)).exercises).toHaveLength(2);
});

test('a set that is refused opens again with what was entered, and the next try takes its place', async () => {
  await live.getState().follow();
  await allSent();
  server.answer = (request) => (isSet(request.url) ? json({ detail: 'No.' }, 403) : handle(request));
  log(live, 1, 8, 42.5);
  // A refused set still counts in trainedSets. The number of trained sets stays at 1, so
  // restsAfter sees no change and the rest goes on.
  const { rests } = live.getState();
  await allSent();
  expect(exercise(live).loggedSets).toMatchObject([{ isCompleted: false, repsActual: 8, unsaved: 'refused' }]);
  expect(live.getState().rests).toEqual(rests);
  expect(useSocialOutbox.getState().entries).toMatchObject([{ lastError: 'No.' }]);

  server.answer = handle;
  // The refused entry is no longer sent by itself, so the test has to ask for another try.
  await tryActionAgain(useSocialOutbox.getState().entries[0]!.id);
  await allSent();
  expect(doneOf(live)).toEqual([[1, 8, 42.5]]);

  server.answer = (request) => (isSet(request.url) ? json({ detail: 'No.' }, 403) : handle(request));
  log(live, 2, 8, 45);
  await allSent();
  server.answer = handle;
  // The new entry for set 2 replaces the refused one: the outbox is empty afterwards, and the
  // client sees 7 reps, not 8.
  log(live, 2, 7, 45);
  await allSent();
  expect(useSocialOutbox.getState().entries).toEqual([]);
  expect((await seenByClient(id)).exercises).toMatchObject([{ loggedSets: [{}, { repsActual: 7 }] }]);
});

test('a restart clears all sets and begins anew', async () => {
  await live.getState().follow();
  log(live, 1, 8, 42.5);
  live.getState().restart();
  expect(doneOf(live)).toEqual([]);
  // The same set number before and after the restart. Only 8 × 50 = 400 may count; with the 8 ×
  // 42.5 = 340 from before it would be 740.
  log(live, 1, 8, 50);
  live.getState().end();
  await allSent();
  // Nobody calls follow here, so the stats have to reach the store by themselves after the
  // sending.
  while (!live.getState().session?.stats) await settle();
  expect(live.getState().session).toMatchObject({ stats: { totalSetsCompleted: 1, totalVolumeKg: 400 } });
});

test('an answer that is older than a set or than another answer takes nothing back', async () => {
  await live.getState().follow();
  await allSent();
  const held: (() => void)[] = [];
  // Holds back the first two answers for the live session after the server has made them. Both
  // therefore know nothing of the set logged below, while later answers pass.
  server.answer = async (request) => {
    const answer = await handle(request);
    if (isLive(request.url) && held.length < 2) await new Promise<void>((resolve) => held.push(resolve));
    return answer;
  };
  const [slow, quick] = [live.getState().follow(), live.getState().follow()];
  while (held.length < 2) await settle();
  log(live, 1, 8, 40);
  await allSent();
  const shown: number[] = [];
  // Records the count at each change of the store. A set that vanished for a moment and came back
  // would slip past the check at the end.
  live.subscribe(() => shown.push(doneOf(live).length));
  held[1]!();
  await quick;
  // The first request is answered last, so its answer is older than the set and also older than
  // the one already taken in.
  held[0]!();
  await slow;
  expect(shown.every((count) => count === 1)).toBe(true);
  expect(doneOf(live)).toHaveLength(1);
});

test('an answer without news changes nothing that a screen draws', async () => {
  await live.getState().follow();
  await allSent();
  // Takes in whatever the sending has changed, so that the next answer brings nothing new.
  await live.getState().follow();
  const { session } = live.getState();
  await live.getState().follow();
  // toBe asks for the very same object, not an equal one, because a new object would make the
  // screen draw again.
  expect(live.getState().session).toBe(session);
});

/**
 * Counts the requests that set a session to live. sentRequests gathers everything, so a test
 * empties it before it counts.
 */
const starts = () => sentRequests.filter(({ body }) => String(body).includes('"status":"live"')).length;

test("another day's session starts when the coach says so", async () => {
  sentRequests.length = 0;
  const later = createLiveSession(await book('2030-01-01'));
  await later.getState().follow();
  // Followed twice, because polling repeats the call and no repetition may start the session
  // either.
  await later.getState().follow();
  expect([later.getState().session?.status, starts()]).toEqual(['upcoming', 0]);
  expect(later.getState().isOpening).toBe(false);
  later.getState().start();
  await allSent();
  expect([later.getState().session?.status, starts()]).toEqual(['live', 1]);
});

test('a session that has ended on another device is not started again', async () => {
  // The phone's list is loaded before the session ends elsewhere and is out of date by the time it
  // is opened. A start based on that list would make the count 1.
  await useCoachingStore.getState().loadCoachSessions();
  const coach = await askAs('coach');
  await coach(`PATCH /api/coaching/sessions/${id}/`, { status: 'completed' });
  sentRequests.length = 0;
  await live.getState().follow();
  await allSent();
  expect([live.getState().session?.status, starts()]).toEqual(['completed', 0]);
});

test('a session that was planned further since somebody looked at it opens so without reception', async () => {
  const later = await book('2030-01-02');
  // This first look knows Squat alone, and the list loaded further down knows Leg Press as well.
  // Without reception the newer of the two must win.
  await createLiveSession(later).getState().follow();
  const coach = await askAs('coach');
  await coach(`POST /api/coaching/sessions/${later}/exercises/`, { name_override: 'Leg Press' });
  await useCoachingStore.getState().loadCoachSessions();
  server.answer = noAnswer;
  const offline = createLiveSession(later);
  await offline.getState().follow();
  expect(offline.getState().session?.exercises.map((one) => one.displayName)).toEqual(['Squat', 'Leg Press']);
});

test('a start that the server refuses is not repeated by itself', async () => {
  sentRequests.length = 0;
  // The start is the PATCH that gets refused. As it is given up, allSent comes to an end.
  server.answer = (request) => (request.method === 'PATCH' ? json({ detail: 'No.' }, 403) : handle(request));
  await live.getState().follow();
  await allSent();
  // A new store for the same id doesn't share the memory of the first, yet it must not send a
  // second start.
  const again = createLiveSession(id);
  await again.getState().follow();
  await allSent();
  expect([again.getState().session?.status, starts()]).toEqual(['upcoming', 1]);
});

test('a session that is deleted meanwhile ends for whoever follows it', async () => {
  await live.getState().follow();
  await allSent();
  const coach = await askAs('coach');
  await coach(`DELETE /api/coaching/sessions/${id}/`);
  await live.getState().follow();
  // Without reception a session stays on the screen, but a server that no longer has it takes it
  // away.
  expect(live.getState()).toMatchObject({ session: null, failure: 'missing' });
});

test('each tap on "+" adds a set at once, also before the server knows of the first', async () => {
  await live.getState().follow();
  // Taken out once and used twice, so the action must read the current state itself: 3 becomes 4
  // and then 5. Counting from the session as it was at this point would give 4 both times.
  const { changeSetCount } = live.getState();
  changeSetCount(keyAt(live), 1);
  changeSetCount(keyAt(live), 1);
  expect(exercise(live).sets).toBe(5);
  await allSent();
  // The server's own count must agree, or this answer would put the number back.
  await live.getState().follow();
  expect(exercise(live).sets).toBe(5);
});

test('says why there is no session', async () => {
  server.answer = noAnswer;
  await live.getState().follow();
  expect(live.getState().failure).toBe('unreachable');
  server.answer = handle;
  await live.getState().retry();
  expect(live.getState()).toMatchObject({ failure: null, session: { clientUsername: 'ana' } });

  // The server does answer here but has no such session, so the failure is another one than
  // without reception.
  const lost = createLiveSession('99999');
  await lost.getState().follow();
  expect(lost.getState().failure).toBe('missing');
});
