import { ApiRequestError } from './apiRequest';

/** What a refusal says under `name`, as a text or as the first of a list; undefined when that is no text. */
export function refusalText(error: ApiRequestError, name: string): string | undefined {
  const body = error.response?.data;
  if (typeof body !== 'object' || body === null) return undefined;
  const text: unknown = [(body as Record<string, unknown>)[name]].flat()[0];
  return typeof text === 'string' && text !== '' ? text : undefined;
}

/** Why something failed, in words for the person: the server's or the device's where they have any. */
export function reasonOf(error: unknown, otherwise: string): string {
  if (!(error instanceof ApiRequestError)) return (error instanceof Error && error.message) || otherwise;
  if (error.unanswered) return 'Could not reach the server. Check your connection.';
  return refusalText(error, 'error') ?? refusalText(error, 'detail') ?? otherwise;
}

/** For failures that have no words of their own. */
const SENTENCES = {
  unknown: 'Something went wrong. Please try again.',
  errorPage: 'The server returned an HTML error page. Please try again in a moment.',
};

/** One line for a form that says why its request failed; never an empty one, which would show nothing. */
export function formatApiError(error: unknown, { unknown, errorPage } = SENTENCES): string {
  if (!(error instanceof ApiRequestError) || error.unanswered) return reasonOf(error, unknown);
  const body = error.response?.data;
  if (body === undefined || body === null || body === '') return error.message;
  if (typeof body === 'string') {
    return /^\s*<(!doctype|html)/i.test(body) ? errorPage : body;
  }
  return refusalText(error, 'detail') ?? refusalText(error, 'nonFieldErrors') ?? firstField(body);
}

function firstField(body: object): string {
  const [name, value] = (Object.entries(body) as [string, unknown][])[0] ?? [];
  if (Array.isArray(value)) return `${name}: ${value.join(' ')}`;
  if (typeof value === 'string') return `${name}: ${value}`;
  if (typeof value === 'object' && value !== null) return `${name}: ${JSON.stringify(value)}`;
  return JSON.stringify(body);
}
