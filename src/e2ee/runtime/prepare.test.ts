/*
 * Runs the preparation of a user's messaging device against a played server, with fakes for the
 * secure store and the other tabs. The tests put refusals into `server.before`, call
 * `ensureMessageE2ee` or `stateFor`, and compare what was sent with what the server and the stores
 * hold afterwards. Deactivation plays the part of a restart: it drops the state in memory but
 * leaves stored keys, so the next call has to prepare from storage.
 */
import { keyValue } from '@/native/keyValue';
import { secureStoreFailure, storedSecrets } from '@/native/secureStore/fake';
import { otherTab } from '@/native/tabs/fake';
import { json } from '@/testing/answers';
import { playServer, USER } from '@/testing/messageServer';
import { startOver } from '@/testing/startOver';

import { SESSION_REPAIR } from '../device/storageKeys';
import { deactivateMessageE2eeMemory } from './current';
import { ensureMessageE2ee, stateFor } from './prepare';

beforeEach(async () => {
  // The current state lives in module variables and outlives a test. Left there, it would be
  // handed to the next test for the same user without a registration.
  await deactivateMessageE2eeMemory();
  startOver(USER);
});

const refusal = (code: string) => json({ code, detail: 'No.' }, 409);

it('registers once for all who ask, with its first one-time keys, and is the same device afterwards', async () => {
  const server = playServer();
  // The second call comes while the first is still preparing, so `currentState` gives it the same
  // promise.
  const [first, second] = await Promise.all([ensureMessageE2ee(USER), ensureMessageE2ee(USER)]);
  expect(second).toEqual(first);
  const sent = server.sent('/devices/');
  expect(sent.map(({ oneTimeKeys }) => Object.keys(oneTimeKeys as object).length)).toEqual([40]);
  expect(sent[0]).toMatchObject({ deviceId: first.deviceId, platform: 'android' });

  await deactivateMessageE2eeMemory();
  // A copy, because the live map would only be compared with itself.
  const secrets = new Map(storedSecrets);
  await ensureMessageE2ee(USER);
  expect(storedSecrets).toEqual(secrets);
  const { identityKey, notificationPublicKey } = sent[0]!;
  expect(server.device()).toMatchObject({ ...first, identityKey, notificationPublicKey, oneTimeKeys: {} });
});

it('makes no new keys while the key store fails', async () => {
  playServer();
  await ensureMessageE2ee(USER);
  await deactivateMessageE2eeMemory();
  const secrets = new Map(storedSecrets);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  secureStoreFailure.onRead = new Error('locked');
  // A failed read must not pass for a missing key, or fresh keys would take the place of those
  // still stored.
  await expect(ensureMessageE2ee(USER)).rejects.toThrow('locked');
  delete secureStoreFailure.onRead;
  expect(storedSecrets).toEqual(secrets);
  await ensureMessageE2ee(USER);
  expect(storedSecrets).toEqual(secrets);
});

it('takes another id, once, when its own belongs to somebody else', async () => {
  const server = playServer();
  server.before['/devices/'] = () => json({ detail: 'This device belongs to another account.' }, 409);
  await expect(ensureMessageE2ee(USER)).rejects.toThrow();
  // Every attempt is refused, so empty `others` shows that preparation gives up after the second
  // id. Both requests carry the same keys.
  const [first, second, ...others] = server.sent('/devices/');
  expect(others).toEqual([]);
  expect(second).toEqual({ ...first, deviceId: expect.not.stringMatching(first!.deviceId as string) });
});

it.each(['message_device_permanently_retired', 'message_device_new_identity_required'])(
  'comes back with a new identity, and without its old repair, after %s',
  async (code) => {
    const server = playServer();
    const { deviceId } = await ensureMessageE2ee(USER);
    const former = server.device();
    await deactivateMessageE2eeMemory();
    // The marker names the present device id, so `introduceDevice` tries to finish this repair
    // before it registers; the refusal then has to lead to a fresh identity from there.
    const marker = { version: 1, phase: 'server_pending', operationId: 'a', deviceId, sessionGeneration: 0 };
    await keyValue.setItem(`${SESSION_REPAIR}${USER}`, JSON.stringify(marker));

    // Undefined leaves the request to the played server, which only a body with a new id achieves.
    const refuseFormer = (body: object) =>
      'deviceId' in body && body.deviceId !== deviceId ? undefined : refusal(code);
    server.before['/devices/'] = refuseFormer;
    server.before['/session-reset/'] = () => refusal(code);
    const state = await stateFor(USER);
    expect(state.deviceId).not.toBe(deviceId);
    for (const key of ['identityKey', 'signingKey'] as const) expect(state[key]).not.toBe(former[key]);
    expect(server.device()).toMatchObject({ deviceId: state.deviceId, identityKey: state.identityKey });
    expect(await keyValue.getItem(`${SESSION_REPAIR}${USER}`)).toBeNull();
  },
);

it('goes on as a new device where an earlier version left an identity, unless the key of that is gone', async () => {
  const server = playServer();
  const stored = { id: `messageE2eeDeviceId:${USER}`, pickleKey: `messageE2eePickleKey:${USER}` };
  const account = `@message-e2ee-account:${USER}`;
  storedSecrets.set(stored.id, 'former');
  await keyValue.setItem(account, 'pickled');
  // The account exists without its pickle key, so `hasLegacyAccount` throws before an engine is
  // made or the device is registered.
  await expect(ensureMessageE2ee(USER)).rejects.toMatchObject({ code: 'message_e2ee_local_key_missing' });
  expect(await keyValue.getItem(account)).toBe('pickled');

  storedSecrets.set(stored.pickleKey, 'key');
  server.before['/devices/'] = ({ deviceId }) =>
    deviceId === 'former' ? refusal('message_device_new_identity_required') : undefined;
  const { deviceId } = await ensureMessageE2ee(USER);
  // The failed attempt above adds nothing here, as it ended before registration.
  expect(server.sent('/e2ee/devices/').map((sent) => sent.deviceId)).toEqual(['former', deviceId]);
  expect(await keyValue.getItem(account)).toBeNull();
  expect(storedSecrets.has(stored.pickleKey)).toBe(false);
});

it('gives nothing to work that a sign-out or another user has overtaken, and registers no device for it', async () => {
  const server = playServer();
  const overtaken = ensureMessageE2ee(USER);
  const other = ensureMessageE2ee(12);
  // From generation 0, the first call would get 1, the change of user makes it 2 and the second
  // call 3, so state 1 is no longer current.
  await expect(overtaken).rejects.toMatchObject({ code: 'message_e2ee_state_inactive' });
  await other;
  expect(server.sent('/devices/')).toHaveLength(1);
  const late = stateFor(12);
  // Raises the generation before `late` gets past its first wait, so even a finished state is
  // refused.
  await deactivateMessageE2eeMemory();
  await expect(late).rejects.toMatchObject({ code: 'message_e2ee_state_inactive' });
});

it('is the new device in every tab once one of them has replaced it', async () => {
  const server = playServer();
  const before = await stateFor(USER);
  const storedAs = [...storedSecrets.keys()].find((name) => name.startsWith('messageE2eeDeviceId:v2:'))!;
  storedSecrets.set(storedAs, 'another');
  otherTab.tell('message-device', 12);
  // News about a user who isn't signed in here leaves the very same state object in place.
  expect(await stateFor(USER)).toBe(before);
  otherTab.tell('message-device', USER);
  expect((await stateFor(USER)).deviceId).toBe('another');
  expect(server.device().deviceId).toBe('another');
});

it('prepares again after a failure', async () => {
  const server = playServer();
  server.before['/devices/'] = () => json({ detail: 'Busy.' }, 503);
  // The answer has a detail but no code, so the error takes its code from the fallback.
  await expect(ensureMessageE2ee(USER)).rejects.toMatchObject({ message: 'Busy.', code: 'device_registration_failed' });
  server.before = {};
  await expect(ensureMessageE2ee(USER)).resolves.toHaveProperty('deviceId');
});
