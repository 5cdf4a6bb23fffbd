// How the new device takes what a trusted one has approved.
import { registerDevice } from '../device/registration';
import { bytesOf, toBase64 } from '../protocol/bytes';
import { KEY_LENGTH } from '../protocol/sealing';
import { assertCurrentMessageState } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import { stateFor } from '../runtime/prepare';
import type { MessageE2eeState } from '../runtime/types';
import { unlockedRecoveryVault } from '../runtime/unlockedVault';
import { inVault } from '../vault/inVault';
import { decryptRecoveryVaultBundle } from '../vault/keys/bundle';
import { saveLocalRecoveryVault } from '../vault/localVault';
import { forgetPendingDeviceLink, resumeDeviceLinksWith } from '../vault/pendingLink';
import type { RecoveryVaultRecord } from '../vault/records';
import { fetchVaultAllowingReanchor } from '../vault/serverVault';
import {
  deviceLinkCompletionText,
  openMessageDeviceLinkPackage,
  signMessageDeviceLinkCompletion,
  type OpenedDeviceLinkPackage,
} from './package';
import type { MessageDeviceLinkRecord } from './records';
import { readPendingLink, savePendingLink, type PendingMessageDeviceLink } from './savedLink';
import { fetchMessageDeviceLink, sendDeviceLinkStep } from './serverLinks';
import { verifyMessageDeviceLinkApproval } from './verify';

/**
 * A completed request counts too, so that a completion whose answer was lost can be sent again.
 */
const isDecidedFor = ({ status }: MessageDeviceLinkRecord) => status === 'approved' || status === 'completed';
const isOver = ({ status }: MessageDeviceLinkRecord) => status === 'rejected' || status === 'expired';

/**
 * Returns only for a request of this very device that is approved or completed. Everything else
 * ends in an error whose code tells the caller why.
 */
async function assertApproved(state: MessageE2eeState, record: MessageDeviceLinkRecord): Promise<void> {
  if (record.deviceId !== state.deviceId) {
    throw new MessageE2eeError('This link request belongs to another device.', 'message_device_link_identity_changed');
  }
  if (isDecidedFor(record)) return;
  // Nothing can come of this request any more, so the saved link goes before the error is thrown,
  // and a later resume doesn't find it again.
  if (isOver(record)) await forgetPendingDeviceLink(state);
  if (record.status === 'rejected') {
    throw new MessageE2eeError('A trusted device rejected this request.', 'message_device_link_rejected');
  }
  throw new MessageE2eeError('This request is still waiting for approval.', 'message_device_link_pending');
}

/**
 * The approval holds for one vault at one epoch. A request made at epoch 1 fails here once a reset
 * has brought the vault to epoch 2, and so it does when the server has no vault at all.
 */
async function fetchVaultOf(state: MessageE2eeState, record: MessageDeviceLinkRecord): Promise<RecoveryVaultRecord> {
  const vault = await fetchVaultAllowingReanchor(state);
  if (vault?.vaultId === record.vaultId && vault.epoch === record.vaultEpoch) return vault;
  throw new MessageE2eeError('Encrypted recovery changed during linking.', 'message_device_link_vault_changed');
}

function openPackage(record: MessageDeviceLinkRecord, saved: PendingMessageDeviceLink): OpenedDeviceLinkPackage {
  const requesterPrivateKey = bytesOf(saved.requesterPrivateKey, KEY_LENGTH, 'Device-link private key');
  try {
    return openMessageDeviceLinkPackage({ record, requesterPrivateKey });
  } finally {
    // The decoded bytes are cleared even when the package doesn't open. The saved text of the key
    // stays, since a later try needs it.
    requesterPrivateKey.fill(0);
  }
}

/** Signed once and kept: the server knows a repeated completion by its signatures. */
async function signCompletion(
  state: MessageE2eeState,
  saved: PendingMessageDeviceLink,
  record: MessageDeviceLinkRecord,
  seed: Uint8Array,
) {
  // A saved completion is used again only while the record still gives the same text to sign.
  // Signatures over another text would not fit the request, so a difference ends the attempt
  // instead of signing anew.
  if (saved.completion) {
    if (saved.completion.authorization === deviceLinkCompletionText(record)) return saved.completion;
    throw new MessageE2eeError(
      'Saved link completion no longer matches the server request.',
      'message_device_link_replay_mismatch',
    );
  }
  const { authorization, signature } = signMessageDeviceLinkCompletion(record, seed);
  // Both signatures cover the same text: one is made with the seed out of the opened package, the
  // other with this device's own account.
  const deviceSignature = await state.olm.sign(authorization);
  const completion = { authorization, completionSignature: signature, deviceSignature };
  // Saved before the caller sends it. If the answer gets lost, the next try finds these signatures
  // and repeats them.
  await savePendingLink(state, { ...saved, completion });
  return completion;
}

/**
 * Runs from the server's record to a registered device and can be started again after a failure at
 * any step, because the saved link is dropped only at the very end.
 */
async function complete(state: MessageE2eeState, saved: PendingMessageDeviceLink): Promise<MessageDeviceLinkRecord> {
  const record = await fetchMessageDeviceLink(saved.requestId);
  await assertApproved(state, record);
  const vault = await fetchVaultOf(state, record);
  const { approvalSigningKey } = vault;
  // The approval is checked against the vault's signing key before the package is opened, so
  // nothing in an unapproved package is used.
  verifyMessageDeviceLinkApproval({ record, approvalSigningKey });

  const { completionSigningSeed, vaultKey } = openPackage(record, saved);
  try {
    // A key that doesn't open this vault's bundle throws here, before anything is signed or sent.
    const bundle = decryptRecoveryVaultBundle(state.userId, vault, vaultKey);
    const signed = await signCompletion(state, saved, record, completionSigningSeed);
    // The steps before this waited on the server and on storage, and the state may have been
    // replaced meanwhile. A completion must not go out for a state that is no longer current.
    assertCurrentMessageState(state);
    const { completionSignature, deviceSignature } = signed;
    const completed = await sendDeviceLinkStep(record.id, 'complete', { completionSignature, deviceSignature });
    // The server's answer is a new record, so it is checked like the first one. An approved status
    // isn't enough here: only a completed one lets the device store the vault.
    verifyMessageDeviceLinkApproval({ record: completed, approvalSigningKey });
    if (completed.status !== 'completed') {
      throw new MessageE2eeError('This device is still waiting for activation.', 'message_device_link_pending');
    }

    // The vault is stored before the state stops waiting for approval. If storing fails, the
    // device still counts as waiting and its link is still there to resume.
    await saveLocalRecoveryVault(state, vault, { vaultKey: toBase64(vaultKey), bundle });
    state.pendingRecoveryApproval = false;
    state.approvalChallenge = '';
    await registerDevice(state);
    // Last, so that a failed registration leaves the link in place. The next run then finds a
    // completed record, sends the saved completion again and goes on.
    await forgetPendingDeviceLink(state);
    return completed;
  } finally {
    vaultKey.fill(0);
    completionSigningSeed.fill(0);
  }
}

/** Another tab has finished the request already: this one only learns that the device is let in. */
async function finishedElsewhere(
  state: MessageE2eeState,
  requestId: string,
): Promise<MessageDeviceLinkRecord | undefined> {
  // The tabs share what is stored, so a vault that is open here shows that the link went through.
  // Without one the caller reports the missing key.
  if (!(await unlockedRecoveryVault(state))) return undefined;
  const record = await fetchMessageDeviceLink(requestId);
  if (record.status !== 'completed' || record.deviceId !== state.deviceId) return undefined;
  await registerDevice(state);
  return record;
}

/** Without an id it is the request that this device has saved. */
export const completeMessageDeviceLink = (userId: number, requestId?: string): Promise<MessageDeviceLinkRecord> =>
  inVault(userId, async (state) => {
    const saved = await readPendingLink(state);
    // Without an id the comparison holds by itself. With request A saved and B asked for, neither
    // this branch nor the next one applies, and the call fails rather than complete the wrong
    // request.
    if (saved && (requestId ?? saved.requestId) === saved.requestId) return complete(state, saved);
    const finished = !saved && requestId ? await finishedElsewhere(state, requestId) : undefined;
    if (finished) return finished;
    throw new MessageE2eeError(
      'This device no longer has the one-time link key. Start a new request.',
      'message_device_link_private_key_missing',
    );
  });

/**
 * Unlike `complete`, this doesn't throw for a request that is waiting, rejected or expired: it
 * returns the record, and null when nothing is saved.
 */
async function resume(state: MessageE2eeState): Promise<MessageDeviceLinkRecord | null> {
  const saved = await readPendingLink(state);
  if (!saved) return null;
  const record = await fetchMessageDeviceLink(saved.requestId);
  if (isDecidedFor(record)) return complete(state, saved);
  if (isOver(record)) await forgetPendingDeviceLink(state);
  return record;
}

/** Goes on with the request that this device has saved, as far as that is possible. */
export const resumeMessageDeviceLink = (userId: number): Promise<MessageDeviceLinkRecord | null> =>
  inVault(userId, resume);

// The check of the recovery vault does the same, and is in the vault already.
resumeDeviceLinksWith(async (userId) => resume(await stateFor(userId)));
