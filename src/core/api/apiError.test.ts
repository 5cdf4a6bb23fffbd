/*
 * Pins down how failures turn into words. formatApiError finds a line for whatever it is given,
 * even if that is only the body as JSON. reasonOf is stricter: it gives a sentence that a person
 * can use, or else the caller's fallback. refusalOr takes the fallback first and returns a
 * function to put errors through.
 */
import { formatApiError, reasonOf, refusalOr } from './apiError';
import { ApiRequestError } from './client';

/**
 * A refusal whose body varies while the status stays 400. Its message is what formatApiError falls
 * back on when the body is null.
 */
const refused = (data: unknown) => new ApiRequestError('Request failed with status code 400', { status: 400, data });

// The rows also fix which part of a body wins. A detail or an error of no field goes before the
// errors of fields, and an empty detail counts as none: { email: 'x', detail: '' } gives "email:
// x". Of several fields only the first is worded, with its list joined by spaces.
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
  [
    "a gateway's text",
    new ApiRequestError('No', { status: 503, data: 'upstream connect error or disconnect/reset before headers' }),
    'Something went wrong. Please try again.',
  ],
  ['a detail', refused({ email: ['taken'], detail: 'Expired' }), 'Expired'],
  ['an error of no field', refused({ email: ['taken'], nonFieldErrors: ['Expired'] }), 'Expired'],
  ['errors of a field', refused({ username: ['is taken.', 'is short.'], email: 'x' }), 'username: is taken. is short.'],
  ['one error of a field', refused({ email: 'x', detail: '' }), 'email: x'],
  ['an error within a field', refused({ profile: { age: ['x'] } }), 'profile: {"age":["x"]}'],
  ['a body that says nothing', refused({}), '{}'],
  ['a body of figures', refused({ limit: 5, detail: null }), '{"limit":5,"detail":null}'],
])('words %s', (_, error, line) => expect(formatApiError(error)).toBe(line));

// Some of the same errors end differently here: { limit: 5 } gives the fallback instead of JSON. A
// field's sentence that stands by itself comes without the field, as "Too many today." does, while
// "This field is required." needs it, and startTime becomes "Start time".
it.each([
  ['no answer', new ApiRequestError('Network Error'), 'Could not reach the server. Check your connection.'],
  ['a sentence of the app', new Error('Choose a day first.'), 'Choose a day first.'],
  ['a fault of the app', new TypeError("Cannot read properties of undefined (reading 'id')"), 'It failed.'],
  [
    'what a phone refuses',
    new Error(
      "Call to function 'AudioRecorder.prepareToRecordAsync' has been rejected.\n→ Caused by: java.io.IOException",
    ),
    'It failed.',
  ],
  ['a reason for all of it', refused({ name: ['taken'], detail: 'The week is full.' }), 'The week is full.'],
  ['a reason of no field', refused({ name: ['taken'], non_field_errors: ['It overlaps.'] }), 'It overlaps.'],
  ['a refused field', refused({ body: ['Too many today.'] }), 'Too many today.'],
  [
    'a sentence that needs its field',
    refused({ startTime: ['This field is required.'] }),
    'Start time: This field is required.',
  ],
  ['words for programs', refused({ detail: '"distanceM" must be a number from 0 to 400000.' }), 'It failed.'],
  ['an error page', refused('<html><body>502'), 'It failed.'],
  ["a gateway's text", refused('upstream connect error or disconnect/reset before headers'), 'It failed.'],
  ['figures', refused({ limit: 5 }), 'It failed.'],
  [
    'what is too large for a gateway',
    new ApiRequestError('Too large', { status: 413, data: '<html>' }),
    'This is too large for the server.',
  ],
])('finds the reason in %s', (_, error, reason) => expect(reasonOf(error, 'It failed.')).toBe(reason));

// Unlike reasonOf, which has its own sentence for a server out of reach, this gives the screen's
// words for that as well. Only the detail "Too fast." gets through.
it('leaves to a screen what the server does not explain', () => {
  const words = refusalOr('Could not save the run.');
  expect([new ApiRequestError('Network Error'), refused({}), refused({ detail: 'Too fast.' })].map(words)).toEqual([
    'Could not save the run.',
    'Could not save the run.',
    'Too fast.',
  ]);
});
