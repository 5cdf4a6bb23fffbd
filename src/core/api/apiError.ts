import { ApiRequestError, isForeignAnswer, TOO_LARGE } from './apiRequest';

const textOf = (value: unknown): string | undefined => {
  const [first]: unknown[] = [value].flat();
  return typeof first === 'string' && first.trim() !== '' ? first : undefined;
};

/** What a refusal says under `name`, as a text or as the first of a list; undefined when that is no text. */
export function refusalText(error: ApiRequestError, name: string): string | undefined {
  const body = error.response?.data;
  return typeof body === 'object' && body !== null ? textOf((body as Record<string, unknown>)[name]) : undefined;
}

/** What a refusal says of the whole request, not of one field. */
const textAboutAll = (error: ApiRequestError): string | undefined =>
  refusalText(error, 'detail') ?? refusalText(error, 'nonFieldErrors') ?? refusalText(error, 'non_field_errors');

/** For programs, such as `"distanceM" must be a number`. */
const isTechnical = (text: string) => /^["'`]\w+["'`] /.test(text);

const inWords = (field: string) => {
  const words = field
    .replace(/_/g, ' ')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .toLowerCase();
  return words.charAt(0).toUpperCase() + words.slice(1);
};

/** What a refusal says of one field; it names the field where the sentence alone would leave that open. */
function fieldText(body: object): string | undefined {
  for (const [field, value] of Object.entries(body)) {
    const text = field === 'code' ? undefined : textOf(value);
    if (text) return /^this /i.test(text) ? `${inWords(field)}: ${text}` : text;
  }
  return undefined;
}

function refusalReason(error: ApiRequestError): string | undefined {
  const body = error.response?.data;
  if (typeof body !== 'object' || body === null) return undefined;
  return refusalText(error, 'error') ?? textAboutAll(error) ?? fieldText(body);
}

/** These come from a fault in the app, or from inside the phone, and say nothing to a person. */
const isFault = (error: Error): boolean =>
  error instanceof TypeError || error instanceof RangeError || error.message.startsWith('Call to function ');

/** Why something failed, in words for the person: the server's or the device's where they have any. */
export function reasonOf(error: unknown, otherwise = 'Something went wrong. Please try again.'): string {
  if (!(error instanceof ApiRequestError)) {
    return error instanceof Error && error.message && !isFault(error) ? error.message : otherwise;
  }
  if (error.unanswered) return 'Could not reach the server. Check your connection.';
  const reason = refusalReason(error);
  if (reason && !isTechnical(reason)) return reason;
  return error.response?.status === TOO_LARGE ? 'This is too large for the server.' : otherwise;
}

/** For `useWork`, where a screen has a sentence of its own for everything that the server doesn't explain. */
export const refusalOr =
  (otherwise: string) =>
  (error: unknown): string =>
    error instanceof ApiRequestError && error.unanswered ? otherwise : reasonOf(error, otherwise);

/** For failures that have no words of their own. */
const SENTENCES = {
  unknown: 'Something went wrong. Please try again.',
  errorPage: 'The server returned an HTML error page. Please try again in a moment.',
};

/** The line of the forms for one's account and profile, which name the field; never empty, which would show nothing. */
export function formatApiError(error: unknown, { unknown, errorPage } = SENTENCES): string {
  if (!(error instanceof ApiRequestError) || error.unanswered) return reasonOf(error, unknown);
  const body = error.response?.data;
  if (body === undefined || body === null || body === '') return error.message;
  if (typeof body === 'string') {
    const isPage = /^\s*<(!doctype|html)/i.test(body);
    return isForeignAnswer(error) && isPage ? errorPage : reasonOf(error, unknown);
  }
  return textAboutAll(error) ?? firstField(body);
}

function firstField(body: object): string {
  const [name, value] = (Object.entries(body) as [string, unknown][])[0] ?? [];
  if (Array.isArray(value)) return `${name}: ${value.join(' ')}`;
  if (typeof value === 'string') return `${name}: ${value}`;
  if (typeof value === 'object' && value !== null) return `${name}: ${JSON.stringify(value)}`;
  return JSON.stringify(body);
}
