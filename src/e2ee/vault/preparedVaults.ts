// A new vault is kept sealed before the server hears of it. Whatever becomes of the answer, its keys and its code are here,
// until the user has saved the code.
import { keyValue } from '@/native/keyValue';

import { readSealedRecoveryLocal, writeSealedRecoveryLocal } from '../device/sealing';
import {
  keyFor,
  RECOVERY_BACKFILL_INCOMPLETE,
  RECOVERY_PREPARED_ROTATION,
  RECOVERY_PREPARED_SETUP,
  RECOVERY_UNSAVED_CODE,
} from '../device/storageKeys';
import { RECOVERY_CODE_KIND } from '../protocol/labels';
import { recoveryPayloadDigest, type RecoveryVaultPayload } from '../protocol/vaultTexts';
import { assertCurrentMessageState } from '../runtime/current';
import type { MessageE2eeState } from '../runtime/types';
import { unlockedRecoveryVault } from '../runtime/unlockedVault';
import type { VaultSecrets } from './keys/vault';
import { localVaultOf, saveLocalRecoveryVault } from './localVault';
import type { RecoveryVaultRecord } from './records';
import type { SignedVaultRequest } from './trust/authorization';
import { changeVaultPassword, passwordOf } from './vaultPassword';

interface PreparedVault {
  version: 1;
  /** The same for every attempt. */
  request: SignedVaultRequest;
  recoveryCode: string;
  unlocked: VaultSecrets;
  createdAt: string;
}

export interface PreparedRecoverySetup extends PreparedVault {
  /** Tells whether a password is the one that it was made with. */
  passphraseCheck: string;
  /** The keys that former passwords wrapped: the server may have got the vault with one of them. */
  formerPasswords?: string[];
}

export interface PreparedRecoveryRotation extends PreparedVault {
  /** The device that goes with the former vault; "" when only the keys change. */
  targetDeviceId: string;
  operationId: string;
}

/** Of a vault that has replaced another one. */
interface UnsavedCode {
  version: 1;
  recoveryPublicKey: string;
  recoveryCode: string;
}

function storeOf<Kept extends object>(prefix: string) {
  return {
    read: (state: MessageE2eeState) => readSealedRecoveryLocal<Kept>(state, prefix, 'unlocked'),
    write(state: MessageE2eeState, kept: Kept) {
      assertCurrentMessageState(state);
      return writeSealedRecoveryLocal(state, prefix, 'unlocked', kept);
    },
    remove: ({ userId }: MessageE2eeState) => keyValue.removeItem(keyFor(prefix, userId)),
  };
}

export const preparedSetup = storeOf<PreparedRecoverySetup>(RECOVERY_PREPARED_SETUP);
export const preparedRotation = storeOf<PreparedRecoveryRotation>(RECOVERY_PREPARED_ROTATION);
const unsavedCode = storeOf<UnsavedCode>(RECOVERY_UNSAVED_CODE);

/** What stays the same while a vault lives: its password may have been changed since. */
const identityOf = (vault: RecoveryVaultPayload): string =>
  recoveryPayloadDigest({
    ...vault,
    encryptedPrivateKey: '',
    privateKeyNonce: '',
    credentials: vault.credentials.filter(({ kind }) => kind === RECOVERY_CODE_KIND),
  });

export const isPreparedVault = (prepared: PreparedVault, record: RecoveryVaultRecord): boolean =>
  identityOf(prepared.request) === identityOf(record);

/** The history has yet to be made readable with the vault's new keys. */
export const markHistoryIncomplete = (userId: number, epoch: number): Promise<void> =>
  keyValue.setItem(keyFor(RECOVERY_BACKFILL_INCOMPLETE, `${userId}:${epoch}`), '1');

/**
 * Opens the vault here with what was kept of it, unless it is open already. Gives the vault as the server has it then: one
 * that it got with a password that was given up since has the newer one.
 */
export async function takeUpPreparedVault(
  state: MessageE2eeState,
  prepared: PreparedVault & Pick<PreparedRecoverySetup, 'formerPasswords'>,
  record: RecoveryVaultRecord,
): Promise<RecoveryVaultRecord> {
  const { formerPasswords, request, unlocked } = prepared;
  let open = await localVaultOf(state, record);
  if (!open) {
    await markHistoryIncomplete(state.userId, record.epoch);
    open = await saveLocalRecoveryVault(state, record, unlocked);
  }
  const [present, chosen] = [passwordOf(record), passwordOf(request)];
  // A device that has yet to be let in may not change the vault. The next check comes after that.
  const isGivenUp = !state.pendingRecoveryApproval && present && formerPasswords?.includes(present.wrappedVaultKey);
  return isGivenUp && chosen ? changeVaultPassword(state, record, open, chosen) : record;
}

/** The server has taken the rotation. Only its code is kept, so that another one can begin. */
export async function completeRotation(state: MessageE2eeState, prepared: PreparedRecoveryRotation): Promise<void> {
  const { recoveryCode, request } = prepared;
  await unsavedCode.write(state, { version: 1, recoveryPublicKey: request.recoveryPublicKey, recoveryCode });
  await preparedRotation.remove(state);
}

/** "" also for a code of a vault that another one has replaced since. */
async function unsavedCodeOf(state: MessageE2eeState, record: RecoveryVaultRecord): Promise<string> {
  const kept = await unsavedCode.read(state);
  return kept?.recoveryPublicKey === record.recoveryPublicKey ? kept.recoveryCode : '';
}

/** The user has saved the code that was shown. */
export async function forgetSavedCode(state: MessageE2eeState): Promise<void> {
  await Promise.all([preparedSetup.remove(state), unsavedCode.remove(state)]);
  // A rotation that the server has yet to take goes on.
  const [rotation, local] = [await preparedRotation.read(state), await unlockedRecoveryVault(state)];
  if (rotation?.request.recoveryPublicKey === local?.recoveryPublicKey) await preparedRotation.remove(state);
}

interface FinishedVault {
  record: RecoveryVaultRecord;
  /** The code that the user has yet to save, or "". */
  recoveryCode: string;
}

/** Takes up a new vault whose answer was lost. What the server can't take any more is forgotten. */
export async function finishPreparedVault(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
): Promise<FinishedVault> {
  const [setup, rotation] = [await preparedSetup.read(state), await preparedRotation.read(state)];
  const taken = [setup, rotation].find((prepared) => prepared && isPreparedVault(prepared, record));
  if (setup && setup !== taken) await preparedSetup.remove(state);
  // A rotation replaces the vault as it was then, and no other.
  const isLate = rotation && rotation !== taken && rotation.request.revision !== record.revision;
  if (isLate) await preparedRotation.remove(state);
  if (!taken) return { record, recoveryCode: await unsavedCodeOf(state, record) };
  return { record: await takeUpPreparedVault(state, taken, record), recoveryCode: taken.recoveryCode };
}
