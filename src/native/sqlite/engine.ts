import * as SQLite from '@journeyapps/wa-sqlite';
import startModule from '@journeyapps/wa-sqlite/dist/wa-sqlite.mjs';

import type { SqlRow, SqlValue } from './types';

/** Runs one or more statements and gives the rows of all of them. */
export type Execute = (sql: string, params?: SqlValue[]) => Promise<SqlRow[]>;

/** Starts an engine for this one file. Without `makeStorage` the data live in memory only. */
export async function openEngine(
  program: ArrayBuffer,
  file: string,
  makeStorage?: (engineModule: object) => Promise<SQLiteVFS>,
): Promise<Execute> {
  const engineModule = await startModule({ wasmBinary: program });
  const engine = SQLite.Factory(engineModule);
  if (makeStorage) engine.vfs_register(await makeStorage(engineModule), true);
  const db = await engine.open_v2(makeStorage ? file : ':memory:');

  return async (sql, params = []) => {
    const rows: SqlRow[] = [];
    for await (const statement of engine.statements(db, sql)) {
      params.forEach((value, index) => engine.bind(statement, index + 1, toEngine(value)));
      const names = engine.column_names(statement);
      while ((await engine.step(statement)) === SQLite.SQLITE_ROW) {
        const values = engine.row(statement);
        rows.push(Object.fromEntries(names.map((name, column) => [name, fromEngine(values[column])])));
      }
    }
    return rows;
  };
}

/** The engine takes whole numbers beyond 32 bits, such as times, for fractions unless they come as a BigInt. */
const toEngine = (value: SqlValue) => (Number.isSafeInteger(value) ? BigInt(value as number) : value);

const fromEngine = (value: SQLiteCompatibleType | undefined) =>
  (typeof value === 'bigint' ? Number(value) : value) as SqlValue;
