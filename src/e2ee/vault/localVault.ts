// The open vault as this device keeps it, sealed. Saving one also moves the pin to it.
import { writeSealedRecoveryLocal } from '../device/sealing';
import { RECOVERY_TRUST_ANCHOR, RECOVERY_UNLOCKED } from '../device/storageKeys';
import { recoveryFingerprint } from '../protocol/vaultTexts';
import { assertCurrentMessageState } from '../runtime/current';
import type { MessageE2eeState, RecoveryTrustAnchor, UnlockedRecoveryVault } from '../runtime/types';
import { unlockedRecoveryVault } from '../runtime/unlockedVault';
import type { VaultSecrets } from './keys/vault';
import type { RecoveryVaultRecord } from './records';

export const fingerprintOf = (userId: number, record: Pick<RecoveryVaultRecord, 'epoch' | 'recoveryPublicKey'>) =>
  recoveryFingerprint(userId, record.epoch, record.recoveryPublicKey);

/** Undefined unless this device has the very vault open that the server has now. */
export async function localVaultOf(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
): Promise<UnlockedRecoveryVault | undefined> {
  const local = await unlockedRecoveryVault(state);
  const isSame = local?.epoch === record.epoch && local.recoveryPublicKey === record.recoveryPublicKey;
  return isSame ? local : undefined;
}

type OpenListener = (state: MessageE2eeState, vault: UnlockedRecoveryVault) => Promise<void>;
const listeners = new Set<OpenListener>();

/** For what has to be done wherever the vault is open: it hears of each time that it was opened or found so. */
export function onVaultOpen(listener: OpenListener): void {
  listeners.add(listener);
}

export async function saveLocalRecoveryVault(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
  { vaultKey, bundle }: VaultSecrets,
): Promise<UnlockedRecoveryVault> {
  assertCurrentMessageState(state);
  const { vaultId, epoch, revision, recoveryPublicKey, approvalSigningKey } = record;
  const fingerprint = fingerprintOf(state.userId, record);
  const pin: RecoveryTrustAnchor = { vaultId, epoch, revision, recoveryPublicKey, approvalSigningKey, fingerprint };
  const unlocked = { ...pin, vaultKey, bundle };
  state.recoveryUnlocked = unlocked;
  await Promise.all([
    writeSealedRecoveryLocal(state, RECOVERY_UNLOCKED, 'unlocked', unlocked),
    writeSealedRecoveryLocal(state, RECOVERY_TRUST_ANCHOR, 'pin', pin),
  ]);
  for (const listener of listeners) listener(state, unlocked).catch(() => {});
  return unlocked;
}
