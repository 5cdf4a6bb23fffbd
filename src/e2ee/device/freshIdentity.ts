/*
 * Decides whether a refusal calls for a new identity, and makes one by replacing the engine's
 * account and the device id. The new engine, its keys and the id go into the caller's state object
 * in place. Registering the result is left to the callers.
 */
import { isDeviceRefused, MessageE2eeError } from '../runtime/errors';
import type { MessageE2eeState } from '../runtime/types';
import { rotateMessageDeviceId } from './deviceId';
import { ANDROID_NATIVE_OLM_ENGINE, createMessageOlmEngine } from './engine';
import { removePersistedMessageOlmEngine } from './engineRemoval';
import { nativeOlmAccountId } from './storageKeys';

export const needsFreshIdentity = (error: unknown, { olm }: MessageE2eeState): boolean =>
  olm.kind === ANDROID_NATIVE_OLM_ENGINE && isDeviceRefused(error);

/** New keys, new sessions and a new id. What the former identity could open through its sessions is lost to this one. */
export async function takeFreshIdentity(state: MessageE2eeState): Promise<void> {
  const { identityKey, signingKey, userId } = state;
  const accountId = nativeOlmAccountId(userId, state.installationId);
  // The new engine is made under the same account id, so the old account has to go first.
  await removePersistedMessageOlmEngine(accountId, userId);
  await rotateMessageDeviceId(state);
  const fresh = await createMessageOlmEngine(accountId);
  // One unchanged key is enough to reject the new engine.
  if (fresh.identityKey === identityKey || fresh.signingKey === signingKey) {
    throw new MessageE2eeError(
      'Android could not create a fresh encrypted-messaging identity.',
      'message_native_olm_identity_rotation_failed',
    );
  }
  state.olm = fresh;
  state.identityKey = fresh.identityKey;
  state.signingKey = fresh.signingKey;
}
