import type { Database, SqlRunner, SqlValue } from './types';

/** What a platform's engine does with one file. It may be called while an earlier call still runs. */
export type Connection = Omit<Database, 'transaction'>;

/** Runs tasks one after another. One that fails keeps no other from its turn. */
function makeTurns() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(task: () => Promise<Result>): Promise<Result> => {
    const turn = last.then(task);
    last = turn.catch(() => {});
    return turn;
  };
}

/** `connect` is asked before each statement and each transaction, so that a lost engine can be replaced in between. */
export function createDatabase(connect: () => Promise<Connection>): Database {
  const inTurn = makeTurns();
  return {
    run: (sql, params) => inTurn(async () => (await connect()).run(sql, params)),
    all: (sql, params) => inTurn(async () => (await connect()).all(sql, params)),
    exec: (batch) => inTurn(async () => (await connect()).exec(batch)),
    transaction: (work) => inTurn(async () => runTransaction(await connect(), work)),
  };
}

async function runTransaction<Result>(connection: Connection, work: (db: SqlRunner) => Promise<Result>) {
  // A statement that `work` started without waiting for it still runs before the transaction ends.
  const inTurn = makeTurns();
  let over = false;
  const step = async <Answer>(statement: () => Promise<Answer>) => {
    if (over) throw new Error('This transaction has ended already');
    return inTurn(statement);
  };
  // Taking the write lock late can fail halfway, when another tab has written since the first read.
  await connection.run('BEGIN IMMEDIATE');
  try {
    const result = await work({
      run: (sql: string, params?: SqlValue[]) => step(() => connection.run(sql, params)),
      all: (sql, params) => step(() => connection.all(sql, params)),
    });
    over = true;
    await inTurn(() => connection.run('COMMIT'));
    return result;
  } catch (error) {
    over = true;
    // Rejects where the engine has rolled back by itself, as on a full disk. The first error says more.
    await inTurn(() => connection.run('ROLLBACK')).catch(() => {});
    throw error;
  }
}

/** Opens each file once, so that all who use it take turns. A failed opening is forgotten. */
export function openOnce(open: (file: string) => Promise<Database>) {
  const opened = new Map<string, Promise<Database>>();
  return (file: string): Promise<Database> => {
    const known = opened.get(file);
    if (known) return known;
    const database = open(file);
    opened.set(file, database);
    database.catch(() => opened.delete(file));
    return database;
  };
}
