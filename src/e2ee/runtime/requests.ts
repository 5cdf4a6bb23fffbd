/*
 * Sends GET, POST and PUT requests through the API client under one fixed timeout and turns every
 * rejection into a MessageE2eeError. The exported helpers hand their pending promise to one
 * wrapper, which passes an answer through untouched and sorts a failure into timeout, unanswered
 * or other. Callers can thus branch on a stable code and, for the third sort, on the response.
 */
import { ApiRequestError, isForeignAnswer, type ApiAnswer, type RequestOptions } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';

import { e2eeApiErrorCode, e2eeApiErrorDetail, MessageE2eeError } from './errors';

const TIMEOUT_MS = 30_000;

function recoveryRequestError(error: unknown): MessageE2eeError {
  const code = e2eeApiErrorCode(error);
  // Checked before the unanswered case, so that a timeout which is also unanswered keeps its own
  // message. `Object(error)` lets even a thrown null be examined without a TypeError.
  if (code === 'ECONNABORTED' || code === 'ETIMEDOUT' || /timeout/i.test(String(Object(error).message))) {
    return new MessageE2eeError(
      'Encrypted message recovery did not respond within 30 seconds. Check your connection and try again; safe retries continue where they stopped.',
      'message_recovery_request_timeout',
      undefined,
      error,
    );
  }
  if (error instanceof ApiRequestError && error.unanswered) {
    return new MessageE2eeError(
      'Could not reach encrypted message recovery. Check your connection and try again; safe retries continue where they stopped.',
      'message_recovery_network_error',
      undefined,
      error,
    );
  }
  // The server's own code wins over the general one, and callers such as the backfill compare it.
  return new MessageE2eeError(
    e2eeApiErrorDetail(error, 'Encrypted message recovery could not finish. Try again.'),
    code || 'message_recovery_request_failed',
    error instanceof ApiRequestError && !isForeignAnswer(error) ? error.response : undefined,
    error,
  );
}

async function recoveryRequest<Data>(request: Promise<ApiAnswer<Data>>): Promise<ApiAnswer<Data>> {
  try {
    return await request;
  } catch (error) {
    throw recoveryRequestError(error);
  }
}

// For everything about recovery vaults, and for the activation of a device.

export const recoveryGet = <Data = unknown>(path: string, options?: RequestOptions) =>
  recoveryRequest(client.get<Data>(path, { ...options, timeout: TIMEOUT_MS }));
/**
 * The timeout follows the spread, so one given in `options` has no effect.
 */
export const recoveryPost = <Data = unknown>(path: string, body: unknown, options?: RequestOptions) =>
  recoveryRequest(client.post<Data>(path, body, { ...options, timeout: TIMEOUT_MS }));
export const recoveryPut = <Data = unknown>(path: string, body: unknown, options?: RequestOptions) =>
  recoveryRequest(client.put<Data>(path, body, { ...options, timeout: TIMEOUT_MS }));
