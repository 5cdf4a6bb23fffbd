// An open vault lets the device in on which it was opened.
import { read } from '@/core/api/fields';

import { asPendingDevice } from '../device/pendingDevice';
import { registerDevice } from '../device/registration';
import { fromBase64 } from '../protocol/bytes';
import { deviceApprovalText } from '../protocol/deviceTexts';
import { MessageE2eeError } from '../runtime/errors';
import { recoveryPost } from '../runtime/requests';
import type { MessageE2eeState } from '../runtime/types';
import {
  addMessageRecoveryApprovalKey,
  encryptRecoveryVaultBundle,
  signMessageRecoveryDeviceApproval,
} from './keys/bundle';
import type { VaultSecrets } from './keys/vault';
import type { RecoveryVaultRecord } from './records';
import { changeVault } from './serverVault';
import { authorizedRecoveryRequest } from './trust/authorization';

/**
 * Adding an approval key changes both halves, the public key in the record and the seed in the
 * bundle, so the two are handed on together.
 */
interface OpenVault {
  record: RecoveryVaultRecord;
  unlocked: VaultSecrets;
}

/** Vaults from before approval keys get one. */
export async function ensureRecoveryApprovalMaterial(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
  unlocked: VaultSecrets,
): Promise<OpenVault> {
  // The key in the record and the seed in the bundle count only as a pair. If either is missing,
  // the upgrade below is made.
  if (record.approvalSigningKey && unlocked.bundle.approvalSigningSeed) return { record, unlocked };
  // A device that waits for approval itself may not change the vault, so for it a vault without
  // the pair ends here.
  if (state.pendingRecoveryApproval) {
    throw new MessageE2eeError(
      'Open a trusted device and reset encrypted recovery before approving this device.',
      'message_recovery_approval_upgrade_required',
    );
  }
  // The vault key stays as it is, so the credentials copied from the record, which wrap that key,
  // still open the vault. Only the bundle is sealed anew.
  const { vaultKey } = unlocked;
  const { bundle, approvalSigningKey } = addMessageRecoveryApprovalKey(unlocked.bundle);
  const sealed = encryptRecoveryVaultBundle(state.userId, record.recoveryPublicKey, fromBase64(vaultKey), bundle);
  const payload = {
    ...record,
    approvalSigningKey,
    encryptedPrivateKey: sealed.ciphertext,
    privateKeyNonce: sealed.nonce,
  };
  // The change is authorised with the record and secrets from before it, which is why `unlocked`
  // is passed and not the extended bundle.
  const request = await authorizedRecoveryRequest(state, 'update', payload, record, { currentLocal: unlocked });
  return { record: await changeVault(state, 'update', request), unlocked: { vaultKey, bundle } };
}

/**
 * The expected text is rebuilt from this device's state and the vault's id and epoch, so a
 * challenge is signed only if it equals what the device worked out itself.
 */
const isChallengeOf = (state: MessageE2eeState, { vaultId, epoch }: RecoveryVaultRecord) =>
  state.approvalChallenge === deviceApprovalText({ ...state, vaultId, vaultEpoch: epoch });

const stillPending = (message: string) => new MessageE2eeError(message, 'message_device_recovery_approval_pending');

async function activate(state: MessageE2eeState, record: RecoveryVaultRecord, { bundle }: VaultSecrets): Promise<void> {
  if (!state.pendingRecoveryApproval) return;
  if (!isChallengeOf(state, record)) {
    // The vault may have been changed for another one since this device registered.
    await registerDevice(state);
    // Registering can change the state: the device may no longer be pending, or may hold a new
    // challenge, so both are read again.
    if (!state.pendingRecoveryApproval) return;
    if (!state.approvalChallenge) throw stillPending('Refresh this pending device approval and try again.');
    if (!isChallengeOf(state, record)) {
      throw new MessageE2eeError(
        'The server returned an invalid device-approval challenge.',
        'message_device_recovery_approval_invalid',
      );
    }
  }

  // Signing throws before anything is posted if the bundle has no approval seed, so the vault must
  // have been given one first.
  const { data } = await recoveryPost(`/api/messages/e2ee/devices/${encodeURIComponent(state.deviceId)}/activate/`, {
    installationId: state.installationId,
    approvalSignature: signMessageRecoveryDeviceApproval(bundle, state.approvalChallenge),
  });
  const { flag, text } = read(data);
  // Nothing in the state has changed up to here, so after this error the same challenge can be
  // tried again.
  if (!flag('active')) throw stillPending('This device is still waiting for encrypted recovery approval.');
  state.pendingRecoveryApproval = false;
  state.approvalChallenge = '';
  state.leaseExpiresAt = text('leaseExpiresAt') || state.leaseExpiresAt;
  // This runs with the pending flag and the challenge already cleared. If it rejects, the device
  // stays marked as approved in the state.
  await registerDevice(state);
}

/** Does nothing for a device that is trusted already. */
export const activatePendingRecoveryDevice = (
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
  unlocked: VaultSecrets,
): Promise<void> => asPendingDevice(state, () => activate(state, record, unlocked));
