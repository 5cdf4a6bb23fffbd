import { reasonOf, refusalText } from '@/core/api/apiError';
import { ApiRequestError, isEndedBySession, isForeignAnswer, type ApiAnswer } from '@/core/api/apiRequest';
import { isRetryableSendFailure, isServerAway } from '@/core/queue/rules';

/** What goes wrong in message encryption: a sentence for the person, and a code for those who act on it. */
export class MessageE2eeError extends Error {
  constructor(
    message: string,
    readonly code: string,
    /** What the server answered, where somebody needs more of it. */
    readonly response?: ApiAnswer<unknown>,
    /** The failure that it puts into words. */
    cause?: unknown,
  ) {
    super(message, { cause });
    this.name = 'MessageE2eeError';
  }
}

/** The server's code for a refusal, else the failure's own, else "". */
export function e2eeApiErrorCode(error: unknown): string {
  const code = error instanceof ApiRequestError ? refusalText(error, 'code') : undefined;
  return code ?? String((Object(error) as { code?: unknown }).code ?? '');
}

/** The server takes this device back only as a new one: somebody has removed it, for example. */
export const isDeviceRefused = (error: unknown): boolean =>
  ['message_device_new_identity_required', 'message_device_permanently_retired'].includes(e2eeApiErrorCode(error));

/** The server couldn't be reached or had no time. Encrypting and opening a message takes its help as well. */
export const isPassingFailure = (error: unknown): boolean => {
  if (isEndedBySession(error)) return true;
  if (error instanceof ApiRequestError) return isForeignAnswer(error) || isRetryableSendFailure(error.response?.status);
  return error instanceof MessageE2eeError && isPassingFailure(error.cause);
};

/** The messaging device was prepared anew while something was going on, or somebody signed out. */
export const STATE_INACTIVE = 'message_e2ee_state_inactive';

/** Nobody has answered, for want of reception or because the server is away: whatever was asked is still open. */
export const isSilence = (error: unknown): boolean => {
  if (isEndedBySession(error)) return true;
  if (error instanceof ApiRequestError) return error.unanswered || isServerAway(error.response?.status);
  return error instanceof MessageE2eeError && (error.code === STATE_INACTIVE || isSilence(error.cause));
};

/** Why something failed, in words for the person: the server's, else the failure's own. */
export function e2eeApiErrorDetail(error: unknown, fallback: string): string {
  const detail = error instanceof ApiRequestError ? refusalText(error, 'detail') : undefined;
  return detail ?? reasonOf(error, fallback);
}

export const passOn = (error: unknown, code: string, fallback: string): MessageE2eeError =>
  new MessageE2eeError(e2eeApiErrorDetail(error, fallback), e2eeApiErrorCode(error) || code, undefined, error);
