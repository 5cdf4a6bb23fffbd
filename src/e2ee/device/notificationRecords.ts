// Sealing for what the app keeps while nobody has opened it: it needs no prepared device, only the user's own key.
import { fromBase64, textOf, utf8 } from '../protocol/bytes';
import { contexts } from '../protocol/sealing';
import { openLocal, sealLocal, type SealedLocalRecord } from './sealing';
import { loadSecureRandomKey, notificationUser } from './secrets';
import { SELF_KEY } from './storageKeys';

async function ownKey(): Promise<Uint8Array | null> {
  const userId = await notificationUser();
  const key = userId && (await loadSecureRandomKey(SELF_KEY, userId));
  return key ? fromBase64(key) : null;
}

/** Null while nobody's messages can be read here: then there is nothing to protect. */
export async function sealNotificationRecord(id: string, value: unknown): Promise<SealedLocalRecord | null> {
  const key = await ownKey();
  return key && sealLocal(key, utf8(JSON.stringify(value)), contexts.localRecord(id));
}

export async function openNotificationRecord(id: string, sealed: SealedLocalRecord): Promise<unknown> {
  const key = await ownKey();
  return key && JSON.parse(textOf(openLocal(key, sealed, contexts.localRecord(id))));
}
