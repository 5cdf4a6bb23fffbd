import { sqlite } from '../sqlite';
import type { Database } from '../sqlite/types';
import type { KeyValueStore } from './types';

/**
 * A table of our own: where the usual key-value stores of a phone don't end at a few megabytes, a removal of many texts
 * makes whatever is written meanwhile fail.
 */
const SETUP = `
  PRAGMA journal_mode = WAL;
  CREATE TABLE IF NOT EXISTS texts (name TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL) WITHOUT ROWID;
`;
/** Comes after everything that a name can go on with. */
const LAST = '\u{10ffff}';

let opening: Promise<Database> | undefined;

function open(): Promise<Database> {
  if (!opening) {
    opening = sqlite.open('trenix_key_value.db').then(async (db) => {
      await db.exec(SETUP);
      return db;
    });
    opening.catch(() => (opening = undefined));
  }
  return opening;
}

const setItem = async (name: string, value: string): Promise<void> =>
  (await open()).run('INSERT OR REPLACE INTO texts (name, value) VALUES (?, ?)', [name, value]);

const removeItems = async (names: readonly string[]): Promise<void> =>
  (await open()).run('DELETE FROM texts WHERE name IN (SELECT value FROM json_each(?))', [JSON.stringify(names)]);

export const keyValue = {
  async getItem(name: string) {
    const [found] = await (await open()).all<{ value: string }>('SELECT value FROM texts WHERE name = ?', [name]);
    return found?.value ?? null;
  },
  setItem,
  setItemAtOnce: (name: string, value: string) => void setItem(name, value).catch(() => {}),
  removeItem: (name: string) => removeItems([name]),
  async listNames(prefix: string) {
    const sql = 'SELECT name FROM texts WHERE name >= ? AND name < ? ORDER BY name';
    const found = await (await open()).all<{ name: string }>(sql, [prefix, prefix + LAST]);
    return found.map(({ name }) => name);
  },
  removeItems,
} satisfies KeyValueStore;
