/** @jest-environment node */
import { randomUUID } from 'node:crypto';

import { isSignedBy, messageRecoveryAuthorization } from '../../../src/e2ee/protocol';
import { testService, type TestService } from '../../testService';
import { testDevices, type TestDevice } from './testDevice';
import { newTestVault, setUpTestVault, signedVaultRequest } from './testVault';

const RECOVERY = '/api/messages/e2ee/recovery/';

let service: TestService;
let devices: ReturnType<typeof testDevices>;
// The first test expects ana to have no vault yet, and others remove devices for good, so no test
// may inherit the service of another.
beforeEach(async () => {
  service = await testService();
  devices = testDevices(service);
});
afterEach(() => service.stop());

/**
 * Sends the body just as it is given, so that forged ones get through to the service.
 */
const update = (device: TestDevice, body: object) => device.ask(`PUT ${RECOVERY}`, body);

test('the first vault counts, also for a second device that sets one up at the same time', async () => {
  const [one, two] = [await devices.newRegisteredDevice('ana'), await devices.newRegisteredDevice('ana')];
  expect((await one.ask(`GET ${RECOVERY}`)).body).toEqual({ enabled: false });

  const request = signedVaultRequest(one, 'setup', newTestVault().payload);
  const { body } = await one.ask(`POST ${RECOVERY}`, request);
  expect(body).toMatchObject({ enabled: true, transitionChain: [], reanchorRequired: false });
  expect(body.vault).toMatchObject({
    epoch: 1,
    revision: 1,
    credentials: request.credentials,
    creatorDeviceId: one.deviceId,
    creatorSigningKey: one.registration.signingKey,
    creatorSignature: request.creatorSignature,
  });
  // The answer carries the very text that was signed, so a device can check the creator's
  // signature with nothing but this answer.
  expect(isSignedBy(one.registration.signingKey, body.vault.creatorAuthorization, request.creatorSignature)).toBe(true);

  const late = signedVaultRequest(two, 'setup', newTestVault().payload);
  // The second device gets the first vault back both for a copy of the first request and for one
  // with a vault of its own. The copy is accepted from it because the signature is checked against
  // the device named in the body, which belongs to the same person.
  for (const again of [request, late]) expect((await two.ask(`POST ${RECOVERY}`, again)).body).toEqual(body);
});

test('a vault is changed only by a trusted device of its owner that has it open and up to date', async () => {
  const [device, own, other] = [
    await devices.newRegisteredDevice('ana'),
    await devices.newRegisteredDevice('ana'),
    await devices.newRegisteredDevice('ben'),
  ];
  const current = await setUpTestVault(device);
  // The order matters: `own` was registered before there was a vault and is trusted, while this
  // one comes after it and has to wait for approval.
  const waiting = await devices.newRegisteredDevice('ana');
  const { payload } = current.vault;
  // Only the credentials are new, since an update has to keep both public keys of the vault.
  const changed = { ...payload, credentials: newTestVault().payload.credentials };
  const honest = signedVaultRequest(device, 'update', changed, current);
  const signed = (...[by, action, as, was]: Parameters<typeof signedVaultRequest>) =>
    signedVaultRequest(by, action, as, was);

  // Each entry departs from the honest request in one respect and names the status that it must
  // get. Ben's device signs with ana's user id, so that it is refused for its owner and not for a
  // wrong text. The later revision gives 409 and not 403, because the revision is compared before
  // the signatures: 2 was sent, and the vault has 1.
  const forgeries: [string, object, number][] = [
    ['a changed field', { ...honest, privateKeyNonce: newTestVault().payload.privateKeyNonce }, 403],
    ['another person’s device', signed({ ...other, userId: device.userId }, 'update', changed, current), 404],
    ['a device that waits for approval', signed(waiting, 'update', changed, current), 403],
    ['another device’s signature', { ...honest, creatorDeviceId: own.deviceId }, 403],
    ['another action', signed(device, 'reset', changed, current), 403],
    ['a vault that isn’t open', signed(device, 'update', changed, { ...current, vault: newTestVault() }), 403],
    ['no vault signature', { ...honest, vaultTransitionSignature: undefined }, 403],
    ['another vault', signed(device, 'update', changed, { ...current, id: randomUUID() }), 403],
    ['a later revision', signed(device, 'update', changed, { ...current, revision: 2 }), 409],
    ['new keys without a new vault', signed(device, 'update', newTestVault().payload, current), 400],
    [
      'a credential that opens nothing',
      signed(device, 'update', { ...changed, credentials: [{ ...changed.credentials[0]!, kdfParams: {} }] }, current),
      400,
    ],
  ];
  // All go to the same vault. If one were accepted, the revision would rise and those after it
  // would fail with 409. The name is compared along with the status so that a failure shows which
  // entry it was.
  for (const [name, body, refusal] of forgeries) {
    expect([name, (await update(device, body)).status]).toEqual([name, refusal]);
  }
  expect((await device.ask(`GET ${RECOVERY}`)).body.vault).toMatchObject({ ...payload, revision: 1 });

  const answer = (await update(device, honest)).body;
  expect(answer.vault).toMatchObject({ ...changed, id: current.id, epoch: 1, revision: 2 });
  // The repeated body still says revision 1 although the vault now has 2. It is recognised by its
  // signature and gets the same answer instead of a conflict.
  expect((await update(device, honest)).body).toEqual(answer);
  // Rightly signed by a trusted device and by the vault, but for revision 1, so that being late is
  // all that is wrong with it.
  const stale = signed(own, 'update', payload, current);
  expect(await update(own, stale)).toMatchObject({ status: 409, body: { code: 'message_recovery_revision_conflict' } });
});

test('each rotation leads on from the vault before it', async () => {
  const device = await devices.newRegisteredDevice('ana');
  const start = await setUpTestVault(device);
  // Replaces the vault and returns the new one in the shape that the next call takes. The request
  // is sent twice on purpose: the second time must not make another vault, or the epochs below
  // would be too high.
  const reset = async (current: typeof start) => {
    const vault = newTestVault();
    const request = signedVaultRequest(device, 'reset', vault.payload, current);
    const { body } = await device.ask(`POST ${RECOVERY}reset/`, request);
    expect((await device.ask(`POST ${RECOVERY}reset/`, request)).body).toEqual(body);
    return { body, next: { vault, id: body.vault.id, revision: body.vault.revision } };
  };
  const { next } = await reset(start);
  const { body } = await reset(next);

  // The vault that was set up has epoch 1, and two resets lead to 3. The chain has two entries and
  // not three, because the first vault replaced nothing.
  expect(body.vault.epoch).toBe(3);
  expect(body.transitionChain).toMatchObject([
    { id: next.id, epoch: 2, previousVaultId: start.id },
    { id: body.vault.id, epoch: 3, previousVaultId: next.id },
  ]);
  // The step at index 0 leads to epoch 2 and is signed by `start`; the one at index 1 leads to
  // epoch 3 and is signed by `next`. The text must also come out the same when it is rebuilt from
  // the payload in the chain, as a device following the chain can do.
  for (const [index, before] of [start, next].entries()) {
    const step = body.transitionChain[index];
    const { approvalSigningKey } = before.vault.payload;
    expect(step.previousApprovalSigningKey).toBe(approvalSigningKey);
    expect(isSignedBy(approvalSigningKey, step.transitionAuthorization, step.transitionSignature)).toBe(true);
    const rebuilt = { userId: device.userId, currentVaultId: before.id, currentRevision: before.revision };
    expect(messageRecoveryAuthorization({ action: 'reset', ...rebuilt, payload: step.canonicalPayload })).toBe(
      step.transitionAuthorization,
    );
  }
  // Signed for the second vault, which had revision 2. The third one has 3 by now, so the request
  // is late.
  const late = signedVaultRequest(device, 'reset', newTestVault().payload, next);
  expect((await device.ask(`POST ${RECOVERY}reset/`, late)).status).toBe(409);
});

test('a device is removed with the keys that it knew, once, whatever happened since', async () => {
  const [device, target, other] = [
    await devices.newRegisteredDevice('ana'),
    await devices.newRegisteredDevice('ana'),
    await devices.newRegisteredDevice('ben'),
  ];
  const current = await setUpTestVault(device);
  const remove = (body: object) => device.ask(`POST ${RECOVERY}reset-and-retire/`, body);
  const rotated = newTestVault();
  const operationId = randomUUID();
  // The operation id is the same for every request built with this, which is what makes the last
  // one in this test a conflict and not a new removal.
  const retiring = ({ deviceId }: TestDevice) => ({ targetDeviceId: deviceId, operationId });
  const request = signedVaultRequest(device, 'reset_retire', rotated.payload, current, retiring(target));

  // The target is looked up and compared with the creator before any signature is checked, hence
  // 404 and 400 although the signed text no longer fits either. A different operation id passes
  // those steps and fails at the signature with 403.
  expect((await remove({ ...request, targetDeviceId: other.deviceId })).status).toBe(404);
  expect((await remove({ ...request, targetDeviceId: device.deviceId })).status).toBe(400);
  expect((await remove({ ...request, operationId: randomUUID() })).status).toBe(403);
  // None of the refused requests may have removed the device: it can still register.
  expect((await target.register()).status).toBe(200);

  const answer = (await remove(request)).body;
  expect(answer.vault).toMatchObject({ epoch: 2, revision: 2, recoveryPublicKey: rotated.payload.recoveryPublicKey });
  expect((await target.register()).body.code).toBe('message_device_permanently_retired');

  // The revision runs on through all of this: the rotation made 2, the update makes 3, and the
  // reset after it makes 4 with epoch 3.
  const next = { vault: rotated, id: answer.vault.id, revision: 2 };
  const changed = { ...rotated.payload, credentials: newTestVault().payload.credentials };
  await update(device, signedVaultRequest(device, 'update', changed, next));
  const later = signedVaultRequest(device, 'reset', newTestVault().payload, { ...next, revision: 3 });
  expect((await device.ask(`POST ${RECOVERY}reset/`, later)).body.vault.epoch).toBe(3);
  // The answer is still the one from back then, with epoch 2 and revision 2, although that vault
  // has since been changed and replaced.
  expect((await remove(request)).body).toEqual(answer);
  // The same operation with other keys has another signature, so it can't pass for a repetition.
  const conflict = signedVaultRequest(device, 'reset_retire', newTestVault().payload, current, retiring(target));
  expect((await remove(conflict)).status).toBe(409);
});

test('a new device waits until the vault has signed for exactly this device', async () => {
  const device = await devices.newRegisteredDevice('ana');
  const { vault } = await setUpTestVault(device);
  // `waiting` exists only in the test so far, and its registration below brings the challenge.
  // `other` is registered, but after the vault was set up, so it waits as well.
  const [waiting, other] = [await devices.newDevice('ana'), await devices.newRegisteredDevice('ana')];
  const { approvalChallenge, pendingRecoveryApproval } = (await waiting.register()).body;
  expect(pendingRecoveryApproval).toBe(true);

  const activate = (approvalSignature: string) => waiting.tell('activate', { approvalSignature });
  const challengeOfOther = (await other.register()).body.approvalChallenge;
  // The first has the right challenge signed by the wrong vault, the second the right vault's
  // signature for the challenge of another device.
  for (const forged of [newTestVault().sign(approvalChallenge), vault.sign(challengeOfOther)]) {
    expect((await activate(forged)).status).toBe(403);
  }
  // Suspending and resuming must not be a way around the approval.
  await waiting.tell('suspend');
  await waiting.tell('heartbeat', { resume: true });
  expect((await waiting.register()).body.pendingRecoveryApproval).toBe(true);

  const signature = vault.sign(approvalChallenge);
  // Twice, because an app that missed the first answer sends the same signature again.
  for (let time = 0; time < 2; time += 1) expect((await activate(signature)).body.active).toBe(true);
  expect((await waiting.register()).body).toMatchObject({ pendingRecoveryApproval: false, approvalChallenge: '' });
  // One that nobody let in yet can simply be turned away.
  expect((await other.cancel()).status).toBe(204);
  // Being turned away is final for this device id, even though the device was never let in.
  expect((await other.register()).body.code).toBe('message_device_permanently_retired');
});
