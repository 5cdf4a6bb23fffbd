import { isTokenDeleted, readStoredToken, renewStoredToken } from './tokens';

export interface SessionTokens {
  accessToken: string;
  refreshToken: string;
}

/** The running session's, with its newest access token. */
let known: SessionTokens | null = null;
/** Of a session that is ending: the device has forgotten it already, and only its last requests still need them. */
let leaving: SessionTokens | null = null;

export const knownSession = (): SessionTokens | null => known;
export const noteSession = (tokens: SessionTokens | null): void => void (known = tokens);

/** Until `work` is done, requests go out with these tokens, and none of them is stored. */
export async function leaveWith(tokens: SessionTokens | null, work: () => Promise<void>): Promise<void> {
  leaving = tokens && { ...tokens };
  try {
    await work();
  } finally {
    leaving = null;
  }
}

export const isLeaving = (): boolean => leaving !== null;

/**
 * The device is asked each time, since other tabs share its session. While it doesn't answer, memory does; rejects when
 * nobody knows.
 */
export async function readSessionToken(name: keyof SessionTokens): Promise<string | null> {
  if (leaving) return leaving[name];
  // The key store may take a while to follow.
  if (isTokenDeleted(name)) return null;
  try {
    return await readStoredToken(name);
  } catch (error) {
    if (!known) throw error;
    return known[name];
  }
}

export async function renewAccessToken(accessToken: string): Promise<void> {
  if (leaving) {
    leaving.accessToken = accessToken;
    return;
  }
  if (known) known = { ...known, accessToken };
  await renewStoredToken('accessToken', accessToken);
}
