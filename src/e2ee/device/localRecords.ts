// Sealing for the rest of the app, such as the messages that wait to be sent. What is sealed under one id opens under no
// other, and only for the same user.
import { textOf, utf8 } from '../protocol/bytes';
import { contexts } from '../protocol/sealing';
import { stateFor } from '../runtime/prepare';
import { openLocal, sealLocal, type SealedLocalRecord } from './sealing';

export async function sealMessageLocalRecord(userId: number, id: string, value: unknown): Promise<SealedLocalRecord> {
  const { selfKey } = await stateFor(userId);
  return sealLocal(selfKey, utf8(JSON.stringify(value)), contexts.localRecord(id));
}

export async function openMessageLocalRecord(userId: number, id: string, sealed: SealedLocalRecord): Promise<unknown> {
  const { selfKey } = await stateFor(userId);
  return JSON.parse(textOf(openLocal(selfKey, sealed, contexts.localRecord(id))));
}

export async function sealMessageLocalBytes(userId: number, id: string, bytes: Uint8Array): Promise<SealedLocalRecord> {
  const { selfKey } = await stateFor(userId);
  return sealLocal(selfKey, bytes, contexts.localBytes(id));
}

export async function openMessageLocalBytes(
  userId: number,
  id: string,
  sealed: SealedLocalRecord,
): Promise<Uint8Array> {
  const { selfKey } = await stateFor(userId);
  return openLocal(selfKey, sealed, contexts.localBytes(id));
}
