// Changes of a vault that is open on this device.
import { secureRandomUuid } from '@/core/installation';

import { fromBase64 } from '../protocol/bytes';
import { STRONG_PASSPHRASE_KIND } from '../protocol/labels';
import { MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState, UnlockedRecoveryVault } from '../runtime/types';
import { progressOf } from './backfill/progress';
import { inVault } from './inVault';
import { wrapRecoveryVaultKey } from './keys/credentials';
import { createMessageRecoveryVault, unlockMessageRecoveryVault } from './keys/vault';
import { fingerprintOf, localVaultOf, saveLocalRecoveryVault } from './localVault';
import { assertStrongRecoveryPassword, PRODUCT_WORDS } from './password/rules';
import {
  completeRotation,
  isPreparedVault,
  markHistoryIncomplete,
  preparedRotation,
  takeUpPreparedVault,
  type PreparedRecoveryRotation,
} from './preparedVaults';
import type { RecoveryVaultRecord } from './records';
import { changeVault, fetchPinnedVault } from './serverVault';
import { authorizedRecoveryRequest } from './trust/authorization';
import type { DeviceRemovalResult, RecoveryRotationResult } from './types';
import { changeVaultPassword } from './vaultPassword';

/** Each rotation adds a key pair, until the whole history can be read with the newest one. */
const MOST_KEYS = 8;

const strong = (password: string) => assertStrongRecoveryPassword(password, PRODUCT_WORDS);

interface OpenVault {
  record: RecoveryVaultRecord;
  local: UnlockedRecoveryVault;
  /** The rotation that made it, where nobody has learned of that yet. */
  lost?: PreparedRecoveryRotation;
}

/** The server may have taken a rotation although its answer got lost. */
async function takeUpLostRotation(
  state: MessageE2eeState,
  record: RecoveryVaultRecord,
): Promise<PreparedRecoveryRotation | undefined> {
  const begun = await preparedRotation.read(state);
  if (!begun || !isPreparedVault(begun, record) || (await localVaultOf(state, record))) return undefined;
  await takeUpPreparedVault(state, begun, record);
  await completeRotation(state, begun);
  return begun;
}

/** The vault, which has to be open here. */
async function openVault(
  state: MessageE2eeState,
  refusals: { withoutVault?: string; locked: string },
): Promise<OpenVault> {
  const record = await fetchPinnedVault(state);
  if (!record && refusals.withoutVault) throw new Error(refusals.withoutVault);
  const lost = record ? await takeUpLostRotation(state, record) : undefined;
  const local = record && (await localVaultOf(state, record));
  if (!local) throw new MessageE2eeError(refusals.locked, 'message_recovery_locked');
  return { record, local, lost };
}

/** Whether a password opens a vault that was made with another one, perhaps. */
async function opens(
  record: Parameters<typeof unlockMessageRecoveryVault>[0]['record'],
  userId: number,
  secret: string,
): Promise<boolean> {
  try {
    await unlockMessageRecoveryVault({ userId, record, kind: STRONG_PASSPHRASE_KIND, secret });
    return true;
  } catch {
    return false;
  }
}

/** The vault, its keys and its code stay. */
export async function changeMessageRecoveryPassphrase(
  userId: number,
  password: string,
): Promise<{ fingerprint: string }> {
  const secret = await strong(password);
  return inVault(userId, async (state) => {
    const { record, local } = await openVault(state, { locked: 'Unlock encrypted message recovery first.' });
    const credential = await wrapRecoveryVaultKey({
      userId,
      recoveryPublicKey: record.recoveryPublicKey,
      kind: STRONG_PASSPHRASE_KIND,
      secret,
      vaultKey: fromBase64(local.vaultKey),
    });
    try {
      const changed = await changeVaultPassword(state, record, local, credential);
      return { fingerprint: fingerprintOf(userId, changed) };
    } catch (error) {
      // Its answer may have been lost, or an earlier try have reached the server late.
      const found = await fetchPinnedVault(state).catch(() => null);
      if (found?.epoch !== record.epoch || !(await opens(found, userId, secret))) throw error;
      await saveLocalRecoveryVault(state, found, local);
      return { fingerprint: fingerprintOf(userId, found) };
    }
  });
}

/** The former keys that go into the next vault. */
async function formerKeysOf({ userId }: MessageE2eeState, { bundle, epoch }: UnlockedRecoveryVault) {
  if (bundle.keys.length < MOST_KEYS) return bundle.keys;
  // What the history still lacks then opens with none of them, so the oldest may go, and a lost phone with it.
  if (await progressOf(userId, epoch).isOver()) return bundle.keys.slice(0, MOST_KEYS - 1);
  throw new Error('Finish syncing recoverable history before rotating recovery keys again.');
}

/** Keeps the new vault before the server hears of it. `targetDeviceId` is "" when no device goes with the former one. */
async function prepareRotation(
  state: MessageE2eeState,
  { record, local }: OpenVault,
  password: string,
  targetDeviceId: string,
): Promise<PreparedRecoveryRotation> {
  const formerKeys = await formerKeysOf(state, local);
  const operationId = secureRandomUuid();
  const { request, ...secrets } = await createMessageRecoveryVault(state.userId, password, formerKeys);
  const prepared: PreparedRecoveryRotation = {
    version: 1,
    targetDeviceId,
    operationId,
    request: await authorizedRecoveryRequest(state, targetDeviceId ? 'reset_retire' : 'reset', request, record, {
      currentLocal: local,
      ...(targetDeviceId && { targetDeviceId, operationId }),
    }),
    ...secrets,
    createdAt: new Date().toISOString(),
  };
  await preparedRotation.write(state, prepared);
  return prepared;
}

/** The server has judged the request, and would judge the very same one alike. */
function isRefusedForGood(error: unknown): boolean {
  const status = error instanceof MessageE2eeError ? (error.response?.status ?? 0) : 0;
  return status >= 400 && status < 500 && ![401, 408, 429].includes(status);
}

async function rotate(state: MessageE2eeState, prepared: PreparedRecoveryRotation): Promise<RecoveryRotationResult> {
  const { request, targetDeviceId, unlocked, recoveryCode } = prepared;
  let record;
  try {
    record = await changeVault(state, targetDeviceId ? 'reset_retire' : 'reset', request);
  } catch (error) {
    if (!isRefusedForGood(error)) throw error;
    // An earlier try may have reached the server late. Else nothing could ever come of it: the next attempt begins anew.
    const found = await fetchPinnedVault(state);
    if (!found || !isPreparedVault(prepared, found)) {
      await preparedRotation.remove(state);
      throw error;
    }
    record = found;
  }
  await markHistoryIncomplete(state.userId, record.epoch);
  await saveLocalRecoveryVault(state, record, unlocked);
  await completeRotation(state, prepared);
  return { recoveryCode, fingerprint: fingerprintOf(state.userId, record) };
}

/** New keys, a new code and a new password. Other devices have to open the vault again. */
export async function resetMessageRecovery(userId: number, password: string): Promise<RecoveryRotationResult> {
  const secret = await strong(password);
  return inVault(userId, async (state) => {
    const vault = await openVault(state, {
      withoutVault: 'Set up encrypted message recovery before resetting it.',
      locked: 'Unlock encrypted message recovery before rotating it.',
    });
    const { lost, record } = vault;
    if (lost && (await opens(lost.request, userId, secret))) {
      return { recoveryCode: lost.recoveryCode, fingerprint: fingerprintOf(userId, record) };
    }
    const begun = await preparedRotation.read(state);
    const goesOn = begun && !begun.targetDeviceId && begun.request.revision === record.revision;
    if (goesOn && (await opens(begun.request, userId, secret))) return rotate(state, begun);
    return rotate(state, await prepareRotation(state, vault, secret, ''));
  });
}

/**
 * The same, and removes another device for good. A removal that was broken off goes on as it began: with the same keys,
 * the same code and the first password.
 */
export function resetRecoveryAndRetireDevice(
  userId: number,
  deviceId: string,
  password: string,
): Promise<DeviceRemovalResult> {
  return inVault(userId, async (state) => {
    if (deviceId === state.deviceId) throw new Error('Remove this device from the logout menu instead.');
    const begun = await preparedRotation.read(state);
    if (begun?.targetDeviceId && begun.targetDeviceId !== deviceId) {
      throw new Error('Finish the pending device removal before starting another.');
    }
    if (begun?.targetDeviceId) {
      const keepsEarlierPassword = !(await opens(begun.request, userId, password));
      return { ...(await rotate(state, begun)), operationId: begun.operationId, keepsEarlierPassword };
    }

    const secret = await strong(password);
    const vault = await openVault(state, {
      withoutVault: 'Set up encrypted message recovery first.',
      locked: 'Unlock encrypted message recovery before removing a device.',
    });
    const prepared = await prepareRotation(state, vault, secret, deviceId);
    return { ...(await rotate(state, prepared)), operationId: prepared.operationId, keepsEarlierPassword: false };
  });
}
