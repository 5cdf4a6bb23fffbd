/*
 * Gets this device's request to be let in to the server, reusing an earlier one where possible.
 * Within `inVault` the device is registered first, then a saved request is sent again and kept if
 * it is still pending or approved; otherwise a new one is signed, saved and sent. Both paths go
 * through `send`, which accepts only a record that repeats what was signed here.
 */
import { secureRandomUuid } from '@/core/installation';

import { asPendingDevice } from '../device/pendingDevice';
import { registerDevice } from '../device/registration';
import { toBase64 } from '../protocol/bytes';
import { capabilitiesDigest } from '../protocol/deviceTexts';
import {
  messageDeviceLinkAuthorization,
  messageDeviceLinkDigest,
  messageDeviceLinkRequestPayload,
  readDeviceLinkRequest,
} from '../protocol/linkTexts';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { inVault } from '../vault/inVault';
import { forgetPendingDeviceLink, isLinkRefused } from '../vault/pendingLink';
import { fetchVaultAllowingReanchor } from '../vault/serverVault';
import { createMessageDeviceLinkKeyPair } from './package';
import type { MessageDeviceLinkRecord } from './records';
import { readPendingLink, savePendingLink, type PendingMessageDeviceLink } from './savedLink';
import { sendDeviceLinkRequest } from './serverLinks';

async function send(state: MessageE2eeState, link: PendingMessageDeviceLink): Promise<MessageDeviceLinkRecord> {
  const { requestAuthorization, requestId, requestSignature, requesterPublicKey } = link;
  const record = await sendDeviceLinkRequest({
    requestId,
    deviceId: state.deviceId,
    ephemeralPublicKey: requesterPublicKey,
    requestSignature,
  });
  // The authorization text is not in the body that was sent, so the server's record has to come
  // back with the very text signed here. The digest is computed afresh from the local text rather
  // than taken on the server's word.
  const isOwn =
    record.deviceId === state.deviceId &&
    record.ephemeralPublicKey === requesterPublicKey &&
    record.requestAuthorization === requestAuthorization &&
    record.requestSignature === requestSignature &&
    record.requestDigest === messageDeviceLinkDigest(requestAuthorization);
  if (!isOwn) throw new Error('The device-link server response did not match this signed request.');
  return record;
}

/** The request that this device made before, if it can still lead anywhere. */
async function sendAgain(state: MessageE2eeState): Promise<MessageDeviceLinkRecord | null> {
  const saved = await readPendingLink(state);
  if (!saved) return null;
  // A link signed for a different device id is not sent at all, only forgotten below.
  const isOfThisDevice = readDeviceLinkRequest(saved.requestAuthorization).deviceId === state.deviceId;
  if (isOfThisDevice) {
    try {
      const record = await send(state, saved);
      // A request that is completed, rejected or expired falls through to being forgotten, and the
      // caller then signs a new one. Errors other than a refusal are rethrown before that, so the
      // saved link survives, say, a lost connection and can be sent again.
      if (record.status === 'pending' || record.status === 'approved') return record;
    } catch (error) {
      // The vault that it was signed for may have been replaced before it arrived.
      if (!isLinkRefused(error)) throw error;
    }
  }
  await forgetPendingDeviceLink(state);
  return null;
}

async function signRequest(state: MessageE2eeState): Promise<PendingMessageDeviceLink> {
  const vault = await fetchVaultAllowingReanchor(state);
  if (!vault) {
    const message = 'Encrypted-message recovery is not configured.';
    throw new MessageE2eeError(message, 'message_recovery_vault_unavailable');
  }
  const requestId = secureRandomUuid();
  const { privateKey, publicKey } = createMessageDeviceLinkKeyPair();
  const requesterPublicKey = toBase64(publicKey);
  // `...state` comes first so that the fields named after it win over any of the same name in the
  // state. The vault id and epoch become part of the signed text, which binds the request to the
  // vault as it was just fetched.
  const requestAuthorization = messageDeviceLinkAuthorization(
    'request',
    messageDeviceLinkRequestPayload({
      ...state,
      requestId,
      vaultId: vault.vaultId,
      vaultEpoch: vault.epoch,
      capabilitiesDigest: capabilitiesDigest(),
      ephemeralPublicKey: requesterPublicKey,
    }),
  );
  const requesterPrivateKey = toBase64(privateKey);
  // The base64 copy has to be taken before this, or the saved link would hold a key that opens
  // nothing.
  privateKey.fill(0);
  return {
    version: 1,
    requestId,
    requesterPrivateKey,
    requesterPublicKey,
    requestAuthorization,
    requestSignature: await state.olm.sign(requestAuthorization),
    createdAt: new Date().toISOString(),
  };
}

/** Asks the user's other devices to let this one in. Asking again gives the same request, with the same digits. */
export const requestMessageDeviceLink = (userId: number): Promise<MessageDeviceLinkRecord> =>
  inVault(userId, async (state) => {
    // It says whether another device has turned this one away, or has let it in.
    await asPendingDevice(state, () => registerDevice(state));
    // Read only after the registration, which can change it.
    if (!state.pendingRecoveryApproval) {
      throw new MessageE2eeError('This messaging device is already trusted.', 'message_device_not_pending_approval');
    }
    const earlier = await sendAgain(state);
    if (earlier) return earlier;
    const link = await signRequest(state);
    // Kept before it is sent: should the answer be lost, somebody may approve it all the same.
    await savePendingLink(state, link);
    return send(state, link);
  });
