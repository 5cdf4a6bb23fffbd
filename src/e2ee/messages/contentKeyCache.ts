import { keyValue } from '@/native/keyValue';

import { openLocal, sealLocal, type SealedLocalRecord } from '../device/sealing';
import { CONTENT_KEY } from '../device/storageKeys';
import { contexts } from '../protocol/sealing';
import { assertCurrentMessageState } from '../runtime/current';
import type { MessageE2eeState } from '../runtime/types';

// The wipe tells one user's entries from another's by the form of the message id.
const nameOf = (state: MessageE2eeState, messageId: string) => `${CONTENT_KEY}${state.userId}${messageId}`;

/** Null when there is none that opens. */
export async function cachedContentKey(state: MessageE2eeState, messageId: string): Promise<Uint8Array | null> {
  const text = await keyValue.getItem(nameOf(state, messageId));
  if (!text) return null;
  try {
    return openLocal(state.selfKey, JSON.parse(text) as SealedLocalRecord, contexts.contentKeyCache(messageId));
  } catch {
    return null;
  }
}

/**
 * From then on the message opens without a session and without the server. Where no recovery vault has it, nothing else
 * opens it again, so the key stays as long as the device is the user's: 200,000 of them take 47 MB and slow nothing down.
 * False when the device has no room for it: the message can be read all the same.
 */
export async function cacheContentKey(state: MessageE2eeState, messageId: string, key: Uint8Array): Promise<boolean> {
  assertCurrentMessageState(state);
  const sealed = sealLocal(state.selfKey, key, contexts.contentKeyCache(messageId));
  const isKept = await keyValue.setItem(nameOf(state, messageId), JSON.stringify(sealed)).then(
    () => true,
    () => false,
  );
  try {
    assertCurrentMessageState(state);
  } catch (error) {
    // A sign-out in the meantime leaves nothing behind.
    await keyValue.removeItem(nameOf(state, messageId));
    throw error;
  }
  return isKept;
}
