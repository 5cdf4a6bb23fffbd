import { storedFolders } from '@/native/files/fake';
import { server } from '@/native/http/fake';
import type { NetworkState } from '@/native/network/types';
import { noAnswer, settle } from '@/testing/answers';

import { prepareViewerCaches } from '../session/viewerCaches';
import { bootstrapOfflineSocial, onReconnect } from './bootstrap';
import { registerOutboxHandler } from './handlers';
import type { OutboxEntry } from './records';
import { saveOutboxEntries } from './storage';
import { enqueueAction, useSocialOutbox } from './store';

const mockNetwork = { report: (_: NetworkState) => {} };
jest.mock('@/native/network', () => ({
  network: {
    get: async () => ({ isConnected: false }),
    subscribe(listener: (state: NetworkState) => void) {
      mockNetwork.report = listener;
      return () => {};
    },
  },
}));

const tokenOf = (userId: number) => `.${btoa(JSON.stringify({ user_id: userId }))}.`;
const mediaOf = (id: string) => `file:///documents/social-outbox/${id}/`;
const waiting = (payload: unknown): OutboxEntry => ({
  id: '1',
  kind: 'post',
  payload,
  dedupeKey: null,
  status: 'queued',
  attempts: 0,
  createdAt: 1,
  updatedAt: 1,
  lastError: null,
});

it('shows what waits as soon as the viewer is known, before anything can be sent', async () => {
  await saveOutboxEntries('user:3', { put: [waiting({ clientId: 'caro' })], remove: [] });
  await prepareViewerCaches(tokenOf(3));
  await settle();
  expect(useSocialOutbox.getState().entries).toMatchObject([{ payload: { clientId: 'caro' } }]);
  await prepareViewerCaches(null);
});

it("keeps each account's actions and media apart, and sends on the return of the connection", async () => {
  const steps: unknown[] = [];
  server.answer = noAnswer;
  registerOutboxHandler('post', { send: async (payload) => void steps.push(payload) });
  const [anas, bens] = ['ana', 'ben'].map((clientId) => ({ clientId }));
  await saveOutboxEntries('user:2', { put: [waiting(bens)], remove: [] });
  for (const id of ['ana', 'ben', 'forgotten']) storedFolders.add(mediaOf(id));

  onReconnect(() => steps.push('refreshed'));
  const stop = bootstrapOfflineSocial();
  await settle();
  await enqueueAction('post', anas);
  expect(useSocialOutbox.getState()).toMatchObject({ viewer: 'anonymous', entries: [{ payload: anas }] });

  await prepareViewerCaches(tokenOf(2));
  await settle();
  expect(useSocialOutbox.getState()).toMatchObject({ viewer: 'user:2', entries: [{ payload: bens }] });
  expect([...storedFolders]).toEqual([mediaOf('ana'), mediaOf('ben')]);

  mockNetwork.report({ isConnected: true });
  await settle();
  expect(steps).toEqual(['refreshed', bens]);
  stop();
});
