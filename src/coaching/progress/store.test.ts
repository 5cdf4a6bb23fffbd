/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { addDaysIso, localToday } from '@/core/localDate';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import { useNutritionStore } from '@/nutrition/store';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { progressOf, useProgressStore } from './store';

// Stands in for the native side, so that the app counts as active throughout.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { askAs, handle } = useService('coach');
const { load } = useProgressStore.getState();
/**
 * What the store holds at this moment for a client, or for the viewer when called without one.
 */
const known = (clientId?: number) => progressOf(clientId)(useProgressStore.getState());

/**
 * The ids are the service's to give out, so a client is looked up by name.
 */
async function clientNamed(name: string): Promise<number> {
  const { body } = await (await askAs('coach'))('GET /api/coaching/clients/');
  return (body as { client: { id: number; username: string } }[]).find(({ client }) => client.username === name)!.client
    .id;
}

// Loads fail on purpose in these tests, and the store logs each failure.
beforeEach(() => jest.spyOn(console, 'error').mockImplementation(() => {}));

test('loads anew at each visit, and shows what it knew while nobody answers', async () => {
  const emil = await clientNamed('emil');
  server.answer = noAnswer;
  await load(emil);
  // Nothing was known before, so each part ends as null: asked for in vain.
  expect(known(emil)).toEqual({ exercises: null, weight: null, running: null, nutrition: null });

  server.answer = handle;
  // Not awaited yet: the store clears the nulls before its first wait, so the next line already
  // sees undefined, which means on its way.
  const again = load(emil);
  expect(known(emil).running).toBeUndefined();
  await again;
  const exercises = expect.arrayContaining([expect.objectContaining({ exerciseName: 'Deadlift' })]);
  expect(known(emil)).toMatchObject({ exercises, running: { plan: null } });
  // Loading a client leaves the viewer's own entry untouched.
  expect(known()).toEqual({});

  server.answer = noAnswer;
  await load(emil);
  // A failed load keeps what an earlier one brought, instead of putting null over it.
  expect(known(emil).exercises).toEqual(exercises);
});

test('ends with the account', async () => {
  await load();
  expect(known().nutrition).toMatchObject({ shared: true });
  resetInMemoryAccountState();
  expect(known()).toEqual({});
});

// Goes through the whole way of a weigh-in: queued while nobody answers, shown as pending on top
// of the last answer, sent later, and followed by a new trend from the service.
test('a weigh-in without reception shows at once and arrives on its day, and an earlier one is put right', async () => {
  const [yesterday, dayBefore] = [addDaysIso(localToday(), -1), addDaysIso(localToday(), -2)];
  // Both must run for the outbox to send by itself; each returns the function that ends it.
  const stops = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
  const { logWeight } = useNutritionStore.getState();
  // Waits until the outbox is empty, which is when everything queued has gone out.
  const isSent = async () => {
    while (useSocialOutbox.getState().entries.length > 0) await settle();
  };
  // The wrong weight has to reach the service first, so that there is a stored one to put right.
  await logWeight(100, dayBefore);
  await isSent();
  await load();
  expect(known().weight).toMatchObject({ trendWeightKg: 100 });

  server.answer = noAnswer;
  await logWeight(88.1, dayBefore);
  await logWeight(88.4, yesterday);
  const corrected = [
    { date: dayBefore, weightKg: 88.1 },
    { date: yesterday, weightKg: 88.4 },
  ];
  await load();
  // The load has failed, yet both weights are there as pending, and 88.1 has replaced the 100 of
  // the same day.
  expect(known().weight?.entries).toEqual(corrected.map((entry) => ({ ...entry, isPending: true })));

  server.answer = handle;
  await isSent();
  // An empty outbox is not enough: the trend changes only with the reload that the store starts
  // once a weigh-in is done.
  while (known().weight?.trendWeightKg === 100) await settle();
  // The trend is now the mean of the two, (88.1 + 88.4) / 2 = 88.25, and neither entry is pending
  // any more.
  expect(known().weight).toMatchObject({ entries: corrected, trendWeightKg: 88.25 });
  stops.forEach((stop) => stop());
});
