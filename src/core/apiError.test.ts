/*
 * Checks the one line a form shows for a failed request, with rows for failures that are no
 * refusal, for no answer, and for bodies that are empty, text, HTML or an object. The rows with
 * several fields fix the precedence: `detail`, then `nonFieldErrors`, then the first field of the
 * body.
 */
import { formatApiError } from './apiError';
import { ApiRequestError } from './client';

const refused = (data: unknown) => new ApiRequestError('Request failed with status code 400', { status: 400, data });

// An empty `detail` counts as absent, so `{ email: 'x', detail: '' }` falls through to `email: x`.
// Where the first field is a number, or there is none, the whole body comes out as JSON.
it.each([
  ['no error object', 'oops', 'Something went wrong. Please try again.'],
  ['an error without words', new Error(), 'Something went wrong. Please try again.'],
  ['an error of the app', new Error('The key store failed'), 'The key store failed'],
  ['no answer', new ApiRequestError('Network Error'), 'Could not reach the server. Check your connection.'],
  ['an answer without a body', refused(null), 'Request failed with status code 400'],
  [
    'an error page',
    refused('\n<!DOCTYPE html><p>'),
    'The server returned an HTML error page. Please try again in a moment.',
  ],
  ['a text', refused('Too many sign-ups'), 'Too many sign-ups'],
  ['a detail', refused({ email: ['taken'], detail: 'Expired' }), 'Expired'],
  ['an error of no field', refused({ email: ['taken'], nonFieldErrors: ['Expired'] }), 'Expired'],
  ['errors of a field', refused({ username: ['is taken.', 'is short.'], email: 'x' }), 'username: is taken. is short.'],
  ['one error of a field', refused({ email: 'x', detail: '' }), 'email: x'],
  ['an error within a field', refused({ profile: { age: ['x'] } }), 'profile: {"age":["x"]}'],
  ['a body that says nothing', refused({}), '{}'],
  ['a body of figures', refused({ limit: 5, detail: null }), '{"limit":5,"detail":null}'],
])('words %s', (_, error, line) => expect(formatApiError(error)).toBe(line));
