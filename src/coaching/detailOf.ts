import { refusalText } from '@/core/apiError';
import { ApiRequestError } from '@/core/client';

/** What the server says to a refusal, or `otherwise`. */
export const detailOf = (error: unknown, otherwise: string): string =>
  (error instanceof ApiRequestError && refusalText(error, 'detail')) || otherwise;
