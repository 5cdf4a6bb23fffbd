import { getIsOnline } from '../connectivity';
import { rememberViewer } from '../session/viewer';
import { CACHE_TTL, isCacheEntryStale, type JsonCacheEntry, readJsonCache, writeJsonCache } from './jsonCache';

interface CachedRequest<Answer> {
  /** From `cacheKeyForRequest`. */
  key: string;
  fetcher(): Promise<Answer>;
  /** How long the answer counts as fresh: five minutes, unless told otherwise. */
  ttlMs?: number;
}

export interface ReadThroughRequest<Answer> extends CachedRequest<Answer> {
  /** The caller has something newer than what the device keeps, which isn't read then. */
  isKnown?: boolean;
  /** Asks the server even when the device counts as offline. */
  asksAnyway?: boolean;
  /** Called with the kept answer, then with the fresh one; never with a kept one after the fresh one. */
  onData(answer: Answer, about: { fromCache: boolean; stale: boolean }): void;
}

export interface ReadThroughResult {
  /** A kept answer was handed over, or the caller had a newer one. */
  servedCache: boolean;
  /** A fresh answer was handed over. */
  fetched: boolean;
  /** There is no fresh answer because the device is offline. */
  offline: boolean;
  /** Why there is no fresh answer, when a kept one was handed over. */
  error?: unknown;
}

export interface CachedFetchResult<Answer> {
  value: Answer;
  fromCache: boolean;
}

/** Nobody waits longer for the device's database. */
const CACHE_PATIENCE_MS = 5000;

let warned = false;

/** Without a working cache the app still works, so one warning is enough. */
function warnOnce(error: unknown): void {
  if (!warned) console.warn('[cache] answers are not kept', error);
  warned = true;
}

function withinPatience<Result>(work: Promise<Result>): Promise<Result | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), CACHE_PATIENCE_MS);
  });
  return Promise.race([work, tooLate]).finally(() => clearTimeout(timer));
}

const readOrNull = <Answer>(key: string): Promise<JsonCacheEntry<Answer> | null> =>
  readJsonCache<Answer>(key).catch((error: unknown) => {
    warnOnce(error);
    return null;
  });

/** Null without a kept answer, also where the database fails or is too slow. */
export const readKept = <Answer>(key: string): Promise<JsonCacheEntry<Answer> | null> =>
  withinPatience(readOrNull<Answer>(key));

export const keep = (key: string, answer: unknown, ttlMs: number) =>
  void writeJsonCache(key, answer, ttlMs).catch(warnOnce);

/** Resolves when the device has it, or is too slow: for what nobody else tells after a restart. */
export async function keepSurely(key: string, answer: unknown, ttlMs: number): Promise<void> {
  await withinPatience(writeJsonCache(key, answer, ttlMs).catch(warnOnce));
}

/** For a write that concerns a kept answer: the next start without reception shows what was written. */
export async function changeKept<Answer>(key: string, change: (answer: Answer) => unknown, ttlMs: number) {
  const kept = await readKept<Answer>(key);
  if (kept) keep(key, change(kept.value), ttlMs);
}

/** How many fresh answers each key has had since the app started. */
const freshAnswers = new Map<string, number>();
const countOf = (key: string) => freshAnswers.get(key) ?? 0;

/**
 * The kept answer first, then the fresh one when online. The request doesn't wait for the database. Rejects only when
 * the request fails and nothing was kept. What a busy phone's database gives after that is handed over all the same.
 */
export async function readThrough<Answer>(request: ReadThroughRequest<Answer>): Promise<ReadThroughResult> {
  const { key, fetcher, onData, isKnown = false, asksAnyway, ttlMs = CACHE_TTL.medium } = request;
  const isCurrent = rememberViewer();
  let servedCache = isKnown;
  const before = countOf(key);

  const handOverKept = async () => {
    const entry = await readOrNull<Answer>(key);
    if (!entry || countOf(key) !== before || !isCurrent()) return;
    try {
      onData(entry.value, { fromCache: true, stale: isCacheEntryStale(entry.expiresAt, Date.now()) });
      servedCache = true;
    } catch (error) {
      // Kept by an earlier version, perhaps. It must not stand in the way of the fresh answer.
      console.warn('[cache] a kept answer could not be used', error);
    }
  };
  const kept = isKnown ? undefined : withinPatience(handOverKept());

  if (!asksAnyway && !getIsOnline()) {
    await kept;
    return { servedCache, fetched: false, offline: true };
  }
  try {
    const answer = await fetcher();
    freshAnswers.set(key, countOf(key) + 1);
    if (!isCurrent()) return { servedCache, fetched: false, offline: false };
    keep(key, answer, ttlMs);
    onData(answer, { fromCache: false, stale: false });
    return { servedCache, fetched: true, offline: false };
  } catch (error) {
    await kept;
    if (!servedCache) throw error;
    return { servedCache, fetched: false, offline: !getIsOnline(), error };
  }
}

/** The fresh answer; the kept one where the device is offline or the request fails. */
export async function cachedFetch<Answer>(request: CachedRequest<Answer>): Promise<CachedFetchResult<Answer>> {
  const { key, fetcher, ttlMs = CACHE_TTL.medium } = request;
  const isCurrent = rememberViewer();
  const wasOnline = getIsOnline();
  if (!wasOnline) {
    const entry = await readKept<Answer>(key);
    if (entry) return { value: entry.value, fromCache: true };
  }
  try {
    const value = await fetcher();
    if (isCurrent()) keep(key, value, ttlMs);
    return { value, fromCache: false };
  } catch (error) {
    const entry = wasOnline ? await readKept<Answer>(key) : null;
    if (!entry) throw error;
    return { value: entry.value, fromCache: true };
  }
}
