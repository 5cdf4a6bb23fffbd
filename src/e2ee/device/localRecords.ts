// Sealing for the rest of the app, such as the messages that wait to be sent. What is sealed under one id opens under no
// other, and only for the same user.
import { bytesOf, textOf, utf8 } from '../protocol/bytes';
import { contexts, KEY_LENGTH } from '../protocol/sealing';
import { passOn } from '../runtime/errors';
import { stateFor } from '../runtime/prepare';
import { openLocal, sealLocal, type SealedLocalRecord } from './sealing';
import { loadSecureRandomKey } from './secrets';
import { SELF_KEY } from './storageKeys';

/**
 * Preparing the device takes the server, but its key has been here since the first time: what somebody writes without
 * reception is kept all the same. Each failure has a code, which tells it from a record that no key opens.
 */
async function sealingKey(userId: number): Promise<Uint8Array> {
  try {
    const kept = await loadSecureRandomKey(SELF_KEY, userId);
    return kept === null ? (await stateFor(userId)).selfKey : bytesOf(kept, KEY_LENGTH, "This device's key");
  } catch (error) {
    throw passOn(error, 'message_e2ee_local_key_unavailable', "This device's key can't be read.");
  }
}

type SealLocalRecord = (id: string, value: unknown) => SealedLocalRecord;

/** Gives what seals at once: a page that closes waits for nothing any more. */
export async function openMessageLocalSealer(userId: number): Promise<SealLocalRecord> {
  const selfKey = await sealingKey(userId);
  return (id, value) => sealLocal(selfKey, utf8(JSON.stringify(value)), contexts.localRecord(id));
}

export const sealMessageLocalRecord = async (userId: number, id: string, value: unknown): Promise<SealedLocalRecord> =>
  (await openMessageLocalSealer(userId))(id, value);

export async function openMessageLocalRecord(userId: number, id: string, sealed: SealedLocalRecord): Promise<unknown> {
  const selfKey = await sealingKey(userId);
  return JSON.parse(textOf(openLocal(selfKey, sealed, contexts.localRecord(id))));
}

export async function sealMessageLocalBytes(userId: number, id: string, bytes: Uint8Array): Promise<SealedLocalRecord> {
  const selfKey = await sealingKey(userId);
  return sealLocal(selfKey, bytes, contexts.localBytes(id));
}

export async function openMessageLocalBytes(
  userId: number,
  id: string,
  sealed: SealedLocalRecord,
): Promise<Uint8Array> {
  const selfKey = await sealingKey(userId);
  return openLocal(selfKey, sealed, contexts.localBytes(id));
}
