import { createAside } from '@/core/queue/aside';
import { asideUnder } from '@/core/queue/asideUnder';
import { registerViewerCache, viewerAtStart } from '@/core/session/viewerCaches';
import { sharedDatabase } from '@/core/sharedDatabase';
import { noteKept } from '@/core/unkept';
import { getActiveViewerScope, type ViewerScope } from '@/core/session/viewer';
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
  /** It was changed before anybody knew what the device keeps of it, and lies over that. */
  isLaidOver?: boolean;
}

type LayOver = (kept: unknown[], changed: unknown[]) => unknown[];
let layOver: LayOver = (_, changed) => changed;

/** The player knows what its exercises are, and tells here how changed ones lie over those that the device keeps. */
export const tellHowToLayOver = (how: LayOver): void => {
  layOver = how;
};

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

const unwrittenOf = (viewer: ViewerScope) => [...unwritten.values()].filter((row) => row.viewer === viewer);
const noteWorkoutsKept = () =>
  noteKept('workouts', !unwrittenOf(getActiveViewerScope()).some((row) => failed.has(row) && row.isOnlyCopy));

const logUnsaved = (error: unknown) => console.error('Failed to save workout:', error);

/** The row that takes the place of `kept`. */
function after(kept: StoredRow | Row | undefined, row: Row): Row {
  if (!kept || !row.isLaidOver) return row;
  const [before, changed] = [kept, row].map(({ exercises }) => JSON.parse(exercises) as unknown[]);
  return {
    ...row,
    title: row.title || kept.title,
    exercises: JSON.stringify(layOver(before!, changed!)),
    isLaidOver: 'isLaidOver' in kept && kept.isLaidOver,
  };
}

const aside = createAside<Row>(
  // Earlier versions had one for all pages, "v1".
  `v2:${Date.now()}-${Math.random().toString(36).slice(2)}`,
  asideUnder('@trenix/unwritten-workouts/'),
  () => [...unwritten.values()],
);

/**
 * A browser ends the database in the middle of its work when the page goes. From now on, what it was writing is put aside
 * then, where writing takes no time. Gives a function that ends this.
 */
export const keepThroughClosing = (): (() => void) => lifecycle.subscribe((state) => aside.follow(state !== 'active'));

const takePutAside = () =>
  aside.take((rows) => {
    // Whatever was changed here meanwhile is newer than all of them.
    const since = [...unwritten.values()];
    unwritten.clear();
    for (const row of [...rows, ...since]) unwritten.set(keyOf(row), after(unwritten.get(keyOf(row)), row));
    for (const key of unwritten.keys()) void writeOrKeep(openTable(), key);
  });

let puttingBack: Promise<void> | undefined;

/** The database, once `unwritten` has what was put aside when the app was last closed. */
export async function initDb(): Promise<Database> {
  puttingBack ??= takePutAside().catch(logUnsaved);
  await puttingBack;
  return openTable();
}

async function write(db: Database, key: string): Promise<void> {
  const row = unwritten.get(key);
  if (!row) return;
  const { viewer, id } = row;
  const [kept] = row.isLaidOver
    ? await db.all<StoredRow>('SELECT viewer, id, title, exercises FROM viewer_workouts WHERE viewer = ? AND id = ?', [
        viewer,
        id,
      ])
    : [];
  // A newer one is written by itself.
  if (unwritten.get(key) !== row) return;
  const { title, exercises } = after(kept, row);
  await db.run('INSERT OR REPLACE INTO viewer_workouts (viewer, id, title, exercises) VALUES (?, ?, ?, ?)', [
    viewer,
    id,
    title,
    exercises,
  ]);
  console.log('Workout saved successfully:', id);
}

/** The table would refuse it again, however much room there is. */
const isRefused = (error: unknown) => /constraint/i.test(String(error));

/** What couldn't be written stays in `unwritten`, unless a newer one has taken its place there. */
async function writeOrKeep(opening: Promise<Database>, key: string): Promise<void> {
  let row: Row | undefined;
  let isDone = true;
  try {
    const db = await opening;
    row = unwritten.get(key);
    await write(db, key);
  } catch (error) {
    logUnsaved(error);
    row ??= unwritten.get(key);
    isDone = isRefused(error);
  }
  if (isDone && unwritten.get(key) === row) unwritten.delete(key);
  if (!isDone && row) {
    failed.add(row);
    retry ??= setTimeout(writeFailed, TRY_AGAIN_MS);
  }
  noteWorkoutsKept();
  aside.update();
}

function writeFailed(): void {
  retry = undefined;
  for (const [key, row] of unwritten) if (failed.has(row)) void writeOrKeep(initDb(), key);
}

interface KeepOptions {
  /** The server doesn't have all of it. */
  isOnlyCopy?: boolean;
  /** Nobody knows yet what the device keeps of it: these exercises lie over that. */
  isLaidOver?: boolean;
}

/** Never rejects: what the device can't keep is found as long as the app runs. */
export async function saveWorkout(
  { id, title, exercises }: LocalWorkoutRecord,
  { isOnlyCopy = false, isLaidOver = false }: KeepOptions = {},
): Promise<void> {
  const viewer = getActiveViewerScope();
  const row: Row = { viewer, id, title, exercises: JSON.stringify(exercises), isOnlyCopy, isLaidOver };
  const key = keyOf(row);
  unwritten.set(key, after(unwritten.get(key), row));
  aside.update();
  await writeOrKeep(initDb(), key);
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
  await initDb().catch(() => {});
  // One can have been written by the time that the table has answered, or have come since.
  const before = unwrittenOf(viewer);
  const rows = new Map((await storedOf(viewer)).map((row) => [row.id, row]));
  const newer = new Map([...before, ...unwrittenOf(viewer)].map((row) => [row.id, row]));
  for (const [id, row] of newer) rows.set(id, after(rows.get(id), row));
  return [...rows.values()].map(({ id, title, exercises }) => ({
    id,
    title,
    exercises: JSON.parse(exercises) as unknown[],
  }));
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
