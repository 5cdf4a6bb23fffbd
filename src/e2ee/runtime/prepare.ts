import { getOrCreateInstallationId } from '@/core/installation';
import { keyValue } from '@/native/keyValue';

import { resolveMessageDeviceId } from '../device/deviceId';
import { createMessageOlmEngine } from '../device/engine';
import { discardLegacyState, reconcilePersistedMessageOlmEngineRemoval } from '../device/engineRemoval';
import { needsFreshIdentity, takeFreshIdentity } from '../device/freshIdentity';
import { registerDevice } from '../device/registration';
import { pendingSessionRepair } from '../device/repairRecords';
import { activateMessageE2eeUserForNotifications, loadSecureRandomKey, secureRandomKey } from '../device/secrets';
import { ensureSessionRepairComplete, finishSessionRepair } from '../device/sessionRepair';
import {
  keyFor,
  LEGACY_ACCOUNT,
  nativeOlmAccountId,
  NOTIFICATION_KEY,
  PICKLE_KEY,
  preparing,
  SELF_KEY,
} from '../device/storageKeys';
import { bytesOf, toBase64 } from '../protocol/bytes';
import { KEY_LENGTH, publicKeyOf } from '../protocol/sealing';
import { alone } from '@/core/alone';
import { assertCurrentMessageState, currentState } from './current';
import { MessageE2eeError } from './errors';
import type { MessageE2eeState } from './types';

/**
 * Versions before the present engine kept the device's identity in a form that this one can't read: the device goes on as
 * a new one. Where even the key of that identity is gone, something has happened to all that this phone keeps secret.
 */
async function hasLegacyAccount(userId: number): Promise<boolean> {
  if (!(await keyValue.getItem(keyFor(LEGACY_ACCOUNT, userId)))) return false;
  if (await loadSecureRandomKey(PICKLE_KEY, userId)) return true;
  throw new MessageE2eeError(
    'This device no longer has the key for its saved encrypted-messaging identity. Keep its local data and restore or link the device before replacing that identity.',
    'message_e2ee_local_key_missing',
  );
}

async function readKey(prefix: string, userId: number): Promise<Uint8Array> {
  return bytesOf(await secureRandomKey(prefix, userId), KEY_LENGTH, 'The saved encrypted-messaging key');
}

async function openDevice(userId: number, generation: number): Promise<MessageE2eeState> {
  const installationId = await getOrCreateInstallationId();
  const accountId = nativeOlmAccountId(userId, installationId);
  await reconcilePersistedMessageOlmEngineRemoval(accountId, userId);
  const deviceId = await resolveMessageDeviceId(userId);
  const isFromLegacy = await hasLegacyAccount(userId);
  const selfKey = await readKey(SELF_KEY, userId);
  const notificationSecretKey = await readKey(NOTIFICATION_KEY, userId);
  const olm = await createMessageOlmEngine(accountId);
  if (isFromLegacy) await discardLegacyState(userId);
  return {
    generation,
    userId,
    installationId,
    deviceId,
    selfKey,
    notificationSecretKey,
    notificationPublicKey: toBase64(publicKeyOf(notificationSecretKey)),
    olm,
    identityKey: olm.identityKey,
    signingKey: olm.signingKey,
    sessionGeneration: 0,
    leaseExpiresAt: '',
    pendingRecoveryApproval: false,
    approvalChallenge: '',
    recoveryUnlocked: undefined,
  };
}

async function introduceDevice(state: MessageE2eeState): Promise<void> {
  try {
    const repair = await pendingSessionRepair(state.userId);
    // A repair ends with a registration; one of a former device id is only cleared away later.
    const isRepaired = repair?.deviceId === state.deviceId && (await finishSessionRepair(state));
    if (!isRepaired) await registerDevice(state);
  } catch (error) {
    if (!needsFreshIdentity(error, state)) throw error;
    await takeFreshIdentity(state);
    await registerDevice(state);
  }
}

async function createState(userId: number, generation: number): Promise<MessageE2eeState> {
  const state = await openDevice(userId, generation);
  try {
    await introduceDevice(state);
    return state;
  } catch (error) {
    await state.olm.close().catch(() => {});
    throw error;
  }
}

const opensPreviews = new WeakSet<MessageE2eeState>();

/** The user's messaging device, prepared when it isn't yet. Every operation that needs it begins here. */
export async function stateFor(userId: number): Promise<MessageE2eeState> {
  if (!userId) throw new Error('Sign in before initializing encrypted messages.');
  const state = await currentState(userId, (generation) =>
    // The tabs share its secrets, which are made once.
    alone(preparing(userId), () => createState(userId, generation)),
  );
  assertCurrentMessageState(state);
  await ensureSessionRepairComplete(state);
  assertCurrentMessageState(state);
  if (!opensPreviews.has(state)) {
    await activateMessageE2eeUserForNotifications(userId);
    opensPreviews.add(state);
    assertCurrentMessageState(state);
  }
  return state;
}

/** For a device of which the server has few one-time keys left: a registration brings new ones. */
export const refillOneTimeKeys = (userId: number): Promise<unknown> =>
  // Each tab is told, and one of them is enough.
  alone(`refill:${userId}`, async () => registerDevice(await stateFor(userId)));

export async function ensureMessageE2ee(userId: number): Promise<{ deviceId: string }> {
  const { deviceId } = await stateFor(userId);
  return { deviceId };
}
