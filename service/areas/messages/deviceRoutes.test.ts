/** @jest-environment node */
import { randomUUID } from 'node:crypto';

import { deviceRetirementText, sessionResetText } from '../../../src/e2ee/protocol';
import { testService, type TestService } from '../../testService';
import { listenFor } from './live';
import { conversations } from './records';
import { newKey, newOneTimeKeys, testDevices, type TestDevice } from './testDevice';

let service: TestService;
/**
 * Both helpers are tied to one service, so they are taken anew in beforeEach together with it.
 */
let newDevice: ReturnType<typeof testDevices>['newDevice'];
let newRegisteredDevice: ReturnType<typeof testDevices>['newRegisteredDevice'];
beforeEach(async () => {
  service = await testService();
  ({ newDevice, newRegisteredDevice } = testDevices(service));
});
afterEach(async () => {
  // The real clock comes back first, since one test replaces Date.now, and then the service stops.
  jest.restoreAllMocks();
  await service.stop();
});

/**
 * Finds the device in its owner's own list. Retired devices stay in that list, so this also shows
 * the state after a removal; it gives undefined for a device that isn't registered.
 */
const statusOf = async (device: TestDevice) => {
  const { devices } = (await device.ask('GET /api/messages/e2ee/devices/')).body;
  return devices.find(({ deviceId }: { deviceId: string }) => deviceId === device.deviceId);
};

/**
 * The signature covers the operation's id, so calling this twice with one id repeats the same
 * request, while a new id makes a new operation.
 */
const reset = (device: TestDevice, operationId: string) => {
  const deviceSignature = device.sign(sessionResetText(device.name, operationId));
  return device.tell('session-reset', { operationId, deviceSignature });
};

/**
 * Takes the first conversation that has the asker and the owners of all missing devices as
 * members, so the tests rely on the service starting with such conversations. Only devices named
 * in "missing" may get a one-time key in the answer; without them this is a plain look at the
 * directory.
 */
const recipients = async (device: TestDevice, missing: TestDevice[] = []) => {
  const talk = service.data
    .table(conversations)
    .find(
      ({ memberIds }) => memberIds.includes(device.userId) && missing.every((one) => memberIds.includes(one.userId)),
    )!;
  const { body } = await device.ask(`POST /api/messages/conversations/${talk.id}/e2ee/recipients/`, {
    currentDeviceId: device.deviceId,
    missingDeviceIds: missing.map(({ deviceId }) => deviceId),
  });
  return body;
};

test('a device is woken by its next sign-in, and gone for good once it was removed', async () => {
  const device = await newDevice('ana');
  // Not registered yet, so there is nothing to wake: a heartbeat never adds a device.
  expect((await device.tell('heartbeat', { resume: true })).status).toBe(404);
  // Ana has no recovery vault here, so the device is active at once and has no challenge to get
  // signed.
  expect((await device.register(newOneTimeKeys(3))).body).toMatchObject({
    pendingRecoveryApproval: false,
    approvalChallenge: '',
    sessionGeneration: 0,
    oneTimeKeyCount: 3,
  });
  expect(await statusOf(device)).toMatchObject({ active: true, retiredReason: '' });

  expect((await device.tell('suspend')).status).toBe(204);
  // A heartbeat without "resume" updates when the device was last seen, but leaves it suspended.
  await device.tell('heartbeat');
  expect(await statusOf(device)).toMatchObject({ active: false, retiredReason: 'logout_suspended' });
  await device.tell('heartbeat', { resume: true });
  expect(await statusOf(device)).toMatchObject({ active: true });

  expect((await device.cancel()).status).toBe(409);
  // The second round finds the device retired already and still answers 204, so a device that lost
  // the first answer can ask again.
  for (let time = 0; time < 2; time += 1) expect((await device.retire()).status).toBe(204);
  expect((await device.tell('heartbeat', { resume: true })).status).toBe(409);
  expect((await device.register()).body.code).toBe('message_device_permanently_retired');
  // The row of the retired device stays in the table with its keys. The same keys under a fresh id
  // are therefore recognised, and refused.
  const underNewName = { ...device.registration, deviceId: randomUUID(), oneTimeKeys: {} };
  expect((await device.ask('POST /api/messages/e2ee/devices/', underNewName)).body.code).toBe(
    'message_device_new_identity_required',
  );
});

test('no registration changes a device of somebody else, or the keys that others trust', async () => {
  const [device, other] = [await newRegisteredDevice('ana'), await newDevice('ben')];
  // Sends the registration of Ana's device again through whichever account asks, with only the
  // given fields changed.
  const again = (ask: TestDevice['ask'], changes: object) =>
    ask('POST /api/messages/e2ee/devices/', { ...device.registration, oneTimeKeys: {}, ...changes });

  // The owner is checked before the keys, so Ben is refused although every key matches.
  expect((await again(other.ask, {})).body.code).toBe('device_id_owned_by_another_account');
  for (const key of ['identityKey', 'signingKey', 'notificationPublicKey']) {
    const { body } = await again(device.ask, { [key]: newKey() });
    // The key's name is compared along with the code, so that a failure tells which of the three
    // keys it was.
    expect([key, body.code]).toEqual([key, 'message_device_new_identity_required']);
  }
  // Eight base64 characters with one "=" hold 5 bytes, and a public key must have 32.
  expect((await again(device.ask, { identityKey: 'c2hvcnQ=' })).status).toBe(400);
  // The leading space is refused before the text is decoded. Otherwise a lenient decoder could
  // take it for the same key, though the text differs from the signed one.
  expect((await again(device.ask, { identityKey: ` ${device.registration.identityKey}` })).status).toBe(400);
  expect(await statusOf(device)).toMatchObject({ identityKey: device.registration.identityKey });
});

test('sessions are reset by their device only', async () => {
  const [device, other] = [await newDevice('ana'), await newRegisteredDevice('ben')];
  await device.register(newOneTimeKeys(2));
  const operationId = randomUUID();
  const text = sessionResetText(device.name, operationId);
  // An honest request. Each forgery below changes one thing in it, or who sends it, so the refusal
  // can have no other cause.
  const body = { installationId: device.installationId, operationId, deviceSignature: device.sign(text) };

  // A wrong person or installation gets 404, as if the device didn't exist. Only a request that
  // names the device correctly gets as far as the signature, and then fails with 403.
  const forgeries: [string, TestDevice, object, number][] = [
    ['another person', other, {}, 404],
    ['another installation', device, { installationId: randomUUID() }, 404],
    ['another device’s signature', device, { deviceSignature: other.sign(text) }, 403],
    ['another operation', device, { operationId: randomUUID() }, 403],
    ['another purpose', device, { deviceSignature: device.sign(deviceRetirementText(device.name)) }, 403],
  ];
  for (const [name, { ask }, changed, refusal] of forgeries) {
    const path = `/api/messages/e2ee/devices/${device.deviceId}/session-reset/`;
    expect([name, (await ask(`POST ${path}`, { ...body, ...changed })).status]).toEqual([name, refusal]);
  }
  // Registering again shows the stored state: the generation hasn't moved, and both one-time keys
  // are still there.
  expect((await device.register()).body).toMatchObject({ sessionGeneration: 0, oneTimeKeyCount: 2 });
});

test('sessions are reset once an operation, and seldom', async () => {
  const device = await newDevice('ana');
  const keys = newOneTimeKeys(2);
  await device.register(keys);
  const [first, second] = [randomUUID(), randomUUID()];
  // The device starts at generation 0, so its first reset leads to 1.
  const answer = { operationId: first, sessionGeneration: 1 };
  expect((await reset(device, first)).body).toEqual(answer);
  // Keys of the former sessions stay out of use, even when the device sends them again.
  expect((await device.register({ ...keys, next: newKey() })).body.oneTimeKeyCount).toBe(1);
  // The repeated operation is looked up before the pause is checked, so it gets its old answer
  // instead of a 429.
  expect((await reset(device, first)).body).toEqual(answer);
  // Less than a second has passed since the first reset, so the remaining time is rounded up to
  // the full 300 seconds.
  expect((await reset(device, second)).body).toMatchObject({
    code: 'message_session_reset_rate_limited',
    retry_after_seconds: 300,
  });
  expect((await device.register()).body).toMatchObject({ sessionGeneration: 1, oneTimeKeyCount: 1 });

  // One second more than the pause of 300 seconds.
  const later = Date.now() + 301_000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  expect((await reset(device, second)).body.sessionGeneration).toBe(2);
  // The device is at generation 2 by now, but the first operation still answers with the 1 that it
  // led to.
  expect((await reset(device, first)).body).toEqual(answer);
});

test('nobody uses up the one-time keys of somebody else, who hears when few are left', async () => {
  const [ana, ben] = [await newRegisteredDevice('ana'), await newDevice('ben')];
  const coach = await newRegisteredDevice('coach');
  await ben.register(newOneTimeKeys(22));
  const heard: object[] = [];
  const stop = listenFor(service.data, ben.userId, (frame) => heard.push(frame));
  // Tells whether this claim brought a one-time key for any device. It is false once the asker
  // gets none.
  const claim = async (device: TestDevice) =>
    (await recipients(device, [ben])).devices.some(({ oneTimeKey }: { oneTimeKey: object | null }) => oneTimeKey);
  const claims = [];
  for (let time = 0; time < 12; time += 1) claims.push(await claim(ana));
  // Ana gets 10 keys and then no more, though 12 of the 22 are left.
  expect(claims).toEqual([...Array<boolean>(10).fill(true), false, false]);
  expect(heard).toEqual([]);
  // The limit is the asker's own: the coach still gets a key. That leaves 11, and only now does
  // Ben hear of it; at 12 nothing was sent.
  expect(await claim(coach)).toBe(true);
  expect(heard).toEqual([{ type: 'message.keys_low', devicesLowOnKeys: [ben.deviceId] }]);
  stop();
});

test('each one-time key goes to one asker, and only to who needs it', async () => {
  const [ana, ben] = [await newRegisteredDevice('ana'), await newDevice('ben')];
  const [elsewhere, coach] = [await newRegisteredDevice('ana'), await newRegisteredDevice('coach')];
  const keys = newOneTimeKeys(2);
  await ben.register(keys);
  // Gives the public key that was handed out for Ben's device, or undefined if there was none.
  const claimedBy = async (device: TestDevice, missing = [ben]) => {
    const { devices } = await recipients(device, missing);
    return devices.find(({ deviceId }: { deviceId: string }) => deviceId === ben.deviceId).oneTimeKey?.publicKey;
  };

  const { devices, ready } = await recipients(ana);
  expect(ready).toBe(true);
  // The list must match in length and order: both of Ana's devices, then Ben's. Nobody was named
  // as missing, so no key is spent.
  expect(devices).toMatchObject([
    { deviceId: ana.deviceId, userId: ana.userId, isCurrentDevice: true, oneTimeKey: null },
    { deviceId: elsewhere.deviceId, isCurrentDevice: false },
    { deviceId: ben.deviceId, userId: ben.userId, signingKey: ben.registration.signingKey, oneTimeKey: null },
  ]);
  // Asked one after the other, the two must get different keys. The sets leave open who got which.
  const claimed = [await claimedBy(ana), await claimedBy(coach)];
  expect(new Set(claimed)).toEqual(new Set(Object.values(keys)));
  // Sent again, since the answer to the registration was lost.
  await ben.register(keys);
  // Both keys are used up, and sending them again doesn't bring them back.
  expect(await claimedBy(elsewhere)).toBeUndefined();

  const [talk] = service.data.table(conversations).filter(({ memberIds }) => !memberIds.includes(coach.userId));
  const path = `POST /api/messages/conversations/${talk!.id}/e2ee/recipients/` as const;
  const ask = (device: TestDevice, currentDeviceId: string) =>
    device.ask(path, { currentDeviceId, missingDeviceIds: [] });
  // Somebody outside the conversation gets 404, and so does a member who gives another person's
  // device as the current one.
  expect((await ask(coach, coach.deviceId)).status).toBe(404);
  expect((await ask(ana, ben.deviceId)).status).toBe(404);
});
