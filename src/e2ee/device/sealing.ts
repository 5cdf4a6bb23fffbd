// How the device protects what it keeps for itself.
import { keyValue } from '@/native/keyValue';
import { randomBytes } from '@/native/random';

import { fromBase64, textOf, toBase64, utf8 } from '../protocol/bytes';
import { contexts, NONCE_LENGTH, open, seal } from '../protocol/sealing';
import type { MessageE2eeState } from '../runtime/types';
import { keyFor } from './storageKeys';

export interface SealedLocalRecord {
  nonce: string;
  ciphertext: string;
}

export function sealLocal(key: Uint8Array, plaintext: Uint8Array, context: string): SealedLocalRecord {
  const nonce = randomBytes(NONCE_LENGTH);
  return { nonce: toBase64(nonce), ciphertext: toBase64(seal(key, nonce, context, plaintext)) };
}

/** Throws when it was sealed with another key, for another place, or changed. */
export const openLocal = (key: Uint8Array, sealed: SealedLocalRecord, context: string): Uint8Array =>
  open(key, fromBase64(sealed.nonce), context, fromBase64(sealed.ciphertext));

type Owner = Pick<MessageE2eeState, 'selfKey' | 'userId' | 'installationId'>;
/** "pin" is for the vault's trust anchor, "unlocked" for all other records of recovery. */
type Purpose = 'unlocked' | 'pin';

/** Null when there is none that this installation can open. */
export async function readSealedRecoveryLocal<Value>(
  { selfKey, userId, installationId }: Owner,
  prefix: string,
  purpose: Purpose,
): Promise<Value | null> {
  const text = await keyValue.getItem(keyFor(prefix, userId));
  if (!text) return null;
  try {
    const sealed = JSON.parse(text) as SealedLocalRecord;
    return JSON.parse(textOf(openLocal(selfKey, sealed, contexts.recoveryLocal(userId, installationId, purpose))));
  } catch {
    return null;
  }
}

export function writeSealedRecoveryLocal(
  { selfKey, userId, installationId }: Owner,
  prefix: string,
  purpose: Purpose,
  record: object,
): Promise<void> {
  const context = contexts.recoveryLocal(userId, installationId, purpose);
  const sealed = sealLocal(selfKey, utf8(JSON.stringify(record)), context);
  return keyValue.setItem(keyFor(prefix, userId), JSON.stringify(sealed));
}
