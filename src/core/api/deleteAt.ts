import { isRefusedWith, type RequestOptions } from './apiRequest';
import { client } from './client';
import { persist } from './persist';

/** The server has it no longer. */
export const isGone = (error: unknown): boolean => isRefusedWith(error, 404, 410);

/** Deletes what may be gone already: another device was first, or an earlier try whose answer was lost. */
export async function deleteAt(path: string, options?: RequestOptions): Promise<void> {
  try {
    await persist(() => client.delete(path, options));
  } catch (error) {
    if (!isGone(error)) throw error;
  }
}
