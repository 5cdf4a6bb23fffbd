/** @jest-environment node */
import { server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { coachLinks } from '../../../service/areas/coaching/records';
import { personNamed } from '../../../service/areas/people/records';
import { useCoachingStore } from '../store';

const service = useService('coach');
const state = useCoachingStore.getState;

/** The first write arrives and its answer gets lost; any further one is refused, as what has been done already. */
function loseFirstWrite(): void {
  let isLost = false;
  server.answer = async (request) => {
    if (request.method === 'GET') return service.handle(request);
    if (isLost) return json({ detail: 'This was done already.' }, 400);
    isLost = true;
    await service.handle(request);
    return noAnswer();
  };
}

test.each([
  ['accept', 'mia', 'active'],
  ['decline', 'noah', undefined],
] as const)('a client hears "%s" once, though its answer got lost', async (action, username, status) => {
  const { data } = service.service();
  const [coachId, clientId] = ['coach', username].map((name) => personNamed(data, name).id) as [number, number];
  const { id } = data.table(coachLinks).insert({ coachId, clientId, status: 'pending' });
  await state().loadClients();
  loseFirstWrite();
  await state().respondToLink(id, action);
  expect(data.table(coachLinks).get(id)?.status).toBe(status);
});

test('shows as a client whom another phone has accepted, when this one declines', async () => {
  const { data } = service.service();
  const [coachId, clientId] = ['coach', 'kofi'].map((name) => personNamed(data, name).id) as [number, number];
  const { id } = data.table(coachLinks).insert({ coachId, clientId, status: 'pending' });
  await state().loadClients();
  data.table(coachLinks).update(id, { status: 'active' });
  await expect(state().respondToLink(id, 'decline')).rejects.toThrow();
  await settle();
  expect(state().clients.find(({ linkId }) => linkId === id)?.status).toBe('active');
});

test('a coach is asked once, though the answer got lost', async () => {
  const ask = await service.askAs('ana');
  await ask('POST /api/coaching/profile/');
  await state().loadMyCoaches();
  loseFirstWrite();
  await state().linkByUsername('Ana');
  const requests = (await ask('GET /api/coaching/clients/')).body;
  expect(requests).toMatchObject([{ status: 'pending', client: { username: 'coach' } }]);
});
