import { openDatabaseAsync } from 'expo-sqlite';

import { createDatabase, openOnce, type Connection } from './database';
import type { Sqlite } from './types';

export const sqlite = {
  canKeep: async () => true as boolean,
  open: openOnce(async (file) => {
    const phone = await openDatabaseAsync(file);
    const connection: Connection = {
      run: async (sql, params = []) => void (await phone.runAsync(sql, params)),
      all: (sql, params = []) => phone.getAllAsync(sql, params),
      exec: (batch) => phone.execAsync(batch),
    };
    return createDatabase(async () => connection);
  }),
  // The phone's engine is part of the app.
  openEmptyAfter: (() => {}) as Sqlite['openEmptyAfter'],
} satisfies Sqlite;
