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
