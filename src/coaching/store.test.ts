/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { isGivenUp } from '@/core/queue/rules';
import { server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { useCoachingStore } from './store';

// The app counts as active throughout, and subscribing to changes does nothing.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

/**
 * Its handle function answers requests. Tests put their own function into server.answer to delay,
 * lose or refuse some of them, and pass the rest on to it.
 */
const service = useService('coach');
/**
 * Called anew for each look at the store, since a snapshot kept from before a load would show old
 * lists.
 */
const state = useCoachingStore.getState;

let stop: (() => void)[] = [];
beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  // Each start returns the function that ends it; they are called after every test, so that
  // nothing keeps listening into the next one.
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

const allSent = async () => {
  // An entry that was given up stays in the outbox, so waiting for an empty one would never end
  // after a refusal.
  while (useSocialOutbox.getState().entries.some((entry) => !isGivenUp(entry))) await settle();
};
const isWrite = ({ method, url }: HttpRequest) => method !== 'GET' && url.includes('/sessions/');
/**
 * Needs loaded coach sessions; the first upcoming one is taken.
 */
const nextSession = () => state().coachSessions.find(({ status }) => status === 'upcoming')!;

/** Holds back what coaches do to sessions until it is let through, and notes what arrives. */
function holdWrites() {
  const arrived: unknown[] = [];
  let letThrough = () => {};
  // The promise runs its function at once, so letThrough is already the real resolver when it is
  // returned.
  const held = new Promise<void>((resolve) => (letThrough = resolve));
  server.answer = async (request) => {
    if (isWrite(request)) {
      await held;
      // Noted only after the hold ends, so the list stays empty until then. A request without a
      // body is noted by its method.
      arrived.push(request.body ? JSON.parse(request.body as string) : request.method);
    }
    return service.handle(request);
  };
  return { arrived, letThrough };
}

test('what waits for the server lies over every answer, and reaches it in order', async () => {
  await state().loadCoachSessions();
  const { id } = nextSession();
  const { arrived, letThrough } = holdWrites();
  // This resolves although the server is still held back: the edit waits in the outbox, not in the
  // caller.
  await state().updateSession(id, { location: 'Park' });
  await state().updateSession(id, { location: 'Track', notes: 'Bring spikes' });
  // Reading isn't held back, so this answer still has the old location. The waiting edits are laid
  // over it in order, and Track wins over Park.
  await state().loadCoachSessions();
  const shown = () => state().coachSessions.find((session) => session.id === id);
  expect(shown()).toMatchObject({ location: 'Track', notes: 'Bring spikes' });

  await state().startLiveSession(id);
  letThrough();
  await allSent();
  // The two edits are not merged: three calls give three requests, in the order of the calls.
  expect(arrived).toEqual([
    { location: 'Park' },
    { location: 'Track', notes: 'Bring spikes' },
    { status: 'live', happened_at: expect.any(String) },
  ]);
  expect(shown()).toMatchObject({ status: 'live', location: 'Track' });
});

test('a deleted session stays away while that is on its way, and comes back when the server refuses', async () => {
  await state().loadCoachSessions();
  const { id } = nextSession();
  let isAsked = false;
  server.answer = async (request) => {
    if (!isWrite(request)) return service.handle(request);
    isAsked = true;
    // The delay keeps the deletion on its way while the list below is loaded, which still contains
    // the session on the server.
    await settle(50);
    return json({ detail: 'Not yours.' }, 403);
  };
  await state().deleteSession(id);
  await state().loadCoachSessions();
  expect(state().coachSessions.some((session) => session.id === id)).toBe(false);
  await allSent();
  // Without this check the session could be back without the server ever having been asked.
  expect(isAsked).toBe(true);
  expect(state().coachSessions.some((session) => session.id === id)).toBe(true);
  // The refused entry stays, with the server's own words as its error.
  expect(useSocialOutbox.getState().entries).toMatchObject([{ lastError: 'Not yours.' }]);
});

test('only an answer says that there is nothing', async () => {
  server.answer = noAnswer;
  await state().loadClients();
  // The list is empty in both cases, so known must tell a failed load from an answer without
  // clients.
  expect(state()).toMatchObject({ clients: [], known: { clients: false } });
  server.answer = service.handle;
  await state().loadClients();
  const { clients } = state();
  expect(clients.length).toBeGreaterThan(0);
  await state().loadClients();
  // Compares the object itself: an equal answer must leave the old array in place.
  expect(state().clients).toBe(clients);
  server.answer = () => json({}, 500);
  await state().loadClients();
  // A failure after a success takes away neither the list nor the knowledge of it.
  expect(state()).toMatchObject({ clients, known: { clients: true } });
});

test('a training day that was saved counts as saved, whatever becomes of the answer that follows', async () => {
  const { id } = await state().createPlan('Base', '', 4);
  // Writing works, but every read gets no answer, so the day must reach the store without a fresh
  // list.
  server.answer = (request) => (request.method === 'GET' ? noAnswer() : service.handle(request));
  await state().addPlanDay(id, { weekNumber: 1, dayNumber: 1, name: 'Legs', notes: '' });
  expect(state().myPlans.find((plan) => plan.id === id)?.days).toMatchObject([{ name: 'Legs' }]);

  server.answer = service.handle;
  const [exercise] = await state().searchExercises('squat', 'all');
  const targets = { order: 0, sets: 3, reps: 8, weightKg: 12.5, restSec: 60, notes: '' };
  // The first answer is lost, and the next try adds nothing twice.
  server.answer = async (request) => {
    // The service does the work first and only its answer is lost, so the caller sees a failure
    // although the exercise was saved.
    await service.handle(request);
    return noAnswer();
  };
  const dayId = state().myPlans.find((plan) => plan.id === id)!.days[0]!.id;
  await expect(state().addPlanExercise(id, dayId, exercise!, targets)).rejects.toThrow();
  server.answer = service.handle;
  // The connection is back: the list shows what has arrived, and the exercise in the form would be the next one.
  await state().loadMyPlans();
  // The order is 1 now, where the first try sent 0, and it must still count as the same exercise.
  await state().addPlanExercise(id, dayId, exercise!, { ...targets, order: 1 });
  const isThereOnce = () => {
    const [day] = state().myPlans.find((plan) => plan.id === id)!.days;
    // The match also compares the length, so a second copy of the exercise would fail here.
    expect(day?.exercises).toMatchObject([{ exerciseDetail: { name: exercise!.name }, weightKg: 12.5 }]);
  };
  isThereOnce();
  // Checked again after a load, so that the server's list and not just the store's has it once.
  await state().loadMyPlans();
  isThereOnce();
});

test('a plan is not taken for another one of the same name when its first request gets lost', async () => {
  const { id } = await state().createPlan('Beginners', '', 4);
  let isLost = false;
  server.answer = (request) => {
    // Only the first POST is lost, and it never reaches the service. The existing plan with the
    // same title must not be mistaken for its result.
    if (request.method !== 'POST' || isLost) return service.handle(request);
    isLost = true;
    return noAnswer();
  };
  expect((await state().createPlan('Beginners', '', 4)).id).not.toBe(id);
});

test('a list of plans that says nothing of their days takes none away', async () => {
  server.answer = async (request) => {
    const answer = await service.handle(request);
    // Only the list loses its days; other requests keep them, which is how the days get into the
    // store below.
    if (!request.url.endsWith('/plans/')) return answer;
    return json((JSON.parse(answer.body) as { days: unknown }[]).map(({ days, ...plan }) => plan));
  };
  await state().loadMyPlans();
  const plan = () => state().myPlans.at(-1)!;
  await state().loadPlanDays(plan().id);
  const { days } = plan();
  expect(days.length).toBeGreaterThan(0);
  await state().loadMyPlans();
  // The same array must survive the load, not merely an equal one.
  expect(plan().days).toBe(days);
});

test('a schedule opens with the last weeks, and keeps what was long ago once somebody has looked there', async () => {
  // Asked of the service directly, past the store, to have the full list to compare with.
  const all = (await (await service.askAs('coach'))('GET /api/coaching/sessions/')).body as { id: number }[];
  const ids = () => state().coachSessions.map(({ id }) => Number(id));
  await state().loadCoachSessions();
  const recent = ids();
  expect(recent.length).toBeLessThan(all.length);
  // The recent ones must be the end of the full list: with 4 loaded out of 10, the last 4 in the
  // same order.
  expect(recent).toEqual(all.slice(-recent.length).map(({ id }) => id));

  await state().loadEarlierCoachSessions();
  // An ordinary load after the look back must not shorten the schedule again.
  await state().loadCoachSessions();
  expect(ids()).toEqual(all.map(({ id }) => id));
});

test('a schedule comes whole from a server that takes no days', async () => {
  const all = (await (await service.askAs('coach'))('GET /api/coaching/sessions/')).body as unknown[];
  // Any request with a from or to in its query is refused, so the sessions can only come from one
  // without them.
  server.answer = (request) =>
    /[?&](from|to)=/.test(request.url) ? json({ from: ['Enter a valid date/time.'] }, 400) : service.handle(request);
  await state().loadCoachSessions();
  expect(state().coachSessions).toHaveLength(all.length);
  // Looking further back must neither fail nor add anything twice when the whole list is already
  // there.
  await state().loadEarlierCoachSessions();
  expect(state().coachSessions).toHaveLength(all.length);
});
