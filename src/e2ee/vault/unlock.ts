import { asPendingDevice } from '../device/pendingDevice';
import { registerDevice } from '../device/registration';
import { assertCurrentMessageState, createSessionMap } from '../runtime/current';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { activatePendingRecoveryDevice, ensureRecoveryApprovalMaterial } from './deviceApproval';
import { inVault } from './inVault';
import { unlockMessageRecoveryVault, type VaultSecrets } from './keys/vault';
import { fingerprintOf, saveLocalRecoveryVault } from './localVault';
import { forgetPendingDeviceLink } from './pendingLink';
import type { RecoveryVaultRecord } from './records';
import { fetchSignedVault } from './serverVault';
import { validateRecoveryPinAllowingReanchor } from './trust/pin';
import type { OnRecoveryStage, RecoverySecretKind, RecoveryUnlockResult } from './types';

/** Opened, but not the vault that this device knew: the user has to confirm it. */
const unconfirmed = createSessionMap<number, { record: RecoveryVaultRecord; unlocked: VaultSecrets }>();

async function keepOpenVault(
  state: MessageE2eeState,
  { record, unlocked }: { record: RecoveryVaultRecord; unlocked: VaultSecrets },
): Promise<string> {
  const { fingerprint } = await saveLocalRecoveryVault(state, record, unlocked);
  await forgetPendingDeviceLink(state);
  await activatePendingRecoveryDevice(state, record, unlocked);
  return fingerprint;
}

/** The vault may be another one because this device was removed with the former: then the new one lets it in again. */
const hearOfRemoval = (state: MessageE2eeState): Promise<unknown> =>
  asPendingDevice(state, () => registerDevice(state)).catch(() => {});

/** Opens the vault on this device, which lets the device in, too. `secret` is as it was typed. */
export async function unlockMessageRecovery(
  userId: number,
  kind: RecoverySecretKind,
  secret: string,
  onStage?: OnRecoveryStage,
): Promise<RecoveryUnlockResult> {
  onStage?.('checking');
  return inVault(userId, async (state) => {
    const record = await fetchSignedVault(state);
    if (!record) throw new Error('Encrypted message recovery is not configured.');
    const isKnown = await validateRecoveryPinAllowingReanchor(state, record);
    onStage?.('deriving');
    const heard = state.pendingRecoveryApproval ? undefined : hearOfRemoval(state);
    const unlocked = await unlockMessageRecoveryVault({ userId, record, kind, secret });
    await heard;
    if (!isKnown) {
      assertCurrentMessageState(state);
      unconfirmed.set(userId, { record, unlocked });
      return { fingerprint: fingerprintOf(userId, record), reanchorRequired: true };
    }
    onStage?.('saving');
    const open = await ensureRecoveryApprovalMaterial(state, record, unlocked);
    return { fingerprint: await keepOpenVault(state, open), reanchorRequired: false };
  });
}

const COMPARED = [
  'vaultId',
  'epoch',
  'revision',
  'recoveryPublicKey',
  'approvalSigningKey',
  'creatorAuthorization',
] as const;

/** The user has confirmed the fingerprint that `unlockMessageRecovery` gave. */
export async function confirmMessageRecoveryReanchor(userId: number): Promise<{ fingerprint: string }> {
  const opened = unconfirmed.get(userId);
  if (!opened) {
    throw new MessageE2eeError(
      'Enter your recovery password or code again before confirming this identity.',
      'message_recovery_reanchor_missing',
    );
  }
  return inVault(userId, async (state) => {
    const record = await fetchSignedVault(state);
    if (!record || COMPARED.some((name) => record[name] !== opened.record[name])) {
      unconfirmed.delete(userId);
      throw new MessageE2eeError(
        'Encrypted recovery changed before confirmation. Enter your recovery password again.',
        'message_recovery_reanchor_changed',
      );
    }
    // The pin moves first, since the vault's next answer is compared with it.
    await saveLocalRecoveryVault(state, record, opened.unlocked);
    const open = await ensureRecoveryApprovalMaterial(state, record, opened.unlocked);
    const fingerprint = await keepOpenVault(state, open);
    unconfirmed.delete(userId);
    return { fingerprint };
  });
}
