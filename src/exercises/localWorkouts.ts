import { registerViewerCache } from '@/core/session/viewerCaches';
import { sharedDatabase } from '@/core/sharedDatabase';
import { getActiveViewerScope } from '@/core/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';
import type { Database } from '@/native/sqlite/types';

/** A workout as the player last edited it. */
export interface LocalWorkoutRecord<Entry = unknown> {
  id: string;
  title: string;
  exercises: Entry[];
}

type Row = Record<'viewer' | 'id' | 'title' | 'exercises', string>;

// The rows of the first version didn't say whose they were. They were removed at every change of viewer, so they belong
// to whoever is signed in when they are found.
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

/** What the database is still writing, by viewer and workout. */
const unwritten = new Map<string, Row>();
const PUT_ASIDE_KEY = '@trenix/unwritten-workouts/v1';
let isPutAside = false;
/** The page may go at any moment. */
let isClosing = false;

const logUnsaved = (error: unknown) => console.error('Failed to save workout:', error);

/** Brings `PUT_ASIDE_KEY` to what is unwritten now. */
function putAside(): void {
  if (unwritten.size === 0 && !isPutAside) return;
  isPutAside = unwritten.size > 0;
  const change = isPutAside
    ? keyValue.setItem(PUT_ASIDE_KEY, JSON.stringify([...unwritten.values()]))
    : keyValue.removeItem(PUT_ASIDE_KEY);
  change.catch(logUnsaved);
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
  for (const row of JSON.parse(rows) as Row[]) await write(db, row).catch(logUnsaved);
  await keyValue.removeItem(PUT_ASIDE_KEY);
}

let puttingBack: Promise<void> | undefined;

/** The database, once it has what was put aside when the app was last closed. */
export async function initDb(): Promise<Database> {
  puttingBack ??= writePutAside().catch(logUnsaved);
  await puttingBack;
  return openTable();
}

/** Never rejects: the server has the workout, this copy is only for when it is out of reach. */
export async function saveWorkout({ id, title, exercises }: LocalWorkoutRecord): Promise<void> {
  const row: Row = { viewer: getActiveViewerScope(), id, title, exercises: JSON.stringify(exercises) };
  const key = `${row.viewer} ${id}`;
  unwritten.set(key, row);
  if (isClosing) putAside();
  try {
    await write(await initDb(), row);
    console.log('Workout saved successfully:', id);
  } catch (error) {
    logUnsaved(error);
  } finally {
    if (unwritten.get(key) === row) unwritten.delete(key);
    if (isPutAside) putAside();
  }
}

/** The viewer's own. Empty when the table can't be read. */
export async function getWorkouts(): Promise<LocalWorkoutRecord[]> {
  const viewer = getActiveViewerScope();
  try {
    const db = await initDb();
    if (viewer !== 'anonymous') {
      await db.run('UPDATE OR IGNORE viewer_workouts SET viewer = ? WHERE viewer = ?', [viewer, UNCLAIMED]);
    }
    const rows = await db.all<Row>('SELECT id, title, exercises FROM viewer_workouts WHERE viewer = ?', [viewer]);
    return rows.map((row) => ({ ...row, exercises: JSON.parse(row.exercises) as unknown[] }));
  } catch (error) {
    console.error('Failed to get workouts:', error);
    return [];
  }
}

/** For one that the server no longer has. */
export async function forgetWorkout(id: string): Promise<void> {
  const db = await initDb();
  await db.run('DELETE FROM viewer_workouts WHERE viewer = ? AND id = ?', [getActiveViewerScope(), id]);
}

registerViewerCache(async () => {
  const db = await openTable();
  await db.run('DELETE FROM viewer_workouts WHERE viewer = ?', [UNCLAIMED]);
});
