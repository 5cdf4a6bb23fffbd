/*
 * Runs friendlyLoginError over a table of errors and checks the one line that comes out. The rows
 * go from errors that aren't an ApiRequestError, through answers with a status, to requests that
 * never got one.
 */
import { ApiRequestError } from '@/core/api/client';

import { friendlyLoginError } from './loginError';

const answered = (status: number, data?: unknown) => new ApiRequestError('failed', { status, data });
const wrong = 'Incorrect email or password. Please try again.';

// The 429 row has both fields and must show the detail. In the 403 row the detail is '', which ??
// would keep, so refusalText has to give null or undefined for it.
it.each([
  ['an error of the app', new Error('The key store failed'), 'The key store failed'],
  ['an error without words', new Error(), 'Something went wrong. Please try again.'],
  ['no error object', undefined, 'Something went wrong. Please try again.'],
  ['400 with a detail', answered(400, { detail: 'No such user' }), wrong],
  ['401 with a detail', answered(401, { detail: 'Wrong password' }), wrong],
  ['429 with a detail', answered(429, { detail: 'Wait a minute.', non_field_errors: ['x'] }), 'Wait a minute.'],
  ['an empty detail', answered(403, { detail: '', non_field_errors: ['Locked.'] }), 'Locked.'],
  ['an error page', answered(502, '<html>'), 'Server error (502). Please try again.'],
  ['empty errors', answered(503, { non_field_errors: [] }), 'Server error (503). Please try again.'],
  ['no answer', new ApiRequestError('Network Error'), 'Could not reach the server. Check your connection.'],
  ['status 0', answered(0), 'Could not reach the server. Check your connection.'],
])('words %s', (_, error, line) => expect(friendlyLoginError(error)).toBe(line));
