import { sqlite } from '@/native/sqlite';
import type { Database, SqlRunner } from '@/native/sqlite/types';

import type { Records, Step } from './records';

const TABLE = 'CREATE TABLE IF NOT EXISTS records (name TEXT PRIMARY KEY NOT NULL, value BLOB NOT NULL) WITHOUT ROWID';
/** Names hold nothing beyond it. */
const LAST = '\uffff';

/** One transaction for each step. All are lasting: the phone's database has each on disk when it ends. */
export function createPhoneStep(file: string): Step {
  let opening: Promise<Database> | undefined;
  const open = () => {
    opening ??= sqlite.open(file).then(async (database) => {
      await database.run(TABLE);
      return database;
    });
    opening.catch(() => (opening = undefined));
    return opening;
  };
  return async (work) =>
    (await open()).transaction(async (db) => {
      const { records, written } = recordsIn(db);
      const result = await work(records);
      await written();
      return result;
    });
}

function recordsIn(db: SqlRunner): { records: Records; written(): Promise<unknown> } {
  const writes: Promise<void>[] = [];
  /** They run in order, and the step ends with them. */
  const write = (sql: string, ...params: (string | Uint8Array)[]) => {
    const done = db.run(sql, params);
    done.catch(() => {});
    writes.push(done);
  };
  const range = <Row extends { name: string }>(columns: string, prefix: string) =>
    db.all<Row>(`SELECT ${columns} FROM records WHERE name >= ? AND name < ? ORDER BY name`, [prefix, prefix + LAST]);
  const records: Records = {
    async get(name) {
      const [found] = await db.all<{ value: Uint8Array }>('SELECT value FROM records WHERE name = ?', [name]);
      return found?.value;
    },
    async list(prefix) {
      const found = await range<{ name: string; value: Uint8Array }>('name, value', prefix);
      return found.map(({ name, value }) => [name, value]);
    },
    names: async (prefix) => (await range('name', prefix)).map(({ name }) => name),
    put: (name, value) => write('INSERT OR REPLACE INTO records VALUES (?, ?)', name, value),
    delete: (name) => write('DELETE FROM records WHERE name = ?', name),
  };
  return { records, written: () => Promise.all(writes) };
}
