/*
 * Holds the tables in memory and carries their changes to the database in batches. `open` reads
 * what is stored, `table` turns stored rows into a live table on first demand, and that table
 * reports each changed id back. Until `startSaving` the ids only gather; from then on a change
 * starts a short timer that leads through `save` to one transaction. A commit takes the changed
 * records or, when the database doesn't hold these data, all of them.
 */
import { randomBytes } from 'node:crypto';
import { existsSync, renameSync } from 'node:fs';
import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';

import { Database, isDamage, type SavedRecord } from './database';
import { formerFilesIn } from './formerFiles';
import { readStored, VERSION, type About, type Stored, type StoredAbout } from './stored';
import { Table, type StoredTable, type TableKey } from './table';

/** For changes that no request waits for. */
const SAVE_DELAY_MS = 100;

/** Everything the service knows: in memory, where it is read, and in a database that gets each change. */
export class Data {
  private readonly tables = new Map<string, Table<{ id: string | number }>>();
  /** The records whose changes aren't in the database yet, by table. */
  private readonly changed = new Map<string, Set<string>>();
  private timer?: ReturnType<typeof setTimeout>;
  /**
   * While 'opened', `save` returns without writing; once 'closed', it throws.
   */
  private state: 'opened' | 'saving' | 'closed' = 'opened';

  private constructor(
    private readonly dataDir: string,
    private readonly database: Database,
    private readonly about: About,
    /** The tables that nobody has asked for yet. */
    private readonly stored: Map<string, StoredTable>,
    /** Whether the database holds these data, but for what has changed. */
    private isStored: boolean,
    private readonly isDamaged: boolean,
  ) {}

  /** No other service can open them until `close`. */
  static async open(dataDir: string, fresh = false): Promise<Data> {
    await mkdir(dataDir, { recursive: true });
    const database = new Database(join(dataDir, 'data.db'));
    try {
      if (fresh) database.claim();
      const found = fresh ? undefined : await readStored(dataDir, database);
      const isDamaged = found === 'damaged';
      // A fresh, an empty and a damaged start all begin with the same blank data, but only a
      // damaged one has its files set aside in `startSaving`.
      const { about, tables, isCurrent }: Stored = isDamaged || !found ? nothingStored() : found;
      return new Data(dataDir, database, about, tables, isCurrent, isDamaged);
    } catch (error) {
      // No `Data` exists yet that could close it, so the file would stay locked.
      database.close();
      throw error;
    }
  }

  get signingKey(): string {
    return this.about.signingKey;
  }

  table<Row extends { id: string | number }>(key: TableKey<Row>): Table<Row> {
    const known = this.tables.get(key.name) as Table<Row> | undefined;
    if (known) return known;
    const table = new Table(key, this.stored.get(key.name) ?? { nextId: 1, rows: [] }, (id) =>
      this.hasChanged(key.name, id),
    );
    // A table is in one map only: `commit` joins both, and a full write would otherwise yield its
    // rows twice.
    this.stored.delete(key.name);
    this.tables.set(key.name, table as unknown as Table<{ id: string | number }>);
    return table;
  }

  /** Runs `make` once in the life of these data. */
  async seedOnce(name: string, make: () => void | Promise<void>): Promise<void> {
    if (this.about.seeded.includes(name)) return;
    await make();
    // Noted only after `make` succeeded: if it throws, the next call runs it again.
    this.about.seeded.push(name);
  }

  /** Saves what has changed, and from then on every change. A start that fails before it leaves all as it was. */
  async startSaving(): Promise<void> {
    if (this.isDamaged) {
      const aside = [this.database.setAside(), ...formerFilesIn(this.dataDir).map(setAside)].filter(Boolean);
      console.error(
        `The stored data can't be read. They were kept as ${aside.join(', ')}; the service starts with fresh demo data.`,
      );
    }
    // Read before `write`, which sets `isStored`. The former files go only after the write
    // succeeded, so a failed one doesn't cost them.
    const isMoving = !this.isStored;
    this.state = 'saving';
    this.write();
    if (isMoving) for (const path of formerFilesIn(this.dataDir)) await rm(path, { recursive: true, force: true });
  }

  /** Resolves once every change so far is in the database. */
  async save(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    if (this.state === 'opened') return;
    if (this.state === 'closed') throw new Error('The data are closed.');
    // A shortened file counts even without changes: the write then fails as damage, and all is
    // written anew from memory.
    if (this.changed.size > 0 || this.database.isShortened()) this.write();
  }

  async close(): Promise<void> {
    try {
      await this.save();
    } finally {
      if (this.state === 'saving') this.state = 'closed';
      this.database.close();
    }
  }

  private hasChanged(name: string, id: string): void {
    const ids = this.changed.get(name) ?? new Set();
    this.changed.set(name, ids.add(id));
    if (this.state !== 'saving') return;
    // Later changes don't push the timer back: with changes at 0, 50 and 90 ms, one save at about
    // 100 ms takes all three. After a failed save the ids are still in `changed`.
    this.timer ??= setTimeout(() => {
      this.save().catch((error: Error) => {
        console.error(`Could not save the data, trying again with the next change: ${error.message}`);
      });
    }, SAVE_DELAY_MS);
  }

  private write(): void {
    try {
      this.commit();
    } catch (error) {
      if (!isDamage(error)) throw error;
      console.error('The stored data were damaged while the service runs. It writes all of them anew.');
      this.database.setAside();
      this.isStored = false;
      this.commit();
    }
  }

  private commit(): void {
    const tables = [...this.stored, ...this.tables];
    const nextIds = Object.fromEntries(tables.map(([name, { nextId }]) => [name, nextId]));
    const about: StoredAbout = { ...this.about, nextIds };
    this.database.write(JSON.stringify(about), this.isStored ? this.changes() : everythingIn(tables), !this.isStored);
    // Reached only when the transaction went through; an error before it keeps the ids for another
    // try.
    this.isStored = true;
    this.changed.clear();
  }

  private *changes(): Generator<SavedRecord> {
    for (const [name, ids] of this.changed) {
      // The row is looked up at this moment, so ten changes of one record before a save give one
      // write of its latest state; without a row the record is deleted.
      for (const id of ids) yield [name, id, this.tables.get(name)!.get(id)];
    }
  }
}

function* everythingIn(tables: [string, StoredTable][]): Generator<SavedRecord> {
  for (const [name, { rows }] of tables) for (const row of rows) yield [name, String(row.id), row];
}

function setAside(path: string): string | undefined {
  if (!existsSync(path)) return undefined;
  const aside = `${path}.damaged-${Date.now()}`;
  renameSync(path, aside);
  return aside;
}

/**
 * Each call makes a new key: 48 random bytes give 64 characters.
 */
const nothingStored = (): Stored => ({
  about: { version: VERSION, signingKey: randomBytes(48).toString('base64url'), seeded: [] },
  tables: new Map(),
  isCurrent: false,
});
