import { registerViewerCache } from '@/core/session/viewerCaches';
import { sharedDatabase } from '@/core/sharedDatabase';

/** A workout as the player last edited it. */
export interface LocalWorkoutRecord<Entry = unknown> {
  id: string;
  title: string;
  exercises: Entry[];
}

export const initDb = sharedDatabase(
  'trenix.db',
  `CREATE TABLE IF NOT EXISTS workouts (
    id TEXT PRIMARY KEY NOT NULL,
    title TEXT NOT NULL,
    exercises TEXT NOT NULL
  );`,
);

/** Never rejects: the server has the workout, this copy is only for when it is out of reach. */
export async function saveWorkout({ id, title, exercises }: LocalWorkoutRecord): Promise<void> {
  try {
    const db = await initDb();
    await db.run('INSERT OR REPLACE INTO workouts (id, title, exercises) VALUES (?, ?, ?)', [
      id,
      title,
      JSON.stringify(exercises),
    ]);
    console.log('Workout saved successfully:', id);
  } catch (error) {
    console.error('Failed to save workout:', error);
  }
}

/** Empty when the table can't be read. */
export async function getWorkouts(): Promise<LocalWorkoutRecord[]> {
  try {
    const db = await initDb();
    const rows = await db.all<{ id: string; title: string; exercises: string }>('SELECT * FROM workouts');
    return rows.map((row) => ({ ...row, exercises: JSON.parse(row.exercises) as unknown[] }));
  } catch (error) {
    console.error('Failed to get workouts:', error);
    return [];
  }
}

// The rows don't say whose they are.
registerViewerCache(async () => {
  const db = await initDb();
  await db.run('DELETE FROM workouts');
});
