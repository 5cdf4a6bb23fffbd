import type { HttpRequest } from '@/native/http/types';

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
const APP = 'kavelInstallationId:v1';
const PUSH = 'pushInstallationId';

/** The app as it starts with these secrets on the phone: the ids it has read are forgotten. */
async function startApp(secrets: Record<string, string> = {}) {
  jest.resetModules();
  const { storedSecrets, secureStoreFailure } = await import('@/native/secureStore/fake');
  const { sentRequests, server } = await import('@/native/http/fake');
  for (const [name, value] of Object.entries(secrets)) storedSecrets.set(name, value);
  server.answer = () => ({ status: 204, body: '' });
  return {
    ...(await import('./installation')),
    ...(await import('./pushRegistration')),
    secrets: storedSecrets,
    secureStoreFailure,
    server,
    requests: sentRequests,
  };
}
let warn: jest.SpyInstance;
beforeEach(() => {
  warn = jest.spyOn(console, 'warn').mockReset();
});
const bodyOf = (request: HttpRequest | undefined) => JSON.parse(request?.body as string);

it('gives a new installation one id for both purposes, however many ask at once', async () => {
  const app = await startApp();
  await Promise.all([app.registerPushToken('fcm-1'), app.registerPushToken('fcm-2')]);
  const id = app.secrets.get(PUSH);
  expect(id).toMatch(UUID);
  expect(app.secrets.get(APP)).toBe(id);
  expect(app.requests.map((request) => bodyOf(request))).toEqual(
    ['fcm-1', 'fcm-2'].map((token) => ({
      installationId: id,
      appInstallationId: id,
      platform: 'android',
      token,
      environment: 'production',
      appVersion: expect.any(String),
      runtimeVersion: expect.any(String),
    })),
  );
});

it.each([
  [{ [`messageE2eeDeviceId:v2:7:app`]: 'new', 'messageE2eeDeviceId:7': 'old' }, 7, 'new'],
  [{ 'messageE2eeDeviceId:7': 'old' }, 7, 'old'],
  [{ 'messageE2eeDeviceId:7': 'old' }, 8, undefined],
  [{ 'messageE2eeDeviceId:7': 'old' }, undefined, undefined],
])('with %j registers the messaging device of viewer %s: %s', async (secrets, viewer, messageDeviceId) => {
  const app = await startApp({ ...secrets, [APP]: 'app', [PUSH]: 'push' });
  await app.registerPushToken('fcm', viewer);
  const body = bodyOf(app.requests[0]);
  expect(body).toMatchObject({ installationId: 'push', appInstallationId: 'app' });
  expect(body.messageDeviceId).toBe(messageDeviceId);
});

it('registers and leaves once more when only the answer got lost', async () => {
  const app = await startApp({ [PUSH]: 'push' });
  const { NoAnswerError } = await import('@/native/http/types');
  for (const work of [() => app.registerPushToken('fcm'), app.unregisterCurrentPushDevice]) {
    app.requests.length = 0;
    app.server.answer = () => {
      if (app.requests.length === 1) throw new NoAnswerError('network');
      return { status: 204, body: '' };
    };
    await work();
    expect(app.requests).toHaveLength(2);
  }
});

it('makes no new ids when the key store fails, and finds the old ones later', async () => {
  const app = await startApp({ [PUSH]: 'push' });
  app.secureStoreFailure.onRead = new Error('Keystore is locked');
  await expect(app.registerPushToken('fcm')).rejects.toThrow('Keystore is locked');
  await expect(app.getOrCreateInstallationId()).rejects.toThrow('Keystore is locked');
  expect([...app.secrets]).toEqual([[PUSH, 'push']]);

  app.secureStoreFailure.onRead = undefined;
  expect(await app.getOrCreateInstallationId()).toBe('push');
  expect(await app.getExistingInstallationId()).toBe('push');
});

it('unregisters what is registered, and lets a sign-out go on when it can not', async () => {
  const fresh = await startApp();
  await fresh.unregisterCurrentPushDevice();
  expect(fresh.requests).toEqual([]);

  const app = await startApp({ [PUSH]: 'a/b' });
  await app.unregisterCurrentPushDevice();
  expect(app.requests[0]).toMatchObject({
    method: 'DELETE',
    url: expect.stringMatching(/\/api\/push\/devices\/a%2Fb\/$/),
  });
  expect(warn).not.toHaveBeenCalled();

  app.server.answer = () => ({ status: 500, body: '' });
  await app.unregisterCurrentPushDevice();
  expect(warn).toHaveBeenCalledWith('[push] Could not unregister this installation.', expect.any(Error));
});
