import { createDatabase, openOnce, type Connection } from './database';
import type { Reply, Request } from './messages';
import type { Sqlite, SqlRow, SqlValue } from './types';

/** The worker that runs the databases. Once it is gone, it rejects every call. */
interface Engine {
  execute(file: string, sql: string, params?: SqlValue[]): Promise<SqlRow[]>;
  end(reason: string): void;
}
interface Call {
  resolve(rows: SqlRow[]): void;
  reject(reason: Error): void;
}

let running: Engine | undefined;

function startEngine(): Engine {
  const worker = new Worker(new URL('./worker', window.location.href));
  const calls = new Map<number, Call>();
  let lastId = 0;
  let lost: Error | undefined;

  const engine: Engine = {
    execute: (file, sql, params) =>
      new Promise((resolve, reject) => {
        if (lost) return reject(lost);
        const request: Request = { id: ++lastId, file, sql, params };
        worker.postMessage(request);
        calls.set(request.id, { resolve, reject });
      }),
    end(reason) {
      lost = new Error(`The database engine stopped: ${reason}`);
      worker.terminate();
      if (running === engine) running = undefined;
      for (const call of calls.values()) call.reject(lost);
      calls.clear();
    },
  };
  worker.onmessage = ({ data }: MessageEvent<Reply>) => {
    const call = calls.get(data.id);
    calls.delete(data.id);
    if ('rows' in data) call?.resolve(data.rows);
    else call?.reject(new Error(data.error));
  };
  worker.onerror = (event) => engine.end(event.message || 'it could not be loaded');
  return engine;
}

let awake = Promise.resolve();

// Safari puts a page that was left to sleep, for its Back button. What the worker has open would stay closed to others.
window.addEventListener('pagehide', ({ persisted }) => {
  if (!persisted) return;
  awake = new Promise((resolve) => window.addEventListener('pageshow', () => resolve(), { once: true }));
  running?.end('the page was left');
});

/** Stays with the engine it began with: a transaction must not go on in another one. */
async function connectTo(file: string): Promise<Connection> {
  await awake;
  const engine = (running ??= startEngine());
  return {
    run: async (sql, params) => void (await engine.execute(file, sql, params)),
    all: (sql, params) => engine.execute(file, sql, params) as Promise<never>,
    exec: async (batch) => void (await engine.execute(file, batch)),
  };
}

const moments = new Map<string, Promise<void>>();

async function keepsNothing(): Promise<boolean> {
  try {
    await (await navigator.storage.getDirectory()).getDirectoryHandle('databases');
    return false;
  } catch {
    return true;
  }
}

async function canKeep(): Promise<boolean> {
  try {
    await navigator.storage.getDirectory();
    return true;
  } catch {
    return false;
  }
}

export const sqlite = {
  canKeep,
  open: openOnce(async (file) => {
    // Its engine is half a megabyte, and would find that out a second later.
    if (!(await canKeep())) throw new Error('This browser keeps no databases here');
    await moments.get(file);
    const database = createDatabase(() => connectTo(file));
    await database.exec('');
    return database;
  }),
  openEmptyAfter(file, moment) {
    moments.set(
      file,
      keepsNothing().then((isEmpty) => (isEmpty ? moment : undefined)),
    );
  },
} satisfies Sqlite;
