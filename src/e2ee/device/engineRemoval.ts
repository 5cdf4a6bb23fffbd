/*
 * Deletes one native Olm account so that a crash halfway can be made good. A marker in key-value
 * storage is written first and removed last, so one that is still there means a removal that did
 * not reach its end. Reconciling then runs the same steps again, and both entry points give
 * `alone` the same key for an account.
 */
import { deleteStoredToken } from '@/core/session/tokens';
import { keyValue } from '@/native/keyValue';
import { olm } from '@/native/olm';

import { alone } from '@/core/alone';
import { MessageE2eeError } from '../runtime/errors';
import { keyFor, LEGACY_ACCOUNT, LEGACY_SESSIONS, nativeOlmRemovalMarkerKey, PICKLE_KEY } from './storageKeys';

/** What versions before the present engine left on this device. */
export async function discardLegacyState(userId: number): Promise<void> {
  await keyValue.removeItems([keyFor(LEGACY_ACCOUNT, userId), keyFor(LEGACY_SESSIONS, userId)]);
  await deleteStoredToken(keyFor(PICKLE_KEY, userId));
}

const removalOf = (accountId: string) => `removal:${accountId}`;

async function finishRemoval(accountId: string, userId: number): Promise<void> {
  await olm.barrier({ accountId });
  await olm.removeAccount({ accountId });
  await discardLegacyState(userId);
  // Stays when a step above rejects, and so brings the next reconciliation back to repeat them
  // all.
  await keyValue.removeItem(nativeOlmRemovalMarkerKey(accountId));
}

/** Removes the engine's account for good. Once begun it will be finished, even after a crash. */
export const removePersistedMessageOlmEngine = (accountId: string, userId: number): Promise<void> =>
  alone(removalOf(accountId), async () => {
    await keyValue.setItem(nativeOlmRemovalMarkerKey(accountId), JSON.stringify({ version: 1, accountId }));
    await finishRemoval(accountId, userId);
  });

function isMarkerOf(accountId: string, text: string): boolean {
  try {
    // `Object` turns a parsed `null` into an empty object, whose missing version gives false.
    const marker = Object(JSON.parse(text)) as { version?: unknown; accountId?: unknown };
    return marker.version === 1 && marker.accountId === accountId;
  } catch {
    return false;
  }
}

/** Finishes a removal that was broken off; false when there was none. */
export const reconcilePersistedMessageOlmEngineRemoval = (accountId: string, userId: number): Promise<boolean> =>
  alone(removalOf(accountId), async () => {
    const marker = await keyValue.getItem(nativeOlmRemovalMarkerKey(accountId));
    if (!marker) return false;
    // A marker that can't be understood stops the call before anything is deleted, and stays where
    // it is.
    if (!isMarkerOf(accountId, marker)) {
      throw new MessageE2eeError(
        'The authorized Android encryption-removal marker is invalid.',
        'message_native_olm_removal_marker_invalid',
      );
    }
    await finishRemoval(accountId, userId);
    return true;
  });

export const hasPersistedMessageOlmEngine = async (accountId: string): Promise<boolean> =>
  (await olm.hasAccount({ accountId })).available;
