import { sendHttp } from '@/native/http';
import { NoAnswerError, type FormBody, type HttpRequest } from '@/native/http/types';
import { findTimeZone } from '@/native/timeZone';

import { BASE_URL } from './address';
import { compareClocks } from './serverClock';

type ParamValue = string | number | boolean | null | undefined;
export type Params = Record<string, ParamValue | readonly ParamValue[]>;

export interface RequestOptions {
  /** Null and undefined are left out, lists are repeated. */
  params?: Params;
  /** By it a server that knows such keys recognises a create that is sent again. */
  idempotencyKey?: string;
  /** Milliseconds for all of it. Without it a request ends after a silence, see `LONGEST_SILENCE`. */
  timeout?: number;
  onUploadProgress?: HttpRequest['onUploadProgress'];
}

export interface ApiRequest extends RequestOptions {
  method: HttpRequest['method'];
  /** A path of the API, or an absolute address such as the next page of a list. */
  address: string;
  headers?: Record<string, string>;
  /** Sent as JSON, a `FormBody` as a multipart form. */
  body?: unknown;
}

export interface ApiAnswer<Data> {
  status: number;
  /** Null for an answer without a body. A refusal can also be a text. */
  data: Data;
}

/** The server refused a request, or didn't answer it. */
export class ApiRequestError extends Error {
  /** See `isEndedBySession`. */
  endedBySession = false;

  constructor(
    message: string,
    /** Missing when no answer came. */
    readonly response?: ApiAnswer<unknown>,
    /** "ECONNABORTED" when the request ran into its time limit, "FOREIGN" when somebody else answered. */
    readonly code?: string,
  ) {
    super(message);
    this.name = 'ApiRequestError';
  }

  get unanswered(): boolean {
    return !this.response;
  }
}

export const isUnanswered = (error: unknown): error is ApiRequestError =>
  error instanceof ApiRequestError && error.unanswered;

/** A request could not be sent, or not be sent again, because of the session it belongs to. */
export class SessionFailure extends Error {}

export const accountChanged = () => new SessionFailure('The signed-in account has changed.');

/** For what goes on after a wait: it must not go out, or be kept, in the name of whoever has signed in meanwhile. */
export function stopOthers(isCurrent: () => boolean): void {
  if (!isCurrent()) throw accountChanged();
}

/**
 * True when a request failed because of its session: that could not be renewed, or somebody signed out or in meanwhile.
 * The server has not judged what was asked for; it may well succeed once the same account is signed in again.
 */
export const isEndedBySession = (error: unknown): boolean =>
  error instanceof SessionFailure || (error instanceof ApiRequestError && error.endedBySession);

/**
 * Milliseconds without a sign of life after which nobody waits any longer. What keeps arriving or leaving may take as long
 * as it needs. A write gets more, since the server works on it before it answers, and nobody knows what became of it.
 */
const LONGEST_SILENCE = { read: 15_000, write: 30_000, upload: 60_000 };

export function addressOf({ address, params = {} }: Pick<ApiRequest, 'address' | 'params'>): string {
  const url = /^https?:\/\//i.test(address) ? address : BASE_URL + (address.startsWith('/') ? '' : '/') + address;
  const query = Object.entries(params)
    .flatMap(([name, value]) => [value].flat().map((each) => [name, each] as const))
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
  return query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url;
}

const isForm = (body: unknown): body is FormBody =>
  Array.isArray((body as FormBody).parts) &&
  (body as FormBody).parts.every((part) => typeof part?.name === 'string' && ('value' in part || 'file' in part));

function bodyOf({ body, headers }: ApiRequest): Pick<HttpRequest, 'body' | 'headers'> {
  if (body === undefined || body === null) return { headers: { ...headers } };
  if (isForm(body)) return { body, headers: { ...headers } };
  return { body: JSON.stringify(body), headers: { 'Content-Type': 'application/json', ...headers } };
}

/** The day of the person isn't always the server's. */
function extraHeaders({ idempotencyKey }: ApiRequest): Record<string, string> {
  const timeZone = findTimeZone();
  return {
    ...(timeZone && { 'X-Time-Zone': timeZone }),
    ...(idempotencyKey && { 'Idempotency-Key': idempotencyKey }),
  };
}

/** Gives a text as it is when it isn't JSON. */
function parse(body: string): unknown {
  if (!body) return null;
  try {
    return JSON.parse(body);
  } catch {
    return body;
  }
}

export const TOO_LARGE = 413;

/**
 * The API answers with records, lists or nothing. Anything else comes from what stands between: a network that wants a
 * sign-in of its own, or a server that is being mended. Only that something is too large it says for the server, too.
 */
export const isForeignAnswer = (error: unknown): boolean =>
  error instanceof ApiRequestError && typeof error.response?.data === 'string' && error.response.status !== TOO_LARGE;

/** The server itself has refused, with one of these statuses. */
export const isRefusedWith = (error: unknown, ...statuses: readonly number[]): boolean =>
  error instanceof ApiRequestError && !isForeignAnswer(error) && statuses.includes(error.response?.status ?? 0);

/** Nobody knows whether the server has done what was asked for. */
export const mayHaveArrived = (error: unknown): boolean =>
  error instanceof ApiRequestError && (error.response?.status ?? 500) >= 500;

/** A "." or ".." leads to another address than it seems, also when it is encoded: as somebody's id, for instance. */
const leadsElsewhere = (url: string): boolean => /\/(\.|%2e){1,2}(?=[/?#]|$)/i.test(url.replace(/[?#].*$/, ''));

const LATELY_MS = 60_000;
let answeredAt = -Infinity;

/** Whether the server can be reached at all: then a request without an answer has only had bad luck. */
export const hasLatelyAnswered = (): boolean => Math.abs(Date.now() - answeredAt) < LATELY_MS;
/** `time` in epoch milliseconds. */
export const hasAnsweredSince = (time: number): boolean => answeredAt >= time;

/** One request without the session's token. Rejects with an `ApiRequestError` for every answer outside 2xx. */
export async function sendApiRequest<Data>(request: ApiRequest): Promise<ApiAnswer<Data>> {
  const { method, timeout, onUploadProgress } = request;
  const url = addressOf(request);
  if (leadsElsewhere(url)) throw new ApiRequestError(`Nothing is at ${url}`, { status: 404, data: null });
  const askedAt = Date.now();
  let answer;
  try {
    const sent = { ...bodyOf(request), extraHeaders: extraHeaders(request) };
    const kind = method === 'GET' ? 'read' : typeof sent.body === 'object' ? 'upload' : 'write';
    const longestSilence = timeout ? undefined : LONGEST_SILENCE[kind];
    answer = await sendHttp({ method, url, ...sent, timeout, longestSilence, onUploadProgress });
  } catch (error) {
    if (!(error instanceof NoAnswerError)) throw error;
    throw new ApiRequestError(error.message, undefined, error.reason === 'timeout' ? 'ECONNABORTED' : undefined);
  }
  compareClocks(answer.date, askedAt, Date.now());
  const response = { status: answer.status, data: parse(answer.body) as Data };
  if (answer.status >= 200 && answer.status < 300) {
    // Whoever reads this is in a gym's or a hotel's network, as a rule.
    if (typeof response.data === 'string') {
      const message = 'Something else than the server answered. Does this network want you to sign in?';
      throw new ApiRequestError(message, undefined, 'FOREIGN');
    }
    answeredAt = Date.now();
    return response;
  }
  throw new ApiRequestError(`Request failed with status code ${answer.status}`, response);
}
