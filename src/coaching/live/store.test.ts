/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer, noAnswerInTime, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { completedSets } from './changes';
import { createLiveSession } from './store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { askAs, handle } = useService('coach');

type Live = ReturnType<typeof createLiveSession>;
const isLive = (url: string) => url.endsWith('/live/');
const exercise = (live: Live, index = 0) => live.getState().session!.exercises[index]!;
const doneOf = (live: Live) => completedSets(exercise(live)).map(({ setNumber }) => setNumber);

/** A new appointment with ana and one exercise. */
async function book(): Promise<string> {
  const coach = await askAs('coach');
  const clients = (await coach('GET /api/coaching/clients/')).body as { client: { id: number; username: string } }[];
  const ana = clients.find(({ client }) => client.username === 'ana')!.client.id;
  const booking = { client: ana, scheduled_at: '2030-01-01T10:00:00', duration_minutes: 60, session_type: 'strength' };
  const { id } = (await coach('POST /api/coaching/sessions/', booking)).body as { id: number };
  await coach(`POST /api/coaching/sessions/${id}/exercises/`, { name_override: 'Squat', sets: 3, weight_kg: 40 });
  return String(id);
}

let stop: (() => void)[] = [];
let id: string;
let live: Live;
beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  id = await book();
  live = createLiveSession(id);
});
afterEach(() => stop.forEach((end) => end()));

const start = async () => {
  await live.getState().follow();
  expect(live.getState().session).toMatchObject({ status: 'live', startedAt: expect.any(String) });
};

test('a coach starts, logs, restarts and ends, and the client sees it', async () => {
  await start();
  await live.getState().logSet(exercise(live).id, 1, { reps: 8, weightKg: 42.5 });
  const ana = await askAs('ana');
  const seen = async () => (await ana(`GET /api/coaching/sessions/${id}/live/`)).body;
  expect(await seen()).toMatchObject({
    viewerRole: 'client',
    exercises: [{ loggedSets: [{ setNumber: 1, repsActual: 8, weightKgActual: 42.5, isCompleted: true }] }],
  });

  await live.getState().restart();
  expect(doneOf(live)).toEqual([]);
  await live.getState().logSet(exercise(live).id, 1, { reps: 8, weightKg: 50 });
  await live.getState().end();
  expect(live.getState().session?.status).toBe('completed');
  expect(await seen()).toMatchObject({ status: 'completed', stats: { totalSetsCompleted: 1, totalVolumeKg: 400 } });
});

test('a set is green at once; one that is not saved opens again, and its rest ends', async () => {
  await start();
  const { id: exerciseId } = exercise(live);
  let lose = () => {};
  server.answer = (request) =>
    request.url.endsWith('/sets/')
      ? new Promise((_, reject) => {
          lose = () => {
            try {
              noAnswerInTime();
            } catch (error) {
              reject(error);
            }
          };
        })
      : handle(request);
  const saving = live.getState().logSet(exerciseId, 1, { reps: 8, weightKg: 40 });
  expect(doneOf(live)).toEqual([1]);
  expect(live.getState()).toMatchObject({ isPending: true, rests: { [exerciseId]: { durationSec: 60 } } });
  // The second tap of a double tap.
  await live.getState().logSet(exerciseId, 1, null);
  expect(doneOf(live)).toEqual([1]);
  await settle();
  expect(sentRequests.findLast(({ url }) => url.endsWith('/sets/'))?.timeout).toBe(10_000);

  lose();
  await saving;
  expect(doneOf(live)).toEqual([]);
  expect(live.getState()).toMatchObject({ isPending: false, rests: {}, notice: 'Set 1 of Squat was not saved.' });
});

test('the running rest goes on when the next set is not saved', async () => {
  await start();
  const { id: exerciseId } = exercise(live);
  await live.getState().logSet(exerciseId, 1, { reps: 8, weightKg: 40 });
  live.getState().extendRest(exerciseId);
  const { rests } = live.getState();
  server.answer = (request) => (request.url.endsWith('/sets/') ? noAnswer() : handle(request));
  await live.getState().logSet(exerciseId, 2, { reps: 8, weightKg: 40 });
  expect(doneOf(live)).toEqual([1]);
  expect(live.getState().rests).toEqual(rests);
});

test('an answer that is older than a set or than another answer is dropped', async () => {
  await start();
  const held: (() => void)[] = [];
  server.answer = async (request) => {
    const answer = await handle(request);
    if (isLive(request.url) && held.length < 2) await new Promise<void>((resolve) => held.push(resolve));
    return answer;
  };
  const [slow, quick] = [live.getState().follow(), live.getState().follow()];
  while (held.length < 2) await settle();
  await live.getState().logSet(exercise(live).id, 1, { reps: 8, weightKg: 40 });
  while (doneOf(live).length === 0) await settle();
  const shown: number[] = [];
  live.subscribe(() => shown.push(doneOf(live).length));
  held[1]!();
  await quick;
  held[0]!();
  await slow;
  expect(shown.every((count) => count === 1)).toBe(true);
  expect(doneOf(live)).toEqual([1]);
});

test('an answer without news changes nothing that a screen draws', async () => {
  await start();
  const { session } = live.getState();
  await live.getState().follow();
  expect(live.getState().session).toBe(session);
});

test.each([
  ['that nobody answered is made up for', noAnswerInTime, 2],
  ['that the server refuses is not repeated', () => json({ detail: 'No.' }, 403), 1],
])('a start %s', async (_, failure, tries) => {
  server.answer = (request) => (request.method === 'PATCH' ? failure() : handle(request));
  sentRequests.length = 0;
  await live.getState().follow();
  expect(live.getState().session?.status).toBe('upcoming');
  server.answer = handle;
  await live.getState().follow();
  expect(sentRequests.filter(({ method }) => method === 'PATCH')).toHaveLength(tries);
  expect(live.getState().session?.status).toBe(tries > 1 ? 'live' : 'upcoming');
});

test('a session that is deleted meanwhile ends for whoever follows it', async () => {
  await start();
  const coach = await askAs('coach');
  await coach(`DELETE /api/coaching/sessions/${id}/`);
  await live.getState().follow();
  expect(live.getState()).toMatchObject({ session: null, failure: 'missing' });
});

test('each tap on "+" adds a set at once, also before the server knows of the first', async () => {
  await start();
  const { changeSetCount } = live.getState();
  changeSetCount(exercise(live).id, 1);
  changeSetCount(exercise(live).id, 1);
  expect(exercise(live).sets).toBe(5);
  while (useSocialOutbox.getState().entries.length > 0) await settle();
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

  const lost = createLiveSession('99999');
  await lost.getState().follow();
  expect(lost.getState().failure).toBe('missing');
});
