// What a trusted device answers to the request of a new one.
import { fromBase64 } from '../protocol/bytes';
import {
  messageDeviceLinkApprovalPayload,
  messageDeviceLinkAuthorization,
  messageDeviceLinkRejectionPayload,
} from '../protocol/linkTexts';
import { assertCurrentMessageState } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import { stateFor } from '../runtime/prepare';
import type { MessageE2eeState, UnlockedRecoveryVault } from '../runtime/types';
import { unlockedRecoveryVault } from '../runtime/unlockedVault';
import { inVault } from '../vault/inVault';
import { signMessageRecoveryDeviceApproval } from '../vault/keys/bundle';
import { confirmTrustedDeviceApproval } from './owner/confirmTrustedDeviceApproval';
import { sealMessageDeviceLinkPackage } from './package';
import type { MessageDeviceLinkRecord } from './records';
import { fetchMessageDeviceLink, sendDeviceLinkStep } from './serverLinks';
import { verifyMessageDeviceLinkApproval, verifyMessageDeviceLinkRejection } from './verify';

const ALREADY_DECIDED = 'This request was already decided.';

/**
 * A device can't decide its own request, and being asked to gives the same code as a request that
 * is no longer pending.
 */
async function fetchUndecided(state: MessageE2eeState, requestId: string, refusal: string) {
  const record = await fetchMessageDeviceLink(requestId);
  if (record.status !== 'pending' || record.deviceId === state.deviceId) {
    throw new MessageE2eeError(refusal, 'message_device_link_decided');
  }
  return record;
}

/** The vault that the request is for, if it is open here: a new one may have come from another tab or device. */
async function openVaultFor(
  { vaultId, vaultEpoch }: MessageDeviceLinkRecord,
  userId: number,
  [refusal, code]: [string, string],
): Promise<UnlockedRecoveryVault> {
  // A vault that isn't open here gives no id to compare, so it fails like one of another id or
  // epoch. The caller chooses the error, since the same finding means locked before the question
  // and changed after it.
  const vault = await inVault(userId, unlockedRecoveryVault);
  if (vault?.vaultId !== vaultId || vault.epoch !== vaultEpoch) throw new MessageE2eeError(refusal, code);
  return vault;
}

/**
 * Returns only on a confirmation. The code ends in `cancelled` or `unavailable`, so that a caller
 * can tell an owner who declined from a device that couldn't ask.
 */
async function confirmByOwner(record: MessageDeviceLinkRecord): Promise<void> {
  const answer = await confirmTrustedDeviceApproval(record);
  if (answer.confirmed) return;
  const how = answer.cancelled ? 'cancelled' : 'unavailable';
  throw new MessageE2eeError(answer.message, `message_device_link_confirmation_${how}`);
}

async function signApproval(state: MessageE2eeState, record: MessageDeviceLinkRecord, vault: UnlockedRecoveryVault) {
  const vaultKey = fromBase64(vault.vaultKey);
  try {
    // The digest is taken out of what is sent but goes into the text that is signed, which ties
    // both signatures to this very package.
    const { digest, ...sealed } = sealMessageDeviceLinkPackage({ record, vaultKey });
    const approverDeviceId = state.deviceId;
    const packageValue = { ...sealed, digest };
    const payload = messageDeviceLinkApprovalPayload({ record, approverDeviceId, packageValue });
    const text = messageDeviceLinkAuthorization('approve', payload);
    return {
      approverDeviceId,
      ...sealed,
      approvalSignature: await state.olm.sign(text),
      recoveryApprovalSignature: signMessageRecoveryDeviceApproval(vault.bundle, text),
    };
  } finally {
    // Clears the decoded key whether signing worked or threw. The vault's own base64 text is not
    // changed by this.
    vaultKey.fill(0);
  }
}

/** Hands the new device the key of the recovery vault, once the owner of this one has confirmed it. */
export async function approveMessageDeviceLink(userId: number, requestId: string): Promise<MessageDeviceLinkRecord> {
  const state = await stateFor(userId);
  const seen = await fetchUndecided(state, requestId, 'This device-link request cannot be approved here.');
  await openVaultFor(seen, userId, [
    'Unlock encrypted recovery on this trusted device before approving.',
    'message_recovery_locked',
  ]);
  // Opening the vault may have taken a while, and the owner shall not be asked for nothing.
  const record = await fetchUndecided(state, requestId, ALREADY_DECIDED);
  // The owner is shown the same record that is signed below, so what was compared is what gets
  // approved.
  await confirmByOwner(record);
  // The question can stand open for long, and a reset may have replaced the vault meanwhile. With
  // epoch 1 in the record and 2 in the open vault this throws, and no key is sealed for the
  // outdated request.
  const vault = await openVaultFor(record, userId, [
    'Encrypted recovery changed during approval.',
    'message_device_link_vault_changed',
  ]);
  const approval = await signApproval(state, record, vault);
  // Signing has waited as well, so the state is checked right before the approval leaves the
  // device.
  assertCurrentMessageState(state);
  const approved = await sendDeviceLinkStep(requestId, 'approve', approval);
  // An answer that doesn't carry a valid approval under this vault's key throws, although the
  // server may have stored the decision by then.
  verifyMessageDeviceLinkApproval({ record: approved, approvalSigningKey: vault.approvalSigningKey });
  return approved;
}

/**
 * Turning a request away hands out no key, so it needs neither an open vault nor the owner's
 * confirmation, just this device's signature.
 */
export async function rejectMessageDeviceLink(userId: number, requestId: string): Promise<MessageDeviceLinkRecord> {
  const state = await stateFor(userId);
  const record = await fetchUndecided(state, requestId, ALREADY_DECIDED);
  const approverDeviceId = state.deviceId;
  const payload = messageDeviceLinkRejectionPayload({ record, approverDeviceId });
  const rejectionSignature = await state.olm.sign(messageDeviceLinkAuthorization('reject', payload));
  assertCurrentMessageState(state);
  const rejected = await sendDeviceLinkStep(requestId, 'reject', { approverDeviceId, rejectionSignature });
  verifyMessageDeviceLinkRejection(rejected);
  return rejected;
}
