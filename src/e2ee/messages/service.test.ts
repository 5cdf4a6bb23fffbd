/** @jest-environment node */
import { randomUUID } from 'node:crypto';

import { viewerIdFromToken } from '@/core/session/accessToken';
import type { HttpRequest } from '@/native/http/types';

import { conversations } from '../../../service/areas/messages/records';
import { testService, type TestService } from '../../../service/testService';

/**
 * Replaced before each test. `handle` reads the variable at the moment of a request, so the apps
 * opened in a test talk to the service started for it.
 */
let service: TestService;
beforeEach(async () => {
  service = await testService();
});
afterEach(() => service.stop());

/**
 * Cuts off scheme and host, because `inject` is given just the path, and hands back the status and
 * the body text that the fake HTTP layer answers with.
 */
async function handle({ method, url, headers, body }: HttpRequest) {
  const path = url.replace(/^https?:\/\/[^/]+/, '');
  const answer = await service.app.inject({ method, url: path, headers, body: body as string });
  return { status: answer.statusCode, body: answer.body };
}

/** A copy of the app with a memory and a storage of its own, on which somebody has signed in. */
async function openApp(username: string) {
  const { access } = await service.signIn(username);
  const userId = Number(viewerIdFromToken(access));
  // Has to run inside `isolateModulesAsync`: each `import()` in it then resolves in the registry
  // of that one app. With static imports at the top, both people would share one set of module
  // state and one stored token.
  const load = async () => {
    const { startOver } = await import('@/testing/startOver');
    startOver(userId);
    (await import('@/native/http/fake')).server.answer = handle;
    await (await import('@/core/session/tokens')).setStoredToken('accessToken', access);
    const { client } = await import('@/core/api/client');
    return { ...(await import('./payloads')), ...(await import('../runtime/prepare')), client };
  };
  // Filled in by the callback below, which the compiler can't follow, hence the `!` where it is
  // read.
  let app: Awaited<ReturnType<typeof load>>;
  await jest.isolateModulesAsync(async () => {
    app = await load();
  });
  const { ensureMessageE2ee, encryptMessagePayload, decryptMessagePayload, client } = app!;
  await ensureMessageE2ee(userId);
  const path = (conversationId: string) => `/api/messages/conversations/${conversationId}/messages/`;
  return {
    userId,
    async send(conversationId: string, body: string) {
      const clientMessageId = randomUUID();
      const payload = { version: 1, eventType: 'message', body };
      // Takes the four lists out of the encrypted result; what remains in `sent` is posted as it
      // is.
      const { deviceEnvelopes, notificationEnvelopes, recoveryEnvelopes, skippedDeviceIds, ...sent } =
        await encryptMessagePayload({ userId, conversationId, clientMessageId, payload });
      const lists = { deviceEnvelopes, notificationEnvelopes, recoveryEnvelopes, skippedDeviceIds };
      // Each list travels as a JSON text inside the body, so an empty one is sent as `[]` rather
      // than left out.
      const texts = Object.fromEntries(Object.entries(lists).map(([name, list]) => [name, JSON.stringify(list)]));
      // Has to be the id that was given to the encryption, since envelopes are sealed for a
      // message named by its conversation and this id.
      await client.post(path(conversationId), { ...sent, ...texts, clientMessageId });
    },
    /** The newest first, as they come. */
    async read(conversationId: string) {
      const { data } = await client.get<{ results: { encryptionVersion: string }[] }>(path(conversationId));
      const encrypted = data.results.filter(({ encryptionVersion }) => encryptionVersion === 'e2ee_olm_v1');
      // The decryptions run side by side, but `Promise.all` keeps the order of the list. One that
      // fails makes the whole read fail.
      const payloads = await Promise.all(encrypted.map((message) => decryptMessagePayload(userId, message)));
      return payloads.map(({ body }) => body);
    },
  };
}

it('lets two people write to each other through a service that can read nothing', async () => {
  // The second `openApp` starts after the first has ended, and both devices are prepared before
  // anything is sent.
  const [ana, ben] = [await openApp('ana'), await openApp('ben')];
  const both = [ana.userId, ben.userId];
  const talk = service.data.table(conversations).find(({ memberIds }) => both.every((id) => memberIds.includes(id)))!;
  for (const text of ['One', 'Two', 'Three']) await ana.send(talk.id, text);
  expect(await ben.read(talk.id)).toEqual(['Three', 'Two', 'One']);
  await ben.send(talk.id, 'Four');
  await ana.send(talk.id, 'Five');
  const all = ['Five', 'Four', 'Three', 'Two', 'One'];
  expect(await ana.read(talk.id)).toEqual(all);
  // Ben has read the first three before, so this also shows that a message can be decrypted a
  // second time, and that a sender can read what he wrote himself.
  expect(await ben.read(talk.id)).toEqual(all);
});
