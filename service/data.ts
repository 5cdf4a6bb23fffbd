import { randomBytes } from 'node:crypto';
import { readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { Table, type StoredTable, type TableKey } from './table';

const SAVE_DELAY_MS = 100;
/** Raise it when records get another shape: files of other versions are set aside. */
const VERSION = 1;

interface Stored {
  version: typeof VERSION;
  /** Signs the tokens. It lives and ends with the accounts that the tokens name. */
  signingKey: string;
  /** The areas whose demo data has been made; an area that comes later adds its own to the data that is there. */
  seeded: string[];
  tables: Record<string, StoredTable>;
}

/** Everything the service knows: in memory, and in one file that follows every change within a moment. */
export class Data {
  private readonly tables = new Map<string, unknown>();
  private timer?: ReturnType<typeof setTimeout>;
  private lastWrite = Promise.resolve();
  private unsaved = false;
  private saving = false;

  private constructor(
    private readonly file: string,
    private readonly stored: Stored,
  ) {}

  static async open(dataDir: string, fresh = false): Promise<Data> {
    const file = join(dataDir, 'kavel.json');
    const stored = fresh ? undefined : await readStored(file);
    return new Data(file, stored ?? emptyStored());
  }

  get signingKey(): string {
    return this.stored.signingKey;
  }

  table<Row extends { id: string | number }>(key: TableKey<Row>): Table<Row> {
    let table = this.tables.get(key.name) as Table<Row> | undefined;
    if (!table) {
      table = new Table(key, this.stored.tables[key.name] ?? { nextId: 1, rows: [] }, () => this.changed());
      this.tables.set(key.name, table);
    }
    return table;
  }

  /** Runs `make` once in the life of these data. */
  async seedOnce(name: string, make: () => void | Promise<void>): Promise<void> {
    if (this.stored.seeded.includes(name)) return;
    await make();
    this.stored.seeded.push(name);
    this.changed();
  }

  /** Until this is called nothing reaches the file: a start that fails leaves what is stored as it was. */
  startSaving(): void {
    this.saving = true;
    if (this.unsaved) this.changed();
  }

  /** Writes what isn't written yet. */
  save(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    const written = this.lastWrite.then(() => this.write());
    this.lastWrite = written.catch(() => {});
    return written;
  }

  private changed(): void {
    this.unsaved = true;
    if (!this.saving) return;
    this.timer ??= setTimeout(() => {
      this.save().catch((error: Error) => {
        console.error(`Could not save the data, trying again with the next change: ${error.message}`);
      });
    }, SAVE_DELAY_MS);
  }

  private async write(): Promise<void> {
    if (!this.saving || !this.unsaved) return;
    this.unsaved = false;
    const tables = { ...this.stored.tables, ...Object.fromEntries(this.tables) };
    try {
      await writeWhole(this.file, JSON.stringify({ ...this.stored, tables }));
    } catch (error) {
      this.unsaved = true;
      throw error;
    }
  }
}

/** Writes beside the file and renames, so that the file is always a whole one. */
async function writeWhole(file: string, text: string): Promise<void> {
  await writeFile(`${file}.new`, text, { mode: 0o600, flush: true });
  await rename(`${file}.new`, file);
}

function emptyStored(): Stored {
  return { version: VERSION, signingKey: randomBytes(48).toString('base64url'), seeded: [], tables: {} };
}

async function readStored(file: string): Promise<Stored | undefined> {
  let text: string;
  try {
    text = await readFile(file, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
  const stored = parseStored(text);
  if (stored) return stored;
  const aside = file.replace(/\.json$/, `.damaged-${Date.now()}.json`);
  await rename(file, aside);
  console.error(`The data file can't be read. It was kept as ${aside}; the service starts with fresh demo data.`);
  return undefined;
}

function parseStored(text: string): Stored | undefined {
  try {
    const stored = JSON.parse(text) as Partial<Stored> | null;
    const whole =
      stored?.version === VERSION &&
      typeof stored.signingKey === 'string' &&
      Array.isArray(stored.seeded) &&
      Object.values(stored.tables ?? { missing: null }).every(
        (table) => Array.isArray(table?.rows) && table.nextId > 0,
      );
    return whole ? (stored as Stored) : undefined;
  } catch {
    return undefined;
  }
}
