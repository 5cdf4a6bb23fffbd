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

/** Where earlier versions kept them: Android's place for databases, seen from that of the others. */
const FORMER = '../../databases/RKStorage';

/** Once. What has been stored since is newer. */
async function takeOverFormer(db: Database): Promise<void> {
  const [is] = await db.all<{ user_version: number }>('PRAGMA user_version');
  if (is!.user_version > 0) return;
  const former = await sqlite.open(FORMER);
  const tables = await former.all("SELECT name FROM sqlite_master WHERE name = 'catalystLocalStorage'");
  if (tables.length > 0) {
    const texts = await former.all('SELECT key, value FROM catalystLocalStorage');
    await db.run(
      "INSERT OR IGNORE INTO texts SELECT json_extract(value, '$.key'), json_extract(value, '$.value') FROM json_each(?)",
      [JSON.stringify(texts)],
    );
    // Or what is removed from now on would still lie there.
    await former.exec('DROP TABLE catalystLocalStorage');
  }
  await db.exec('PRAGMA user_version = 1');
}

let opening: Promise<Database> | undefined;

function open(): Promise<Database> {
  if (!opening) {
    opening = sqlite.open('trenix_key_value.db').then(async (db) => {
      await db.exec(SETUP);
      await takeOverFormer(db).catch((error: unknown) =>
        console.warn('What an earlier version has kept could not be taken over yet', error),
      );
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
