// A real database in memory. Takes the facility's place in all unit tests.
import { readFileSync } from 'node:fs';

import { createDatabase, openOnce, type Connection } from './database';
import { openEngine } from './engine';
import type { Sqlite } from './types';

/** Set `onOpen` to make every opening reject with it, `onStatement` to make every statement do so. */
export const sqliteFailure: { onOpen?: Error; onStatement?: Error } = {};

const makeOpen = () =>
  openOnce(async (file) => {
    if (sqliteFailure.onOpen) throw sqliteFailure.onOpen;
    const program = readFileSync(require.resolve('@journeyapps/wa-sqlite/dist/wa-sqlite.wasm'));
    const execute = await openEngine(program.buffer, file);
    const statement: typeof execute = async (sql, params) => {
      if (sqliteFailure.onStatement) throw sqliteFailure.onStatement;
      return execute(sql, params);
    };
    const connection: Connection = {
      run: async (sql, params) => void (await statement(sql, params)),
      all: (sql, params) => statement(sql, params) as Promise<never>,
      exec: async (batch) => void (await statement(batch)),
    };
    return createDatabase(async () => connection);
  });
let open = makeOpen();

/** From now on every file is a new, empty one. */
export function forgetDatabases(): void {
  open = makeOpen();
}

export const sqlite = {
  open: (file: string) => open(file),
  warmUp() {},
} satisfies Sqlite;
