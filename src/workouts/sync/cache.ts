import { cacheKeyForRequest, deleteJsonCache, isCacheEntryStale, readJsonCache } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';

// The list and each workout as the server sent them last. An edit is never kept before the server has saved it: after a
// restart it would look as if it had been, and what it added would have ids that the server doesn't know.

interface KeptAnswer<Answer> {
  answer: Answer;
  /** Young enough that the server needn't be asked. */
  isFresh: boolean;
}

export async function readAnswer<Answer>(path: string, maxAgeMs = -1): Promise<KeptAnswer<Answer> | null> {
  const entry = await readKept<Answer>(cacheKeyForRequest(path));
  if (!entry?.value) return null;
  const now = Date.now();
  const isFresh = now - entry.updatedAt <= maxAgeMs && !isCacheEntryStale(entry.expiresAt, now);
  return { answer: entry.value, isFresh };
}

/** The kept answer, however long a slow phone takes to read it: for when there is nobody else to ask. */
export async function waitForAnswer<Answer>(path: string): Promise<Answer | null> {
  const entry = await readJsonCache<Answer>(cacheKeyForRequest(path)).catch(() => null);
  return entry?.value ?? null;
}

export const keepAnswer = (path: string, answer: unknown, ttlMs: number): void =>
  keep(cacheKeyForRequest(path), answer, ttlMs);

/** Before an edit. Should the app be closed in the middle of it, the answer still shows, but the server is asked too. */
export async function expireAnswer(path: string): Promise<void> {
  const kept = await readAnswer(path);
  if (kept) keepAnswer(path, kept.answer, 1);
}

export const forgetAnswer = (path: string): void =>
  void deleteJsonCache(cacheKeyForRequest(path)).catch((error: unknown) => console.warn('An answer stays kept', error));
