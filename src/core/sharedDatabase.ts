import { sqlite } from '@/native/sqlite';
import type { Database } from '@/native/sqlite/types';

/**
 * One of the app's databases, with its tables made. It opens when it is first asked for, and everybody waits for the same
 * opening, so that their statements come in the order of their calls. A failed one is forgotten: the device's storage may
 * recover.
 */
export function sharedDatabase(file: string, tables: string): () => Promise<Database> {
  let opening: Promise<Database> | undefined;
  const open = async () => {
    const db = await sqlite.open(file);
    await db.exec(`PRAGMA journal_mode = WAL;\n${tables}`);
    return db;
  };
  return () =>
    (opening ??= open().catch((error: unknown) => {
      opening = undefined;
      throw error;
    }));
}
