/** @jest-environment node */
import { createHash, randomBytes, randomUUID } from 'node:crypto';

import { ed25519 } from '@noble/curves/ed25519.js';

import {
  capabilitiesDigest,
  messageDeviceLinkApprovalPayload,
  messageDeviceLinkAuthorization,
  messageDeviceLinkCompletionPayload,
  messageDeviceLinkDigest,
  messageDeviceLinkRejectionPayload,
  messageDeviceLinkRequestPayload,
  signText,
  toBase64,
} from '../../../src/e2ee/protocol';
import { testService, type TestService } from '../../testService';
import { newKey, testDevices, type TestDevice } from './testDevice';
import { newTestVault, setUpTestVault, signedVaultRequest } from './testVault';

/**
 * The record of a link as the protocol's own payload function takes it, so the tests follow its
 * shape.
 */
type Link = Parameters<typeof messageDeviceLinkCompletionPayload>[0];

const LINKS = '/api/messages/e2ee/device-links/';

let service: TestService;
let trusted: TestDevice;
let waiting: TestDevice;
let stranger: TestDevice;
let vault: Awaited<ReturnType<typeof setUpTestVault>>;
// The order matters. The trusted device registers while Ana has no vault and is active at once;
// the waiting one registers after the vault was set up, and so is pending.
beforeEach(async () => {
  // Longer than a request is open.
  service = await testService({ accessTokenSeconds: 3600 });
  const devices = testDevices(service);
  trusted = await devices.newRegisteredDevice('ana');
  stranger = await devices.newRegisteredDevice('ben');
  vault = await setUpTestVault(trusted);
  waiting = await devices.newRegisteredDevice('ana');
});
afterEach(async () => {
  jest.restoreAllMocks();
  await service.stop();
});

/**
 * Builds a signed request without sending it. The default id is drawn anew on each call, so two
 * calls make two different requests.
 */
function newRequest(device = waiting, requestId = randomUUID()) {
  const ephemeralPublicKey = newKey();
  // The signed text also covers the device's registered keys and the vault, which the body doesn't
  // repeat. The service has to fill them in from what it has stored, and a mismatch spoils the
  // signature.
  const authorization = messageDeviceLinkAuthorization(
    'request',
    messageDeviceLinkRequestPayload({
      ...device.registration,
      requestId,
      ephemeralPublicKey,
      userId: device.userId,
      vaultId: vault.id,
      vaultEpoch: 1,
      capabilitiesDigest: capabilitiesDigest(),
    }),
  );
  const { deviceId } = device;
  const body = { requestId, deviceId, ephemeralPublicKey, requestSignature: device.sign(authorization) };
  return { authorization, body, requestId };
}

/** What a trusted device sends for a request, and the key with which the new device proves that it could open it. */
function newApproval(link: Link, by = trusted, from = vault.vault) {
  // The public half of this key goes into the package. Whoever holds the seed can later sign the
  // completion.
  const completionSeed = randomBytes(32);
  // Random bytes instead of a really sealed package. The steps tested here don't need it to be
  // opened.
  const ciphertext = randomBytes(100);
  const { suite } = vault.vault.payload;
  const sealed = {
    suite,
    ephemeralPublicKey: newKey(),
    nonce: toBase64(randomBytes(24)),
    ciphertext: toBase64(ciphertext),
    completionPublicKey: toBase64(ed25519.getPublicKey(completionSeed)),
  };
  // Taken over the raw bytes, not their base64 text. The digest is part of the signed text, but
  // not of the body.
  const digest = createHash('sha256').update(ciphertext).digest('hex');
  const authorization = messageDeviceLinkAuthorization(
    'approve',
    messageDeviceLinkApprovalPayload({
      record: link,
      approverDeviceId: by.deviceId,
      packageValue: { ...sealed, digest },
    }),
  );
  // Two signatures of the same text: the approving device vouches for the link, and so does the
  // recovery vault. The parameters let a test put a wrong signer in either place.
  const signatures = { approvalSignature: by.sign(authorization), recoveryApprovalSignature: from.sign(authorization) };
  return { authorization, completionSeed, body: { ...sealed, ...signatures, approverDeviceId: by.deviceId } };
}

/**
 * Sends a fresh request from the waiting device. The link is the record as the service answered
 * it, which the later steps sign.
 */
const ask = async () => {
  const { authorization, body, requestId } = newRequest();
  const answer = await waiting.ask(`POST ${LINKS}`, body);
  return { authorization, body, path: `${LINKS}${requestId}/`, link: answer.body };
};

/**
 * The seed shows that the package could be opened, and the device's signature shows who opened it.
 * A test can forge either one alone.
 */
const complete = (link: Link, seed: Uint8Array, by = waiting) => {
  const authorization = messageDeviceLinkAuthorization('complete', messageDeviceLinkCompletionPayload(link));
  return { completionSignature: signText(seed, authorization), deviceSignature: by.sign(authorization) };
};

test('a device is let in by another one, and each step may be repeated', async () => {
  // An earlier device of the same installation. It needs its own identity and signing keys,
  // because keys known from another device are refused.
  const former = { ...waiting.registration, deviceId: randomUUID(), identityKey: newKey(), oneTimeKeys: {} };
  await waiting.ask('POST /api/messages/e2ee/devices/', { ...former, signingKey: newKey() });
  const { authorization, body, link, path } = await ask();
  expect(link).toMatchObject({
    status: 'pending',
    requestAuthorization: authorization,
    requestDigest: messageDeviceLinkDigest(authorization),
    vaultId: vault.id,
    package: null,
  });
  // The same body again gives the same link, not a second one.
  expect((await waiting.ask(`POST ${LINKS}`, body)).body).toEqual(link);
  expect((await trusted.ask(`GET ${LINKS}`)).body).toEqual({ requests: [link] });

  const approval = newApproval(link);
  const approved = (await trusted.ask(`POST ${path}approve/`, approval.body)).body;
  expect(approved).toMatchObject({
    status: 'approved',
    approverSigningKey: trusted.registration.signingKey,
    decisionAuthorization: approval.authorization,
    decisionSignature: approval.body.approvalSignature,
  });
  expect((await trusted.ask(`POST ${path}approve/`, approval.body)).body).toEqual(approved);
  // A second approval has a new random package, so it isn't a repetition of the first, and the
  // link is already decided.
  expect(await trusted.ask(`POST ${path}approve/`, newApproval(link).body)).toMatchObject({
    status: 409,
    body: { code: 'message_device_link_decided' },
  });

  const completion = complete(approved, approval.completionSeed);
  const completed = (await waiting.ask(`POST ${path}complete/`, completion)).body;
  // The new device takes the place of the former one on its installation. Ana's trusted device
  // isn't among the retired.
  expect(completed).toMatchObject({ status: 'completed', retiredDeviceIds: [former.deviceId] });
  expect((await waiting.ask(`POST ${path}complete/`, completion)).body).toEqual(completed);
  // The device registers as before, but no longer has to wait for approval.
  expect((await waiting.register()).body.pendingRecoveryApproval).toBe(false);
});

test('no step of a link is taken for somebody else, or with a forged signature', async () => {
  const { body } = newRequest();
  const other = newRequest(waiting);
  // A stranger gets 404, a device that needs no link 409, and whatever spoils the signature 403.
  const requests: [string, TestDevice, object, number][] = [
    ['another person’s device', stranger, body, 404],
    ['a device that is let in already', trusted, newRequest(trusted).body, 409],
    ['another device’s signature', waiting, newRequest({ ...waiting, sign: trusted.sign }).body, 403],
    ['a signature for another request', waiting, { ...body, requestSignature: other.body.requestSignature }, 403],
    ['a changed key', waiting, { ...body, ephemeralPublicKey: newKey() }, 403],
  ];
  for (const [name, by, forged, refusal] of requests) {
    // The name is compared too, so that a failure tells which forgery got through.
    expect([name, (await by.ask(`POST ${LINKS}`, forged)).status]).toEqual([name, refusal]);
  }

  const { link, path } = await ask();
  const honest = newApproval(link);
  // Each entry is wrong in one respect. The last two keep honest signatures but change what was
  // signed, which shows that the ciphertext and the completion key are both covered.
  const approvals: [string, TestDevice, object, number][] = [
    ['another person', stranger, honest.body, 404],
    ['another person’s device', trusted, newApproval(link, stranger).body, 404],
    ['the new device itself', waiting, newApproval(link, waiting).body, 403],
    ['another vault', trusted, newApproval(link, trusted, newTestVault()).body, 403],
    ['a changed package', trusted, { ...honest.body, ciphertext: toBase64(randomBytes(100)) }, 403],
    ['a changed completion key', trusted, { ...honest.body, completionPublicKey: newKey() }, 403],
  ];
  for (const [name, by, forged, refusal] of approvals) {
    expect([name, (await by.ask(`POST ${path}approve/`, forged)).status]).toEqual([name, refusal]);
  }
  // None of the refused approvals left a trace: the link is still exactly as it was requested.
  expect((await trusted.ask(`GET ${path}`)).body).toEqual(link);

  const approved = (await trusted.ask(`POST ${path}approve/`, honest.body)).body;
  // First a wrong seed with the right device, then the right seed with another device's signature.
  // Neither is enough alone.
  for (const forged of [complete(approved, randomBytes(32)), complete(approved, honest.completionSeed, trusted)]) {
    expect((await waiting.ask(`POST ${path}complete/`, forged)).status).toBe(403);
  }
  // The approval by itself let nobody in: without a valid completion the device goes on waiting.
  expect((await waiting.register()).body.pendingRecoveryApproval).toBe(true);
});

test('a rejected, replaced, late or outdated request lets nobody in', async () => {
  // A rejection needs only the trusted device's signature, not one of the vault as an approval
  // does.
  const reject = async ({ link, path }: Awaited<ReturnType<typeof ask>>) => {
    const payload = messageDeviceLinkRejectionPayload({ record: link, approverDeviceId: trusted.deviceId });
    const rejectionSignature = trusted.sign(messageDeviceLinkAuthorization('reject', payload));
    return trusted.ask(`POST ${path}reject/`, { approverDeviceId: trusted.deviceId, rejectionSignature });
  };
  const statusOf = async ({ path }: { path: string }) => (await waiting.ask(`GET ${path}`)).body.status;

  const rejected = await ask();
  expect((await reject(rejected)).body).toMatchObject({ status: 'rejected', package: null });
  // A rejection is final, so even a well signed approval comes too late.
  expect((await trusted.ask(`POST ${rejected.path}approve/`, newApproval(rejected.link).body)).status).toBe(409);

  // The two requests are sent one after the other, and the newer one makes the older expire.
  const [replaced, latest] = [await ask(), await ask()];
  expect([await statusOf(replaced), await statusOf(latest)]).toEqual(['expired', 'pending']);
  // A request is no longer open after 15 minutes. The access token lasts an hour, so the refusal
  // below comes from the request and not from the session.
  const later = Date.now() + 15 * 60_000;
  const clock = jest.spyOn(Date, 'now').mockReturnValue(later);
  expect((await reject(latest)).status).toBe(409);
  // Back to the real time, so that the approval below is made while the request is open.
  clock.mockRestore();

  const approval = newApproval(latest.link);
  const approved = (await trusted.ask(`POST ${latest.path}approve/`, approval.body)).body;
  // The vault is reset between approval and completion, so the approved package belongs to a vault
  // that is no longer current.
  const rotation = signedVaultRequest(trusted, 'reset', newTestVault().payload, vault);
  await trusted.ask('POST /api/messages/e2ee/recovery/reset/', rotation);
  expect(await statusOf(latest)).toBe('expired');
  // Both signatures are genuine here. The answer is 409 and not 403, because it is the link that
  // is outdated.
  const late = await waiting.ask(`POST ${latest.path}complete/`, complete(approved, approval.completionSeed));
  expect(late.status).toBe(409);
  // Changing the vault turns an approved link into an expired one, but a rejected link stays
  // rejected.
  expect(await statusOf(rejected)).toBe('rejected');
});
