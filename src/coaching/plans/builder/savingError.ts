import { formatApiError } from '@/core/apiError';
import { ApiRequestError } from '@/core/client';

/** What a form says when the server refused it, or `otherwise` where nobody answered. */
export const savingError = (error: unknown, otherwise: string): string =>
  error instanceof ApiRequestError && error.response?.data ? formatApiError(error) : otherwise;
