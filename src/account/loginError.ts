import { refusalText } from '@/core/api/apiError';
import { ApiRequestError } from '@/core/api/client';

/** One line that says why nobody was signed in. */
export function friendlyLoginError(error: unknown): string {
  if (!(error instanceof ApiRequestError)) {
    return (error instanceof Error && error.message) || 'Something went wrong. Please try again.';
  }
  const status = error.response?.status;
  // Never the server's own words: they could tell which of the two was wrong.
  if (status === 400 || status === 401) return 'Incorrect email or password. Please try again.';
  return (
    refusalText(error, 'detail') ??
    refusalText(error, 'non_field_errors') ??
    (status ? `Server error (${status}). Please try again.` : 'Could not reach the server. Check your connection.')
  );
}
