import { registerViewerCache, viewerAtStart } from '@/core/session/viewerCaches';
import { sharedDatabase } from '@/core/sharedDatabase';
import { noteKept } from '@/core/unkept';
import { getActiveViewerScope, type ViewerScope } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';
import type { Database } from '@/native/sqlite/types';

/** A workout as the player last edited it. */
export interface LocalWorkoutRecord<Entry = unknown> {
  id: string;
  title: string;
  exercises: Entry[];
}

type StoredRow = Record<'viewer' | 'id' | 'title' | 'exercises', string>;

interface Row extends StoredRow {
  /** The server doesn't have all of it. */
  isOnlyCopy?: boolean;
}

// The rows of the first version didn't say whose they were. They belong to whoever was signed in when the app started.
const UNCLAIMED = '';

const openTable = sharedDatabase(
  'trenix.db',
  `CREATE TABLE IF NOT EXISTS workouts (
    id TEXT PRIMARY KEY NOT NULL,
    title TEXT NOT NULL,
    exercises TEXT NOT NULL
  );
  CREATE TABLE IF NOT EXISTS viewer_workouts (
    viewer TEXT NOT NULL,
    id TEXT NOT NULL,
    title TEXT NOT NULL,
    exercises TEXT NOT NULL,
    PRIMARY KEY (viewer, id)
  );
  INSERT OR IGNORE INTO viewer_workouts SELECT '${UNCLAIMED}', id, title, exercises FROM workouts;
  DELETE FROM workouts;`,
);

/** What the database doesn't have yet, by viewer and workout: it is being written, or has failed and is tried again. */
const unwritten = new Map<string, Row>();
const failed = new WeakSet<Row>();
const keyOf = ({ viewer, id }: Pick<Row, 'viewer' | 'id'>) => `${viewer} ${id}`;
const TRY_AGAIN_MS = 15_000;
let retry: ReturnType<typeof setTimeout> | undefined;

const failedOf = (viewer: ViewerScope) =>
  [...unwritten.values()].filter((row) => failed.has(row) && row.viewer === viewer);
const noteWorkoutsKept = () =>
  noteKept('workouts', !failedOf(getActiveViewerScope()).some(({ isOnlyCopy }) => isOnlyCopy));

const PUT_ASIDE_KEY = '@trenix/unwritten-workouts/v1';
let isPutAside = false;
/** The page may go at any moment. */
let isClosing = false;

const logUnsaved = (error: unknown) => console.error('Failed to save workout:', error);

/** Brings `PUT_ASIDE_KEY` to what is unwritten now. */
function putAside(): void {
  if (unwritten.size === 0 && !isPutAside) return;
  isPutAside = unwritten.size > 0;
  if (isPutAside) keyValue.setItemAtOnce(PUT_ASIDE_KEY, JSON.stringify([...unwritten.values()]));
  else keyValue.removeItem(PUT_ASIDE_KEY).catch(logUnsaved);
}

/**
 * A browser ends the database in the middle of its work when the page goes. From now on, what it was writing is put aside
 * then, where writing takes no time. Gives a function that ends this.
 */
export const keepThroughClosing = (): (() => void) =>
  lifecycle.subscribe((state) => {
    isClosing = state !== 'active';
    if (isClosing) putAside();
  });

const write = (db: Database, { viewer, id, title, exercises }: Row): Promise<void> =>
  db.run('INSERT OR REPLACE INTO viewer_workouts (viewer, id, title, exercises) VALUES (?, ?, ?, ?)', [
    viewer,
    id,
    title,
    exercises,
  ]);

async function writePutAside(): Promise<void> {
  const rows = await keyValue.getItem(PUT_ASIDE_KEY);
  if (!rows) return;
  const db = await openTable();
  isPutAside = true;
  for (const row of JSON.parse(rows) as Row[]) {
    const key = keyOf(row);
    if (!unwritten.has(key)) unwritten.set(key, row);
    await writeOrKeep(db, row);
  }
  putAside();
}

let puttingBack: Promise<void> | undefined;

/** The database, once it has what was put aside when the app was last closed. */
export async function initDb(): Promise<Database> {
  puttingBack ??= writePutAside().catch(logUnsaved);
  await puttingBack;
  return openTable();
}

/** The table would refuse it again, however much room there is. */
const isRefused = (error: unknown) => /constraint/i.test(String(error));

/** What couldn't be written stays in `unwritten`, unless a newer one has taken its place there. */
async function writeOrKeep(db: Database | Promise<Database>, row: Row): Promise<void> {
  let isDone = true;
  try {
    await write(await db, row);
    console.log('Workout saved successfully:', row.id);
  } catch (error) {
    logUnsaved(error);
    isDone = isRefused(error);
  }
  const key = keyOf(row);
  if (isDone && unwritten.get(key) === row) unwritten.delete(key);
  if (!isDone) {
    failed.add(row);
    retry ??= setTimeout(writeFailed, TRY_AGAIN_MS);
  }
  noteWorkoutsKept();
}

function writeFailed(): void {
  retry = undefined;
  for (const row of unwritten.values()) if (failed.has(row)) void writeOrKeep(initDb(), row);
}

/**
 * Never rejects: what the device can't keep is found as long as the app runs. `isOnlyCopy` says that the server doesn't
 * have all of it.
 */
export async function saveWorkout(
  { id, title, exercises }: LocalWorkoutRecord,
  { isOnlyCopy = false } = {},
): Promise<void> {
  const row: Row = { viewer: getActiveViewerScope(), id, title, exercises: JSON.stringify(exercises), isOnlyCopy };
  unwritten.set(keyOf(row), row);
  if (isClosing) putAside();
  await writeOrKeep(initDb(), row);
  if (isPutAside) putAside();
}

async function storedOf(viewer: ViewerScope): Promise<StoredRow[]> {
  try {
    const db = await initDb();
    if (viewer !== 'anonymous' && viewer === (await viewerAtStart)) {
      await db.run('UPDATE OR IGNORE viewer_workouts SET viewer = ? WHERE viewer = ?', [viewer, UNCLAIMED]);
    }
    return await db.all<StoredRow>('SELECT viewer, id, title, exercises FROM viewer_workouts WHERE viewer = ?', [
      viewer,
    ]);
  } catch (error) {
    console.error('Failed to get workouts:', error);
    return [];
  }
}

/** The viewer's own. Without those in the table when that can't be read. */
export async function getWorkouts(): Promise<LocalWorkoutRecord[]> {
  const viewer = getActiveViewerScope();
  const stored = await storedOf(viewer);
  const inMemory = failedOf(viewer);
  const rows = [...stored.filter(({ id }) => !inMemory.some((row) => row.id === id)), ...inMemory];
  return rows.map(({ id, title, exercises }) => ({ id, title, exercises: JSON.parse(exercises) as unknown[] }));
}

/** For one that the server no longer has. */
export async function forgetWorkout(id: string): Promise<void> {
  const viewer = getActiveViewerScope();
  unwritten.delete(keyOf({ viewer, id }));
  noteWorkoutsKept();
  const db = await initDb();
  await db.run('DELETE FROM viewer_workouts WHERE viewer = ? AND id = ?', [viewer, id]);
}

registerViewerCache(async () => {
  const db = await openTable();
  await db.run('DELETE FROM viewer_workouts WHERE viewer = ?', [UNCLAIMED]);
});
