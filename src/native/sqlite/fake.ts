// A real database in memory. Takes the facility's place in all unit tests.
import { readFileSync } from 'node:fs';

import { atWork } from '../atWork';
import { createDatabase, openOnce, type Connection } from './database';
import { openEngine } from './engine';
import type { Database, Sqlite } from './types';

/** Set `onOpen` to make every opening reject with it, `onStatement` to make every statement do so. */
export const sqliteFailure: { onOpen?: Error; onStatement?: Error } = {};

const opened = new Set<Database>();

const makeOpen = () =>
  openOnce(async (file) => {
    if (sqliteFailure.onOpen) throw sqliteFailure.onOpen;
    const program = readFileSync(require.resolve('@journeyapps/wa-sqlite/dist/wa-sqlite.wasm'));
    const execute = await atWork(openEngine(program.buffer, file));
    const statement: typeof execute = async (sql, params) => {
      if (sqliteFailure.onStatement) throw sqliteFailure.onStatement;
      return atWork(execute(sql, params));
    };
    const connection: Connection = {
      run: async (sql, params) => void (await statement(sql, params)),
      all: (sql, params) => statement(sql, params) as Promise<never>,
      exec: async (batch) => void (await statement(batch)),
    };
    const database = createDatabase(async () => connection);
    opened.add(database);
    return database;
  });
let open = makeOpen();

/** From now on every file is a new, empty one. */
export function forgetDatabases(): void {
  open = makeOpen();
}

/** Whoever has opened a file goes on with it, and finds nothing in it: what they ask for next waits for that. */
export function emptyDatabases(): void {
  for (const database of opened) {
    void database.transaction(async (db) => {
      const tables = await db.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'");
      for (const { name } of tables) await db.run(`DELETE FROM ${name}`);
    });
  }
}

export const sqlite = {
  canKeep: async () => true as boolean,
  open: (file: string) => open(file),
  openEmptyAfter() {},
} satisfies Sqlite;
