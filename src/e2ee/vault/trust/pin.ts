// The vault that this device accepted last. The server may show a later one that descends from it, and nothing else.
import { readSealedRecoveryLocal } from '../../device/sealing';
import { RECOVERY_TRUST_ANCHOR } from '../../device/storageKeys';
import { MessageE2eeError } from '../../runtime/errors';
import type { MessageE2eeState, RecoveryTrustAnchor } from '../../runtime/types';
import type { RecoveryVaultRecord } from '../records';
import { MessageRecoveryTransitionVerificationError, verifyMessageRecoveryTransitionChain } from './transitionChain';

const REANCHOR = 'message_recovery_reanchor_required';

const rollback = (
  message = 'An older or different encrypted recovery identity was returned. Recovery was stopped for safety.',
) => new MessageE2eeError(message, 'message_recovery_rollback_detected');

function assertDescendant(userId: number, pin: RecoveryTrustAnchor, record: RecoveryVaultRecord): void {
  try {
    verifyMessageRecoveryTransitionChain({
      userId,
      pinnedVaultId: pin.vaultId,
      pinnedEpoch: pin.epoch,
      pinnedApprovalSigningKey: pin.approvalSigningKey,
      activeVaultId: record.vaultId,
      activeEpoch: record.epoch,
      activeApprovalSigningKey: record.approvalSigningKey,
      transitionChain: record.transitionChain,
    });
  } catch (error) {
    const isTooOld = error instanceof MessageRecoveryTransitionVerificationError && error.code === REANCHOR;
    if (!isTooOld && !record.reanchorRequired) throw rollback();
    throw new MessageE2eeError(
      'Confirm this authenticated recovery identity before replacing the older local safety pin.',
      REANCHOR,
    );
  }
}

const isSameVault = (pin: RecoveryTrustAnchor, record: RecoveryVaultRecord) =>
  record.revision >= pin.revision &&
  record.recoveryPublicKey === pin.recoveryPublicKey &&
  // Missing where the pin is from before vaults had them.
  (!pin.vaultId || record.vaultId === pin.vaultId) &&
  (!pin.approvalSigningKey || record.approvalSigningKey === pin.approvalSigningKey);

export const readPin = (state: MessageE2eeState): Promise<RecoveryTrustAnchor | null> =>
  readSealedRecoveryLocal(state, RECOVERY_TRUST_ANCHOR, 'pin');

/** Rejects a vault that isn't the pinned one or a later one. Without a pin any vault will do. */
export async function validateRecoveryPin(state: MessageE2eeState, record: RecoveryVaultRecord | null): Promise<void> {
  const pin = await readPin(state);
  if (!pin) return;
  if (!record) throw rollback('Encrypted message recovery unexpectedly disappeared from the server.');
  if (record.epoch > pin.epoch) assertDescendant(state.userId, pin, record);
  else if (record.epoch < pin.epoch || !isSameVault(pin, record)) throw rollback();
}

export const isReanchorRequired = (error: unknown): boolean =>
  error instanceof MessageE2eeError && error.code === REANCHOR;

/** False when the way from the pinned vault can't be followed any more: then the user has to confirm the new one. */
export async function validateRecoveryPinAllowingReanchor(
  state: MessageE2eeState,
  record: RecoveryVaultRecord | null,
): Promise<boolean> {
  try {
    await validateRecoveryPin(state, record);
    return true;
  } catch (error) {
    if (isReanchorRequired(error)) return false;
    throw error;
  }
}
