import { deleteStoredToken, readStoredToken, setStoredToken } from '@/core/session/tokens';
import { randomBytes } from '@/native/random';

import { toBase64 } from '../protocol/bytes';
import { ACTIVE_USER, keyFor } from './storageKeys';

/** Null when there is none. Rejects when the key store fails: taken for a missing key, that would replace the user's. */
export const loadSecureRandomKey = (prefix: string, userId: number): Promise<string | null> =>
  readStoredToken(keyFor(prefix, userId));

/** Base64 of the user's 32 secret bytes under that name, made when there are none. */
export async function secureRandomKey(prefix: string, userId: number): Promise<string> {
  const known = await loadSecureRandomKey(prefix, userId);
  if (known) return known;
  const made = toBase64(randomBytes(32));
  await setStoredToken(keyFor(prefix, userId), made);
  return made;
}

/** From then on this installation opens the previews of that user's messages. */
export const activateMessageE2eeUserForNotifications = (userId: number): Promise<void> =>
  setStoredToken(ACTIVE_USER, String(userId));

export const forgetNotificationUser = (): Promise<void> => deleteStoredToken(ACTIVE_USER);

export async function notificationUser(): Promise<number | null> {
  const userId = Number(await readStoredToken(ACTIVE_USER));
  return Number.isFinite(userId) && userId > 0 ? userId : null;
}
