import { randomBytes } from 'node:crypto';
import { appendFile, mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';

import { readTable, Table, type StoredTable, type TableChange, type TableKey } from './table';

/** Raise it when records get another shape: data of other versions are set aside. */
const VERSION = 7;
/** For changes that no request waits for. */
const SAVE_DELAY_MS = 100;

interface About {
  version: typeof VERSION;
  /** Signs the tokens. It lives and ends with the accounts that the tokens name. */
  signingKey: string;
  /** The areas whose demo data has been made; an area that comes later adds its own to the data that is there. */
  seeded: string[];
}

/**
 * Everything the service knows: in memory, and in one file a table to which each change is appended, so that a change
 * costs the same however much there is.
 */
export class Data {
  private readonly tables = new Map<string, Table<{ id: string | number }>>();
  /** Lines that are not in their tables' files yet. */
  private unsaved = new Map<string, string[]>();
  private timer?: ReturnType<typeof setTimeout>;
  private lastWrite = Promise.resolve();
  private saving = false;

  private constructor(
    private readonly folder: string,
    private readonly about: About,
    private readonly stored: Map<string, StoredTable>,
    /** The folder holds data that can't be read, of another version for example. */
    private readonly isUnreadable: boolean,
  ) {}

  static async open(dataDir: string, fresh = false): Promise<Data> {
    const folder = join(dataDir, 'tables');
    const found = fresh ? undefined : await readStored(folder);
    const { about, tables } = found === 'unreadable' || !found ? { about: newAbout(), tables: new Map() } : found;
    return new Data(folder, about, tables, found === 'unreadable');
  }

  get signingKey(): string {
    return this.about.signingKey;
  }

  table<Row extends { id: string | number }>(key: TableKey<Row>): Table<Row> {
    const known = this.tables.get(key.name) as Table<Row> | undefined;
    if (known) return known;
    const stored = this.stored.get(key.name) ?? { nextId: 1, rows: [] };
    const table = new Table(key, stored, (change) => this.changed(key.name, change));
    this.tables.set(key.name, table as unknown as Table<{ id: string | number }>);
    return table;
  }

  /** Runs `make` once in the life of these data. */
  async seedOnce(name: string, make: () => void | Promise<void>): Promise<void> {
    if (this.about.seeded.includes(name)) return;
    await make();
    this.about.seeded.push(name);
  }

  /**
   * Writes all tables in their shortest form, and from then on every change. Before it nothing reaches the files: a
   * start that fails leaves what is stored as it was.
   */
  async startSaving(): Promise<void> {
    await rm(`${this.folder}.new`, { recursive: true, force: true });
    await mkdir(`${this.folder}.new`, { recursive: true, mode: 0o700 });
    const tables = new Map([
      ...this.stored,
      ...[...this.tables].map(([name, table]) => [name, table.stored()] as const),
    ]);
    for (const [name, { nextId, rows }] of tables) {
      const lines = [{ nextId }, ...rows.map((update) => ({ update }))].map(toLine);
      await writeFile(fileOf(`${this.folder}.new`, name), lines.join(''), { mode: 0o600 });
    }
    await writeFile(join(`${this.folder}.new`, ABOUT), JSON.stringify(this.about), { mode: 0o600, flush: true });
    if (this.isUnreadable) await this.setAside();
    else await rm(this.folder, { recursive: true, force: true });
    await rename(`${this.folder}.new`, this.folder);
    this.unsaved.clear();
    this.saving = true;
  }

  private async setAside(): Promise<void> {
    const aside = `${this.folder}.damaged-${Date.now()}`;
    await rename(this.folder, aside);
    console.error(
      `The stored data can't be read. They were kept as ${aside}; the service starts with fresh demo data.`,
    );
  }

  /** Resolves once every change so far is in its file. */
  save(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    const written = this.lastWrite.then(() => this.write());
    this.lastWrite = written.catch(() => {});
    return written;
  }

  private changed(name: string, change: TableChange): void {
    if (!this.saving) return;
    const lines = this.unsaved.get(name) ?? [];
    this.unsaved.set(name, lines);
    lines.push(toLine(change));
    this.timer ??= setTimeout(() => {
      this.save().catch((error: Error) => {
        console.error(`Could not save the data, trying again with the next change: ${error.message}`);
      });
    }, SAVE_DELAY_MS);
  }

  private async write(): Promise<void> {
    for (const [name, lines] of this.unsaved) {
      this.unsaved.delete(name);
      try {
        await appendFile(fileOf(this.folder, name), lines.join(''), { mode: 0o600 });
      } catch (error) {
        this.unsaved.set(name, [...lines, ...(this.unsaved.get(name) ?? [])]);
        throw error;
      }
    }
  }
}

const ABOUT = 'about.json';
const ENDING = '.jsonl';
const fileOf = (folder: string, name: string) => join(folder, `${name}${ENDING}`);
const toLine = (change: TableChange) => `${JSON.stringify(change)}\n`;

const newAbout = (): About => ({
  version: VERSION,
  signingKey: randomBytes(48).toString('base64url'),
  seeded: [],
});

/** Undefined when there are none yet. */
async function readStored(folder: string) {
  const files = await readdir(folder).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'ENOENT') throw error;
    return undefined;
  });
  if (!files) return undefined;
  try {
    const about = readAbout(await readFile(join(folder, ABOUT), 'utf8'));
    const tables = new Map<string, StoredTable>();
    for (const file of files.filter((name) => name.endsWith(ENDING))) {
      tables.set(basename(file, ENDING), readTable(readLines(await readFile(join(folder, file), 'utf8'))));
    }
    return { about, tables };
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EACCES') throw error;
    return 'unreadable';
  }
}

function readAbout(text: string): About {
  const about = JSON.parse(text) as Partial<About> | null;
  const isWhole = about?.version === VERSION && typeof about.signingKey === 'string' && Array.isArray(about.seeded);
  if (!isWhole) throw new Error('This is no description of stored data.');
  return about as About;
}

/** The last line is left out when the service was killed while it wrote. */
function readLines(text: string): TableChange[] {
  return text
    .slice(0, text.lastIndexOf('\n') + 1)
    .split('\n')
    .filter((line) => line !== '')
    .map((line) => JSON.parse(line) as TableChange);
}
