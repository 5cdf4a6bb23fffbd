import { ApiRequestError, isRefusedWith, sendApiRequest, SessionFailure } from '../api/apiRequest';
import { isLeaving, readSessionToken, renewAccessToken } from './sessionTokens';
import { rememberToken } from './tokens';
import { rememberViewer } from './viewer';

export type RefreshOutcome =
  /** The new access token is stored. */
  | { kind: 'refreshed'; access: string; refresh: string }
  /** No refresh token is stored. */
  | { kind: 'signedOut' }
  /** The server accepts the refresh token no longer. Both tokens are still stored: ending the session is up to you. */
  | { kind: 'refused'; failure: ApiRequestError }
  /** No usable answer came, or the key store failed. The session stands. */
  | { kind: 'failed'; failure: Error }
  /** Somebody signed out or in meanwhile. The answer counts for nothing, and nothing was changed. */
  | { kind: 'overtaken' };

/** A refresh that hangs would hold up every request that waits for it. */
const TIMEOUT_MS = 15_000;

/** True for a failed refresh whose answer means that the server accepts the refresh token no longer. */
export const isInvalidTokenRefreshError = (error: unknown): error is ApiRequestError =>
  isRefusedWith(error, 400, 401, 403);

/** The failure as those hear of it whose request needed the refresh. */
function asSessionFailure(error: unknown): Error {
  if (error instanceof SessionFailure) return error;
  if (!(error instanceof ApiRequestError)) {
    return new SessionFailure(error instanceof Error ? error.message : String(error), { cause: error });
  }
  error.endedBySession = true;
  return error;
}

async function requestAccess(refresh: string): Promise<string> {
  const { data } = await sendApiRequest<{ access?: unknown } | null>({
    method: 'POST',
    address: '/api/auth/token/refresh/',
    body: { refresh },
    timeout: TIMEOUT_MS,
  });
  if (typeof data?.access !== 'string' || !data.access) throw new SessionFailure('The server sent no access token.');
  return data.access;
}

async function refreshWith(refresh: string, isSameSession: () => boolean): Promise<RefreshOutcome> {
  const answer = await requestAccess(refresh).catch(asSessionFailure);
  // Another tab may have signed out or in as well, and only the store tells.
  if ((await readSessionToken('refreshToken')) !== refresh || !isSameSession()) return { kind: 'overtaken' };
  // A session that is ending anyway needs no other end.
  if (isInvalidTokenRefreshError(answer) && !isLeaving()) return { kind: 'refused', failure: answer };
  if (answer instanceof Error) return { kind: 'failed', failure: answer };
  await renewAccessToken(answer);
  return isSameSession() ? { kind: 'refreshed', access: answer, refresh } : { kind: 'overtaken' };
}

let running: { refresh: string; isSameSession(): boolean; outcome: Promise<RefreshOutcome> } | undefined;

/**
 * Gets a new access token for the stored refresh token; never rejects. Those who need one at the same time share one
 * request. A refresh ends no session by itself, and what happens to the session meanwhile always wins.
 */
export async function refreshAccessToken(): Promise<RefreshOutcome> {
  const isSameViewer = rememberViewer();
  const isSameToken = rememberToken('accessToken');
  const isSameSession = () => isSameViewer() && isSameToken();
  try {
    const refresh = await readSessionToken('refreshToken');
    if (!refresh) return { kind: 'signedOut' };
    if (running?.refresh !== refresh || !running.isSameSession()) {
      const started = { refresh, isSameSession, outcome: refreshWith(refresh, isSameSession) };
      running = started;
      const forget = () => {
        if (running === started) running = undefined;
      };
      started.outcome.then(forget, forget);
    }
    return await running.outcome;
  } catch (error) {
    return { kind: 'failed', failure: asSessionFailure(error) };
  }
}
