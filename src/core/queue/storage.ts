/*
 * Keeps queued actions as rows of one SQLite table that all viewers share. Loading turns rows into
 * entries, and saving applies removals and puts in one transaction. Payloads are stored as JSON
 * text, so the client ids are found by parsing them again.
 */
import type { SqlValue } from '@/native/sqlite/types';

import { sharedDatabase } from '../sharedDatabase';
import type { ViewerScope } from '../session/viewer';
import type { OutboxEntry, OutboxEntryStatus } from './records';
import type { OutboxChange } from './viewerList';

interface Row extends Record<string, SqlValue> {
  id: string;
  kind: string;
  payload: string;
  dedupe_key: string | null;
  status: string;
  attempts: number | null;
  created_at: number | null;
  updated_at: number | null;
  last_error: string | null;
}

export const OUTBOX_FILE = 'trenix_outbox.db';

/**
 * `IF NOT EXISTS` leaves an existing table as it is, so a column added here would not appear on
 * devices that already have one. The index serves the viewer filter and the sort by `created_at`
 * when entries are loaded.
 */
const openOutbox = sharedDatabase(
  OUTBOX_FILE,
  `CREATE TABLE IF NOT EXISTS social_outbox (
    id TEXT PRIMARY KEY NOT NULL,
    viewer TEXT NOT NULL,
    kind TEXT NOT NULL,
    payload TEXT NOT NULL,
    dedupe_key TEXT,
    status TEXT NOT NULL,
    attempts INTEGER NOT NULL,
    created_at INTEGER NOT NULL,
    updated_at INTEGER NOT NULL,
    last_error TEXT
  );
  CREATE INDEX IF NOT EXISTS idx_social_outbox_viewer ON social_outbox (viewer, created_at);`,
);

function parsePayload(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // One damaged payload must not keep the viewer's other entries from loading.
    return null;
  }
}

const toEntry = (row: Row): OutboxEntry => ({
  id: row.id,
  kind: row.kind,
  payload: parsePayload(row.payload),
  dedupeKey: row.dedupe_key,
  status: row.status as OutboxEntryStatus,
  attempts: row.attempts ?? 0,
  createdAt: row.created_at ?? 0,
  updatedAt: row.updated_at ?? 0,
  lastError: row.last_error,
});

/** What waits for a viewer, oldest first. Rejects when the device can't tell. */
export async function loadOutboxEntries(viewer: ViewerScope): Promise<OutboxEntry[]> {
  const db = await openOutbox();
  const rows = await db.all<Row>('SELECT * FROM social_outbox WHERE viewer = ? ORDER BY created_at, rowid', [viewer]);
  return rows.map(toEntry);
}

/** Applies the whole change or rejects. Whatever it doesn't name stays as it is. */
export async function saveOutboxEntries(viewer: ViewerScope, { put, remove }: OutboxChange): Promise<void> {
  const db = await openOutbox();
  await db.transaction(async ({ run }) => {
    // Removals come first, so an id named in both lists ends up stored. Neither statement checks
    // whose row it touches: ids must be unique across viewers.
    for (const id of remove) await run('DELETE FROM social_outbox WHERE id = ?', [id]);
    for (const entry of put) {
      // Replaces the whole row, so `entry` has to carry every field and not just the changed ones.
      // An undefined payload becomes the text `null`, because the column takes no NULL.
      await run(
        `INSERT OR REPLACE INTO social_outbox
          (id, viewer, kind, payload, dedupe_key, status, attempts, created_at, updated_at, last_error)
          VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
        [
          entry.id,
          viewer,
          entry.kind,
          JSON.stringify(entry.payload ?? null),
          entry.dedupeKey,
          entry.status,
          entry.attempts,
          entry.createdAt,
          entry.updatedAt,
          entry.lastError,
        ],
      );
    }
  });
}

/** The `clientId`s that waiting actions of all viewers name. Rejects when the device can't tell. */
export async function loadQueuedClientIds(): Promise<string[]> {
  const db = await openOutbox();
  const rows = await db.all<{ payload: string }>('SELECT payload FROM social_outbox');
  return rows.flatMap(({ payload }) => clientIdOf(parsePayload(payload)) ?? []);
}

/**
 * `Object(null)` is an empty object, so a null payload gives undefined instead of throwing; a
 * `clientId` of 5 gives undefined too.
 */
export function clientIdOf(payload: unknown): string | undefined {
  const { clientId } = Object(payload) as { clientId?: unknown };
  return typeof clientId === 'string' ? clientId : undefined;
}
