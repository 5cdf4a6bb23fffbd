import type { RequestOptions } from './apiRequest';
import { ApiRequestError, client } from './client';
import { persist } from './persist';

/** The server has it no longer. */
export const isGone = (error: unknown): boolean =>
  error instanceof ApiRequestError && [404, 410].includes(error.response?.status ?? 0);

/** Deletes what may be gone already: another device was first, or an earlier try whose answer was lost. */
export async function deleteAt(path: string, options?: RequestOptions): Promise<void> {
  try {
    await persist(() => client.delete(path, options));
  } catch (error) {
    if (!isGone(error)) throw error;
  }
}
