import { registerViewerCache, viewerAtStart } from '@/core/session/viewerCaches';
import { getActiveViewerScope } from '@/core/session/viewer';
import { sharedDatabase } from '@/core/sharedDatabase';

/** A workout as the player showed it last. */
export interface LocalWorkoutRecord<Entry = unknown> {
  id: string;
  title: string;
  exercises: Entry[];
}

type StoredRow = Record<'id' | 'title' | 'exercises', string>;

// The rows of the first version didn't say whose they were. They belong to whoever was signed in when the app started.
const UNCLAIMED = '';

export const initDb = sharedDatabase(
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

/** A picture for the time without reception. What the server has yet to hear of waits in the queue. Never rejects. */
export async function saveWorkout({ id, title, exercises }: LocalWorkoutRecord): Promise<void> {
  const row = [getActiveViewerScope(), id, title, JSON.stringify(exercises)];
  try {
    const db = await initDb();
    await db.run('INSERT OR REPLACE INTO viewer_workouts (viewer, id, title, exercises) VALUES (?, ?, ?, ?)', row);
    console.log('Workout saved successfully:', id);
  } catch (error) {
    console.error('Failed to save workout:', error);
  }
}

/** The viewer's own; none when the device can't tell. */
export async function getWorkouts(): Promise<LocalWorkoutRecord[]> {
  const viewer = getActiveViewerScope();
  try {
    const db = await initDb();
    if (viewer !== 'anonymous' && viewer === (await viewerAtStart)) {
      await db.run('UPDATE OR IGNORE viewer_workouts SET viewer = ? WHERE viewer = ?', [viewer, UNCLAIMED]);
    }
    const rows = await db.all<StoredRow>('SELECT id, title, exercises FROM viewer_workouts WHERE viewer = ?', [viewer]);
    return rows.map((row) => ({ ...row, exercises: JSON.parse(row.exercises) as unknown[] }));
  } catch (error) {
    console.error('Failed to get workouts:', error);
    return [];
  }
}

registerViewerCache(async () => {
  const db = await initDb();
  await db.run('DELETE FROM viewer_workouts WHERE viewer = ?', [UNCLAIMED]);
});
