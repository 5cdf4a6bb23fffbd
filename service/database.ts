import { closeSync, existsSync, openSync, renameSync, statSync } from 'node:fs';

import Libsql from 'libsql';

/** One record as it is stored, or none in its place. */
export type SavedRecord = [kind: string, id: string, row: object | undefined];

const SET_UP = `
  PRAGMA locking_mode = EXCLUSIVE;
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  CREATE TABLE IF NOT EXISTS about (id INTEGER PRIMARY KEY CHECK (id = 1), value TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS records (kind TEXT NOT NULL, id TEXT NOT NULL, row TEXT NOT NULL, PRIMARY KEY (kind, id));
`;
const PUT = 'INSERT INTO records VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET row = excluded.row';

/** The file itself, and the log with what isn't in it yet. */
const ENDS = ['', '-wal'];

/** Whether an error says that the file isn't what it was, or never was a database. */
export const isDamage = (error: unknown) =>
  /^SQLITE_(CORRUPT|NOTADB|IOERR_SHORT_READ)/.test(String((error as { code?: string }).code));

function connect(file: string) {
  // SQLite gives the files beside it the same rights.
  if (!existsSync(file)) closeSync(openSync(file, 'wx', 0o600));
  const db = new Libsql(file);
  try {
    db.exec(SET_UP);
  } catch (error) {
    db.close();
    if ((error as { code?: string }).code === 'SQLITE_BUSY') {
      (error as Error).message =
        `Another service has the data in ${file} open. Stop it, or choose another folder with DATA_DIR.`;
    }
    throw error;
  }
  return {
    db,
    putAbout: db.prepare('INSERT OR REPLACE INTO about VALUES (1, ?)'),
    put: db.prepare(PUT),
    remove: db.prepare('DELETE FROM records WHERE kind = ? AND id = ?'),
  };
}

/** Begins only when somebody wants them: a list that is begun and left keeps the file open. */
function* readRecords(db: Libsql.Database): Generator<[kind: string, row: string]> {
  yield* db.prepare('SELECT kind, row FROM records ORDER BY rowid').raw().iterate() as Iterable<[string, string]>;
}

interface Extent {
  ino: number;
  size: number;
}

/** The file with all records. It belongs to one service at a time, from the first look into it until `close`. */
export class Database {
  private connection?: ReturnType<typeof connect>;
  /** Of the file and its log, as this service left them. */
  private extents: Extent[] = [];

  constructor(private readonly file: string) {}

  /** Keeps other services out of a file whose content is of no interest. */
  claim(): void {
    try {
      if (existsSync(this.file)) this.connected();
    } catch (error) {
      if (!isDamage(error)) throw error;
    }
  }

  /** What `write` was given about the records, and all of them, oldest first. Undefined when there is nothing yet. */
  read(): { about: string; records: Iterable<[kind: string, row: string]> } | undefined {
    if (!existsSync(this.file)) return undefined;
    const { db } = this.connected();
    const about = db.prepare('SELECT value FROM about').get() as { value: string } | undefined;
    return about && { about: about.value, records: readRecords(db) };
  }

  /** All of it or nothing, also when the service is killed meanwhile. `anew` leaves nothing of what was there. */
  write(about: string, records: Iterable<SavedRecord>, anew: boolean): void {
    const { db, put, putAbout, remove } = this.connected();
    if (this.isReplaced()) throw new Error(`Something else has put another file in the place of ${this.file}.`);
    if (this.isShortened()) throw Object.assign(new Error(`${this.file} was shortened.`), { code: 'SQLITE_CORRUPT' });
    db.exec('BEGIN IMMEDIATE');
    try {
      if (anew) db.exec('DELETE FROM records');
      putAbout.run(about);
      for (const [kind, id, row] of records) {
        if (row) put.run(kind, id, JSON.stringify(row));
        else remove.run(kind, id);
      }
      db.exec('COMMIT');
    } catch (error) {
      if (db.inTransaction) db.exec('ROLLBACK');
      throw error;
    }
    // So much at once would leave a log as long as the file.
    if (anew) db.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    this.extents = this.measure();
  }

  /** SQLite never shortens its files while they are open. It wouldn't notice if something else did, and write on. */
  isShortened(): boolean {
    const now = this.measure();
    return !this.isReplaced() && this.extents.some(({ size }, index) => now[index]!.size < size);
  }

  /** Makes room for a new file, and says where the old one is, if there is one. */
  setAside(): string | undefined {
    const aside = `${this.file}.damaged-${Date.now()}`;
    const ends = ENDS.filter((end) => existsSync(this.file + end));
    for (const end of ends) renameSync(this.file + end, aside + end);
    // Only now: it changes no file that isn't in its place.
    this.connection?.db.close();
    this.connection = undefined;
    this.extents = [];
    return ends.length > 0 ? aside : undefined;
  }

  close(): void {
    if (!this.connection) return;
    const { db } = this.connection;
    this.connection = undefined;
    try {
      // Closing alone lets go of the file only when the statements are garbage-collected.
      if (!this.isReplaced())
        db.exec('PRAGMA journal_mode = DELETE; PRAGMA locking_mode = NORMAL; SELECT * FROM about');
    } catch {
      // What couldn't be brought into the file stays in its log, and the next start reads both.
    }
    db.close();
  }

  private connected() {
    this.connection ??= connect(this.file);
    return this.connection;
  }

  private isReplaced(): boolean {
    const [before, now] = [this.extents[0], this.measure()[0]!];
    return before !== undefined && now.ino !== 0 && now.ino !== before.ino;
  }

  private measure(): Extent[] {
    return ENDS.map((end) => statSync(this.file + end, { throwIfNoEntry: false }) ?? { ino: 0, size: 0 });
  }
}
