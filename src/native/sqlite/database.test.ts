import { createDatabase, type Connection } from './database';
import { forgetDatabases, sqlite, sqliteFailure } from './fake';
import type { Database, SqlRunner } from './types';

let db: Database;
const notes = async () =>
  (await db.all<{ text: string }>('SELECT text FROM notes ORDER BY rowid')).map((row) => row.text);
const add = 'INSERT INTO notes (text) VALUES (?)';
const pause = () => new Promise((resolve) => setTimeout(resolve, 5));

beforeEach(async () => {
  forgetDatabases();
  db = await sqlite.open('notes.db');
  await db.exec('CREATE TABLE notes (text TEXT UNIQUE, at INTEGER, picture BLOB); CREATE INDEX by_time ON notes (at)');
});

it('gives values back as they were stored', async () => {
  const values = ['Zoë 🏃', 1_767_225_600_123, new Uint8Array([0, 255])];
  await db.run('INSERT INTO notes VALUES (?, ?, ?)', values);
  const [row] = await db.all('SELECT *, at + 1 AS next, 0.5 AS half, NULL AS none FROM notes');
  expect(row).toEqual({
    text: values[0],
    at: values[1],
    picture: values[2],
    next: 1_767_225_600_124,
    half: 0.5,
    none: null,
  });
});

it('lets other statements wait until a transaction has ended', async () => {
  const transaction = db.transaction(async (inside) => {
    await inside.run(add, ['first']);
    await pause();
    // Nobody waits for this one, and it still belongs to the transaction.
    void inside.run(add, ['second']);
    return 'done';
  });
  const outside = db.run(add, ['third']);
  await expect(transaction).resolves.toBe('done');
  await outside;
  expect(await notes()).toEqual(['first', 'second', 'third']);
});

it.each<[string, (inside: SqlRunner) => Promise<void>]>([
  ['its work fails', () => Promise.reject(new Error('changed my mind'))],
  ['a statement fails', (inside) => inside.run(add, ['kept'])],
])('undoes a transaction when %s, and goes on', async (_, fail) => {
  await db.run(add, ['kept']);
  const transaction = db.transaction(async (inside) => {
    await inside.run(add, ['undone']);
    await fail(inside);
  });
  await expect(transaction).rejects.toThrow(/changed my mind|UNIQUE/);
  await db.run(add, ['later']);
  expect(await notes()).toEqual(['kept', 'later']);
});

it('runs nothing for a transaction that has ended', async () => {
  const late = await db.transaction(async (inside) => () => inside.run(add, ['late']));
  await expect(late()).rejects.toThrow('ended');
  expect(await notes()).toEqual([]);
});

it('never goes on with a transaction in a connection that began in the middle of it', async () => {
  const asked: string[] = [];
  let lost = false;
  const connect = async () => {
    const name = lost ? 'new' : 'old';
    const run = async (sql: string) => {
      if (name === 'old' && lost) throw new Error('engine lost');
      asked.push(`${name}: ${sql}`);
    };
    return { run, exec: run, all: async () => [] } satisfies Connection;
  };
  const fragile = createDatabase(connect);
  const transaction = fragile.transaction(async (inside) => {
    await inside.run('first half');
    lost = true;
    await inside.run('second half');
  });
  await expect(transaction).rejects.toThrow('engine lost');
  await fragile.run('next');
  expect(asked).toEqual(['old: BEGIN IMMEDIATE', 'old: first half', 'new: next']);
});

it('opens a file once, and again after a failure', async () => {
  sqliteFailure.onOpen = new Error('no room');
  await expect(sqlite.open('other.db')).rejects.toThrow('no room');
  sqliteFailure.onOpen = undefined;
  const [first, second] = await Promise.all([sqlite.open('other.db'), sqlite.open('other.db')]);
  expect(first).toBe(second);
});
