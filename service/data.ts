import { randomBytes } from 'node:crypto';
import { constants } from 'node:fs';
import { access, mkdir, open, rename, rm } from 'node:fs/promises';

import { fileIn, foldersOfFirstVersion, readStored, VERSION, type About, type Stored } from './stored';
import { Table, type StoredTable, type TableChange, type TableKey } from './table';

const { O_APPEND, O_WRONLY } = constants;
/** For changes that no request waits for. */
const SAVE_DELAY_MS = 100;

/**
 * Everything the service knows: in memory, and in one file to which each change is appended, so that a change costs the
 * same however much there is.
 */
export class Data {
  private readonly tables = new Map<string, Table<{ id: string | number }>>();
  /** Changes that are not in the file yet, as it holds them. */
  private unsaved: string[] = [];
  private timer?: ReturnType<typeof setTimeout>;
  private lastWrite = Promise.resolve();
  private saving = false;
  /** The file that this service has made. */
  private ino?: number;

  private constructor(
    private readonly dataDir: string,
    private readonly about: About,
    private readonly stored: Map<string, StoredTable>,
    private readonly isDamaged: boolean,
  ) {}

  static async open(dataDir: string, fresh = false): Promise<Data> {
    const found = fresh ? undefined : await readStored(dataDir);
    const isDamaged = found === 'damaged';
    const { about, tables }: Stored = isDamaged || !found ? { about: newAbout(), tables: new Map() } : found;
    return new Data(dataDir, about, tables, isDamaged);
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
   * Writes everything in its shortest form, and from then on every change. Before it nothing reaches the disk, and the
   * old file stays until the new one is whole: a start that fails or is killed leaves what is stored as it was.
   */
  startSaving(): Promise<void> {
    const whole = this.whole();
    this.saving = true;
    const started = this.renew(whole);
    this.lastWrite = started.catch(() => {});
    return started;
  }

  private whole(): string[] {
    const tables = new Map(this.stored);
    for (const [name, table] of this.tables) tables.set(name, table.stored());
    const changes = [...tables].map(([name, { nextId, rows }]) =>
      [{ nextId }, ...rows.map((update) => ({ update }))].map((change) => toLine([toText(name, change)])).join(''),
    );
    return [`${JSON.stringify(this.about)}\n`, ...changes];
  }

  private async renew(content: string[]): Promise<void> {
    await mkdir(this.dataDir, { recursive: true });
    const file = fileIn(this.dataDir);
    const renewed = await open(`${file}.new`, 'w', 0o600);
    for (const part of content) await renewed.appendFile(part);
    await renewed.sync();
    this.ino = (await renewed.stat()).ino;
    await renewed.close();
    if (this.isDamaged) await this.setAside();
    await rename(`${file}.new`, file);
    for (const folder of foldersOfFirstVersion(this.dataDir)) await rm(folder, { recursive: true, force: true });
  }

  private async setAside(): Promise<void> {
    for (const path of [fileIn(this.dataDir), ...foldersOfFirstVersion(this.dataDir)]) {
      const isThere = await access(path).then(
        () => true,
        () => false,
      );
      if (!isThere) continue;
      const aside = `${path}.damaged-${Date.now()}`;
      await rename(path, aside);
      console.error(
        `The stored data can't be read. They were kept as ${aside}; the service starts with fresh demo data.`,
      );
    }
  }

  /** Resolves once every change so far is in the file. */
  save(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    const written = this.lastWrite.then(() => this.write());
    this.lastWrite = written.catch(() => {});
    return written;
  }

  private changed(name: string, change: TableChange): void {
    if (!this.saving) return;
    this.unsaved.push(toText(name, change));
    this.timer ??= setTimeout(() => {
      this.save().catch((error: Error) => {
        console.error(`Could not save the data, trying again with the next change: ${error.message}`);
      });
    }, SAVE_DELAY_MS);
  }

  private async write(): Promise<void> {
    if (this.unsaved.length === 0) return;
    // Never creates one: half of the data would look like all of them.
    const file = await open(fileIn(this.dataDir), O_WRONLY | O_APPEND);
    try {
      const { ino, size } = await file.stat();
      if (ino !== this.ino) throw new Error(`Another service has taken over the data in ${this.dataDir}`);
      const changes = this.unsaved;
      this.unsaved = [];
      await file.appendFile(toLine(changes)).catch(async (error: Error) => {
        this.unsaved = [...changes, ...this.unsaved];
        // A full disk may have taken half of it, which no later line may follow.
        await file.truncate(size);
        throw error;
      });
    } finally {
      await file.close();
    }
  }
}

const toText = (name: string, change: TableChange) => JSON.stringify([name, change]);
const toLine = (changes: string[]) => `[${changes.join(',')}]\n`;

const newAbout = (): About => ({
  version: VERSION,
  signingKey: randomBytes(48).toString('base64url'),
  seeded: [],
});
