/*
 * Puts an earlier app's data on the phone, starts the app over it and checks what user 1 gets
 * back. Workouts, health settings and a dismissed date must be readable, and a waiting comment and
 * message must go out. The viewer is then changed to user 2, who must find neither the date nor
 * the workouts.
 */
import { sentRequests, server } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';

import { json, settle } from '../answers';
import { leaveEarlierPhone } from './phone';

/**
 * Only the middle of the three parts is filled, here with {"user_id":1} for user 1. The parts
 * before and after the dots stay empty.
 */
const tokenOf = (userId: number) => `.${btoa(JSON.stringify({ user_id: userId }))}.`;

beforeEach(() => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  storedItems.clear();
  server.answer = ({ method }) => (method === 'POST' ? json({ id: 9 }) : json([]));
});

it('finds everything again after an update, and sends what waited', async () => {
  await leaveEarlierPhone();
  // Imported only now, so that whatever these modules read while loading is already in its old
  // form on the phone.
  const { prepareViewerCaches } = await import('@/core/session/viewerCaches');
  const { bootstrapOfflineSocial } = await import('@/core/queue/bootstrap');
  // eslint-disable-next-line import/no-restricted-paths -- This is a start of the app.
  await import('@/startup');
  await prepareViewerCaches(tokenOf(1));
  const stop = bootstrapOfflineSocial();
  await settle(300);

  const comment = sentRequests.find(({ method, url }) => method === 'POST' && url.includes('/api/comments/'));
  expect([comment?.url, comment?.body]).toEqual([
    expect.stringMatching(/\/api\/comments\/$/),
    expect.stringContaining('See you there'),
  ]);
  const { getWorkouts } = await import('@/exercises/localWorkouts');
  expect(await getWorkouts()).toEqual([{ id: '3', title: 'Old', exercises: [] }]);
  const { createOwnedCopy } = await import('@/health/ownedCopy');
  expect(await createOwnedCopy('healthSync.v1', 'healthSync.owner').read()).toContain('"enabled":true');
  const dismissed = createOwnedCopy('weeklyReview.dismissed', 'weeklyReview.owner');
  expect(await dismissed.read()).toBe('2026-12-28');

  const { useMessageStore } = await import('@/messaging/store');
  await useMessageStore.getState().resumePendingOutbox({ id: 1 });
  expect(useMessageStore.getState().messagesByConversation.c).toMatchObject([{ body: 'From the cellar' }]);
  await settle();
  // The entry itself has to remain, as toContain fails on undefined even after "not". Only the
  // readable body must be gone.
  expect(storedItems.get('@kavel-message-outbox-v2:1')).not.toContain('cellar');

  await prepareViewerCaches(tokenOf(2));
  await settle();
  expect([await dismissed.read(), await getWorkouts()]).toEqual([null, []]);
  stop();
});
