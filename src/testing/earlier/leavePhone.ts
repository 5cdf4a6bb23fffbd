/*
 * Fills the fake phone with kept data: items, secrets, files and the tables of three SQLite
 * databases. It has to run before the app opens those databases, since it creates the tables
 * itself and CREATE TABLE fails where one exists. The clock functions then set the time to shortly
 * after the data was left.
 */
import { storedFiles, storedFolders } from '@/native/files/fake';
import { storedItems } from '@/native/keyValue/fake';
import { storedSecrets } from '@/native/secureStore/fake';
import { sqlite } from '@/native/sqlite';

interface Kept {
  items: Record<string, string>;
  secrets?: Record<string, string>;
  /** By address, in Base64. */
  files?: Record<string, string>;
  /**
   * Each text is JSON that holds `updatedAt` and `expiresAt`. Both are copied into columns, and
   * the text is stored whole.
   */
  cache?: Record<string, string>;
  queue: { id: string; kind: string; payload: string; dedupe_key: string | null; created_at: number }[];
  workouts?: { viewer: string; id: string; title: string; exercises: string }[];
}

/** All that a version of January 2027 had kept for its user 1, who was without reception at last. Its lists are cut. */
export async function leavePhone({ items, secrets = {}, files = {}, cache = {}, queue, workouts = [] }: Kept) {
  for (const [name, text] of Object.entries(items)) storedItems.set(name, text);
  for (const [name, text] of Object.entries(secrets)) storedSecrets.set(name, text);
  for (const [uri, content] of Object.entries(files)) {
    storedFiles.set(uri, Uint8Array.from(Buffer.from(content, 'base64')));
    for (let end = uri.lastIndexOf('/'); end > 'file:///'.length; end = uri.lastIndexOf('/', end - 1)) {
      storedFolders.add(uri.slice(0, end + 1));
    }
  }
  const answers = await sqlite.open('trenix_cache.db');
  await answers.exec(`CREATE TABLE json_cache (
    key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL, updated_at INTEGER NOT NULL, expires_at INTEGER
  )`);
  for (const [key, text] of Object.entries(cache)) {
    const { updatedAt, expiresAt } = JSON.parse(text);
    await answers.run('INSERT INTO json_cache VALUES (?, ?, ?, ?)', [key, text, updatedAt, expiresAt]);
  }
  const outbox = await sqlite.open('trenix_outbox.db');
  await outbox.exec(`CREATE TABLE social_outbox (
    id TEXT PRIMARY KEY NOT NULL, viewer TEXT NOT NULL, kind TEXT NOT NULL, payload TEXT NOT NULL, dedupe_key TEXT,
    status TEXT NOT NULL, attempts INTEGER NOT NULL, created_at INTEGER NOT NULL, updated_at INTEGER NOT NULL,
    last_error TEXT
  )`);
  for (const { id, kind, payload, dedupe_key: key, created_at: at } of queue) {
    // Each action starts as queued and without attempts, and its time of creation also counts as
    // its last change.
    const insert = "INSERT INTO social_outbox VALUES (?, 'user:1', ?, ?, ?, 'queued', 0, ?, ?, NULL)";
    await outbox.run(insert, [id, kind, payload, key, at, at]);
  }
  const own = await sqlite.open('trenix.db');
  await own.exec(`CREATE TABLE viewer_workouts (
    viewer TEXT NOT NULL, id TEXT NOT NULL, title TEXT NOT NULL, exercises TEXT NOT NULL, PRIMARY KEY (viewer, id)
  )`);
  for (const { viewer, id, title, exercises } of workouts) {
    await own.run('INSERT INTO viewer_workouts VALUES (?, ?, ?, ?)', [viewer, id, title, exercises]);
  }
}

/** Goes on as usual: only the day is another one. */
const RUNNING = [
  ...(['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'setImmediate', 'clearImmediate'] as const),
  ...(['nextTick', 'queueMicrotask', 'performance'] as const),
];

/**
 * Only the date is faked, a minute after `at`, and it stands still. The timers stay real, or
 * `settle` would wait forever. openOnThatDay shifts `at` first, so that the local clock shows its
 * UTC hours: with an offset of 300 minutes, 08:00 UTC becomes 13:00 UTC, which is 08:00 there.
 */
export const openMinutesLater = ({ at }: { at: number }) =>
  jest.useFakeTimers({ now: at + 60_000, doNotFake: RUNNING });

/** Where that phone's clock stands minutes later, wherever this runs: what is kept of a day belongs to that day. */
export const openOnThatDay = ({ at }: { at: number }) =>
  openMinutesLater({ at: at + new Date(at).getTimezoneOffset() * 60_000 });
