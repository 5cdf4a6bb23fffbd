import { viewerIdFromToken } from '../session/accessToken';
import { emitAuthFailure, rememberRefusedSession } from '../session/authFailure';
import { refreshAccessToken } from '../session/tokenRefresh';
import { readSessionToken } from '../session/sessionTokens';
import { deleteStoredToken, isTokenDeleted, rememberToken } from '../session/tokens';
import { getActiveViewerScope, rememberViewer, scopeOfViewer } from '../session/viewer';
import {
  accountChanged,
  addressOf,
  ApiRequestError,
  sendApiRequest,
  SessionFailure,
  type ApiAnswer,
  type ApiRequest,
  type RequestOptions,
} from './apiRequest';
import { persist } from './persist';

export { accountChanged, ApiRequestError, isEndedBySession, SessionFailure, stopOthers } from './apiRequest';
export { isInvalidTokenRefreshError } from '../session/tokenRefresh';

/** Another tab may have signed in as somebody else, whose token is then the stored one. */
function isSomebodyElses(token: string): boolean {
  const scope = getActiveViewerScope();
  const owner = viewerIdFromToken(token);
  return owner !== null && scope !== 'anonymous' && scopeOfViewer(owner) !== scope;
}

/** Without an answer of the key store, nobody's requests can go out all the same. */
async function readAccessToken(isInSomebodysName: boolean): Promise<string | null> {
  try {
    return await readSessionToken('accessToken');
  } catch (cause) {
    if (!isInSomebodysName) return null;
    throw new SessionFailure(cause instanceof Error ? cause.message : 'The session is not known yet.', { cause });
  }
}

/** Forgets the tokens that the server refuses, and tells of it unless somebody signs in meanwhile. */
async function endRefusedSession(isSameViewer: () => boolean): Promise<void> {
  void rememberRefusedSession();
  const deletions = [deleteStoredToken('accessToken'), deleteStoredToken('refreshToken')];
  const isStillSignedOut = rememberToken('accessToken');
  await Promise.allSettled(deletions);
  if (isSameViewer() && isStillSignedOut()) emitAuthFailure('refresh_failed');
}

/** Resolves when a new access token is stored; otherwise rejects with what the request's caller is to hear. */
async function renewSession(hadToken: boolean, isSameViewer: () => boolean): Promise<void> {
  const outcome = await refreshAccessToken();
  switch (outcome.kind) {
    case 'refreshed':
      return;
    case 'signedOut':
      if (hadToken && isSameViewer()) emitAuthFailure('unauthorized');
      throw new SessionFailure('No refresh token');
    case 'refused':
      await endRefusedSession(isSameViewer);
      throw outcome.failure;
    case 'failed':
      throw outcome.failure;
    case 'overtaken':
      throw accountChanged();
  }
}

const isUnauthorized = (failure: unknown): failure is ApiRequestError =>
  failure instanceof ApiRequestError && failure.response?.status === 401;

/** Sends a request in the viewer's name. A 401 is answered by one refresh of the access token and one repetition. */
async function send<Data>(request: ApiRequest): Promise<ApiAnswer<Data>> {
  const isSameViewer = rememberViewer();
  // Sign-in, sign-up and refresh are in nobody's name yet, and mean something else by a 401.
  const isSigningIn = request.address.includes('/api/auth/');
  const isInSomebodysName = !isSigningIn && getActiveViewerScope() !== 'anonymous';
  let token: string | null = null;
  const attempt = async () => {
    token = await readAccessToken(isInSomebodysName);
    if (token && (!isSameViewer() || isSomebodyElses(token))) {
      if (!isSigningIn) throw accountChanged();
      token = null;
    }
    // Whoever it was asked for has signed out, or is about to: the server would only refuse it.
    if (!token && isInSomebodysName && (!isSameViewer() || isTokenDeleted('accessToken'))) throw accountChanged();
    if (!token) return sendApiRequest<Data>(request);
    return sendApiRequest<Data>({ ...request, headers: { ...request.headers, Authorization: `Bearer ${token}` } });
  };

  try {
    return await attempt();
  } catch (failure) {
    if (!isUnauthorized(failure) || isSigningIn) throw failure;
    if (!isSameViewer()) throw accountChanged();
    await renewSession(token !== null, isSameViewer);
  }
  try {
    return await attempt();
  } catch (failure) {
    if (isUnauthorized(failure)) failure.endedBySession = true;
    throw failure;
  }
}

/** How long an answer that was asked for ahead waits for its screen; one that opens later asks for itself. */
const AHEAD_MS = 10_000;
const ahead = new Map<string, { answer: Promise<ApiAnswer<unknown>>; isSameViewer(): boolean }>();

/**
 * For what a screen will ask for as soon as its code has come: the first `get` of the same address takes this answer.
 * `token` is the viewer's: while the app starts, another look at the key store would have to wait.
 */
export function askAhead(address: string, token: string): void {
  const request = { method: 'GET', address } as const;
  const key = addressOf(request);
  const answer = sendApiRequest({ ...request, headers: { Authorization: `Bearer ${token}` } }).catch((failure) => {
    if (isUnauthorized(failure)) return send(request);
    throw failure;
  });
  answer.catch(() => {});
  ahead.set(key, { answer, isSameViewer: rememberViewer() });
  setTimeout(() => ahead.delete(key), AHEAD_MS);
}

function get<Data>(address: string, options?: RequestOptions): Promise<ApiAnswer<Data>> {
  const request = { ...options, method: 'GET', address } as const;
  const key = addressOf(request);
  const asked = ahead.get(key);
  ahead.delete(key);
  let first = asked?.isSameViewer() ? (asked.answer as Promise<ApiAnswer<Data>>) : undefined;
  return persist(() => {
    const answer = first ?? send<Data>(request);
    first = undefined;
    return answer;
  });
}

/**
 * The one way to Kavel's API. An address is a path, or absolute such as the next page of a list. Bodies go out as JSON,
 * a `FormBody` as a multipart form. Whatever fails rejects: with an `ApiRequestError` when the server refused or didn't
 * answer, with a `SessionFailure` when the session was in the way.
 */
export const client = {
  get: <Data = unknown>(address: string, options?: RequestOptions) => get<Data>(address, options),
  delete: <Data = unknown>(address: string, options?: RequestOptions) =>
    send<Data>({ ...options, method: 'DELETE', address }),
  post: <Data = unknown>(address: string, body?: unknown, options?: RequestOptions) =>
    send<Data>({ ...options, method: 'POST', address, body }),
  put: <Data = unknown>(address: string, body?: unknown, options?: RequestOptions) =>
    send<Data>({ ...options, method: 'PUT', address, body }),
  patch: <Data = unknown>(address: string, body?: unknown, options?: RequestOptions) =>
    send<Data>({ ...options, method: 'PATCH', address, body }),
};
