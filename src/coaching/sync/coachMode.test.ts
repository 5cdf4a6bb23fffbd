/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { useCoachingStore } from '../store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { askAs } = useService('ana');
const state = useCoachingStore.getState;

let stop: (() => void)[] = [];
beforeEach(async () => {
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

test('somebody becomes a coach, and stops taking clients', async () => {
  await state().loadMyCoachProfile();
  expect(state().myCoachProfile).toBeNull();

  const { coachingId } = await state().generateCoachingId();
  expect(state().myCoachProfile).toEqual({ coachingId, username: 'ana', isAcceptingClients: true });
  expect((await state().generateCoachingId()).coachingId).toBe(coachingId);

  await state().setCoachAcceptingClients(false);
  expect(state().myCoachProfile?.isAcceptingClients).toBe(false);
  while (useSocialOutbox.getState().entries.length > 0) await settle();
  const ana = await askAs('ana');
  expect((await ana('GET /api/coaching/profile/')).body).toMatchObject({ coachingId, isAcceptingClients: false });
});

test('a lost connection does not make a coach somebody who is none', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  await state().loadMyCoachProfile();
  server.answer = noAnswer;
  await state().loadMyCoachProfile();
  expect(state().myCoachProfile).toMatchObject({ username: 'ana' });
});
