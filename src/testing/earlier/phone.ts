// What an earlier version of the app has left on the phone of user 1: each stored thing in its old form. Add to it whenever
// a form changes.
import { storedItems } from '@/native/keyValue/fake';
import { sqlite } from '@/native/sqlite';

/** It was being sent when the app closed. Nothing sealed the queue then. */
const message = {
  ...{ clientMessageId: 'a', conversationId: 'c', sender: { id: 1, username: 'ana' }, body: 'From the cellar' },
  ...{ attachment: null, createdAt: '2026-12-30T07:00:00Z', status: 'sending', attempts: 2, lastError: '' },
};

/** Small texts, most of which didn't say whose they were. */
const items = {
  '@kavel-message-outbox-v2:1': JSON.stringify([message]),
  '@kavel-message-outbox-pending-v1:1': '1',
  '@trenix:cache-viewer:v1': 'user:1',
  'healthSync.v1': JSON.stringify({ enabled: true, lastSyncAt: '2026-12-30T07:00:00Z', historyImportedV2: true }),
  'weeklyReview.dismissed': '2026-12-28',
};

/** A comment that was written without reception, before there were replies. */
const comment = { clientId: 'local:1', targetType: 'run_post', targetId: '5', body: 'See you there' };

export async function leaveEarlierPhone(): Promise<void> {
  for (const [name, text] of Object.entries(items)) storedItems.set(name, text);

  const outbox = await sqlite.open('trenix_outbox.db');
  await outbox.exec(`CREATE TABLE social_outbox (
    id TEXT PRIMARY KEY NOT NULL, viewer TEXT NOT NULL, kind TEXT NOT NULL, payload TEXT NOT NULL, dedupe_key TEXT,
    status TEXT NOT NULL, attempts INTEGER NOT NULL, created_at INTEGER NOT NULL, updated_at INTEGER NOT NULL,
    last_error TEXT
  )`);
  await outbox.run(
    "INSERT INTO social_outbox VALUES ('1', 'user:1', 'comment.create', ?, NULL, 'queued', 0, 1, 1, NULL)",
    [JSON.stringify(comment)],
  );

  const workouts = await sqlite.open('trenix.db');
  await workouts.exec(
    'CREATE TABLE workouts (id TEXT PRIMARY KEY NOT NULL, title TEXT NOT NULL, exercises TEXT NOT NULL)',
  );
  await workouts.run("INSERT INTO workouts VALUES ('3', 'Old', '[]')");
}
