import type { Database, SqlValue } from '@/native/sqlite/types';

import { hasLatelyAnswered } from '../api/apiRequest';
import { sharedDatabase } from '../sharedDatabase';
import { getActiveViewerScope } from '../session/viewer';

export interface JsonCacheEntry<Value = unknown> {
  value: Value;
  /** Epoch milliseconds. */
  updatedAt: number;
  /** Epoch milliseconds; null for an answer that never grows stale. */
  expiresAt: number | null;
}

export interface JsonCacheStats {
  itemCount: number;
  /** Characters of all keys and answers. */
  usedBytes: number;
}

/** How long an answer counts as fresh, in milliseconds. */
export const CACHE_TTL = { short: 30_000, medium: 300_000, long: 3_600_000, day: 86_400_000 } as const;

/** A stale answer is still worth showing without a connection: also to whoever trains in a cellar after a holiday. */
const KEEP_EXPIRED_MS = 30 * CACHE_TTL.day;

export const CACHE_FILE = 'trenix_cache.db';

const openCache = sharedDatabase(
  CACHE_FILE,
  `CREATE TABLE IF NOT EXISTS json_cache (
    key TEXT PRIMARY KEY NOT NULL,
    value TEXT NOT NULL,
    updated_at INTEGER NOT NULL,
    expires_at INTEGER
  );
  CREATE INDEX IF NOT EXISTS idx_json_cache_updated_at ON json_cache (updated_at);`,
);

/** Answers that wait for their turn, and are kept together: each commit costs the device more than what it writes. */
interface Batch {
  rows: Map<string, SqlValue[]>;
  isKept: Promise<void>;
}
let waiting: Batch | undefined;

/** In the order of the calls: an emptying that a change of viewer starts comes before what the next viewer writes. */
function withDatabase<Result>(work: (db: Database) => Promise<Result>): Promise<Result> {
  waiting = undefined;
  return openCache().then(work);
}

function keepRow(key: string, row: SqlValue[]): Promise<void> {
  if (!waiting) {
    const rows: Batch['rows'] = new Map();
    const begin = () => {
      if (waiting?.rows === rows) waiting = undefined;
    };
    const isKept = withDatabase((db) =>
      db.transaction(async (turn) => {
        begin();
        const places = Array.from(rows, () => '(?, ?, ?, ?)').join(', ');
        await turn.run(
          `INSERT OR REPLACE INTO json_cache (key, value, updated_at, expires_at) VALUES ${places}`,
          [...rows.values()].flat(),
        );
      }),
    );
    // One that never got its turn takes no more.
    isKept.catch(begin);
    waiting = { rows, isKept };
  }
  waiting.rows.set(key, row);
  return waiting.isKept;
}

/**
 * The key of a GET request's answer for the viewer of this moment: make it before the request leaves. The same
 * parameters give the same key in any order.
 */
export function cacheKeyForRequest(path: string | null | undefined, params?: unknown): string {
  const key = `${getActiveViewerScope()}::GET::${(path ?? '').trim()}`;
  return params === null || params === undefined ? key : `${key}::${stableStringify(params)}`;
}

function stableStringify(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (typeof value !== 'object') return String(value);
  if (Array.isArray(value)) return `[${value.map(stableStringify).join(',')}]`;
  const fields = Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1));
  return `{${fields.map(([name, field]) => `${encodeURIComponent(name)}:${stableStringify(field)}`).join(',')}}`;
}

/** Keeps an answer; without a lifetime it never grows stale. An answer for a viewer who has left is dropped. */
export async function writeJsonCache(key: string, value: unknown, ttlMs?: number): Promise<void> {
  if (!key.startsWith(`${getActiveViewerScope()}::`)) return;
  const updatedAt = Date.now();
  const expiresAt = ttlMs !== undefined && ttlMs > 0 ? updatedAt + ttlMs : null;
  const envelope = JSON.stringify({ value, updatedAt, expiresAt });
  await keepRow(key, [key, envelope, updatedAt, expiresAt]);
}

/** The kept answer, whatever its age. */
export async function readJsonCache<Value = unknown>(key: string): Promise<JsonCacheEntry<Value> | null> {
  const [row] = await withDatabase((db) =>
    db.all<{ value: string }>('SELECT value FROM json_cache WHERE key = ?', [key]),
  );
  return parseCachedJson<Value>(row?.value);
}

/** The kept answer's value while it is fresh. */
export async function readFreshJsonCache<Value = unknown>(key: string): Promise<Value | null> {
  const entry = await readJsonCache<Value>(key);
  return entry && !isCacheEntryStale(entry.expiresAt, Date.now()) ? entry.value : null;
}

export const isCacheEntryStale = (expiresAt: number | null, now: number): boolean =>
  expiresAt !== null && expiresAt <= now;

function parseCachedJson<Value>(text: string | undefined): JsonCacheEntry<Value> | null {
  if (!text) return null;
  try {
    const envelope: unknown = JSON.parse(text);
    if (typeof envelope !== 'object' || envelope === null || !('value' in envelope)) return null;
    const { value, updatedAt, updated_at, expiresAt } = envelope as Record<string, unknown>;
    return {
      value: value as Value,
      updatedAt: Number(updatedAt ?? updated_at ?? 0),
      expiresAt: expiresAt === null || expiresAt === undefined ? null : Number(expiresAt),
    };
  } catch {
    return null;
  }
}

/** For an answer that an edit made wrong. */
export async function deleteJsonCache(key: string): Promise<void> {
  await withDatabase((db) => db.run('DELETE FROM json_cache WHERE key = ?', [key]));
}

/** Removes the answers of every viewer. */
export async function clearJsonCache(): Promise<void> {
  await withDatabase((db) => db.run('DELETE FROM json_cache'));
}

/** Removes what has been stale for thirty days; not while nobody answers, when it is all that there is to show. */
export async function pruneExpiredJsonCache(): Promise<void> {
  if (!hasLatelyAnswered()) return;
  const cutoff = Date.now() - KEEP_EXPIRED_MS;
  await withDatabase((db) => db.run('DELETE FROM json_cache WHERE expires_at <= ?', [cutoff]));
}

export async function getJsonCacheStats(): Promise<JsonCacheStats> {
  const [row] = await withDatabase((db) =>
    db.all<{ items: number; used: number | null }>(
      'SELECT COUNT(*) AS items, SUM(LENGTH(key) + LENGTH(value)) AS used FROM json_cache',
    ),
  );
  return { itemCount: row?.items ?? 0, usedBytes: row?.used ?? 0 };
}
