import { keyValue } from '@/native/keyValue';

/** "unauthorized": no refresh token is stored. "refresh_failed": the server accepts it no longer. */
export type AuthFailureReason = 'unauthorized' | 'refresh_failed';

const listeners = new Set<(reason: AuthFailureReason) => void>();

/** Hears when the session can't be saved. May be called several times for one session. Gives a function that ends it. */
export function onAuthFailure(listener: (reason: AuthFailureReason) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function emitAuthFailure(reason: AuthFailureReason): void {
  for (const listener of [...listeners]) {
    try {
      listener(reason);
    } catch (error) {
      console.warn('Auth failure listener error', error);
    }
  }
}

const REFUSED_KEY = '@trenix:session-refused';

/**
 * Call it before the tokens of a refused session are deleted. The page may close a moment later, and its next start
 * would find nobody signed in and no reason to ask for a sign-in.
 */
export const rememberRefusedSession = (): Promise<void> => keyValue.setItem(REFUSED_KEY, 'true').catch(() => {});

export const wasSessionRefused = async (): Promise<boolean> =>
  (await keyValue.getItem(REFUSED_KEY).catch(() => null)) !== null;

/** The sign-in page shows. */
export const forgetRefusedSession = (): Promise<void> => keyValue.removeItem(REFUSED_KEY).catch(() => {});
