import { readdir, readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';

import { steps, type Tables } from './steps';
import { readTable, type TableChange } from './table';

/** The first line of the data's file. */
export interface About {
  version: number;
  /** Signs the tokens. It lives and ends with the accounts that the tokens name. */
  signingKey: string;
  /** The areas whose demo data has been made; an area that comes later adds its own to the data that is there. */
  seeded: string[];
}

/** Each other line: what was saved together, so that a kill leaves all of it or nothing. */
export type SavedChanges = [table: string, change: TableChange][];

export interface Stored {
  about: About;
  tables: Tables;
}

export const fileIn = (dataDir: string) => join(dataDir, 'data.jsonl');

/** The oldest that can be read. It kept a folder with one file for each table. */
const FIRST_VERSION = 7;
export const VERSION = FIRST_VERSION + steps.length;
export const foldersOfFirstVersion = (dataDir: string) => ['tables.new', 'tables'].map((name) => join(dataDir, name));

/** Data of every version since the first, as this one has them. Undefined when there are none yet. */
export async function readStored(dataDir: string): Promise<Stored | 'damaged' | undefined> {
  let found = await readWhole(() => readChanges(fileIn(dataDir)));
  if (!found) {
    // It was renewed at each start. A kill at the wrong moment left only the new folder whole.
    const [renewed, usual] = foldersOfFirstVersion(dataDir).map((folder) => () => readFolder(folder));
    found = await readWhole(renewed!);
    if (!found || found === 'damaged') found = await readWhole(usual!);
  }
  if (!found || found === 'damaged') return found;

  const { about, tables } = found;
  if (about.version > VERSION) throw new Error(`A newer version of the service wrote the data in ${dataDir}.`);
  for (const step of steps.slice(about.version - FIRST_VERSION)) step(tables);
  return { about: { ...about, version: VERSION }, tables };
}

async function readWhole(read: () => Promise<Stored>): Promise<Stored | 'damaged' | undefined> {
  try {
    return await read();
  } catch (error) {
    const { code } = error as NodeJS.ErrnoException;
    if (code === undefined) return 'damaged';
    if (code === 'ENOENT') return undefined;
    throw error;
  }
}

async function readChanges(file: string): Promise<Stored> {
  const [first = '', ...lines] = linesOf(await readFile(file));
  const about = readAbout(first);
  const changes = new Map<string, TableChange[]>();
  for (const line of lines) {
    for (const [name, change] of JSON.parse(line) as SavedChanges) {
      if (!changes.has(name)) changes.set(name, []);
      changes.get(name)!.push(change);
    }
  }
  return { about, tables: new Map([...changes].map(([name, list]) => [name, readTable(list)])) };
}

async function readFolder(folder: string): Promise<Stored> {
  const about = readAbout(await readFile(join(folder, 'about.json'), 'utf8'));
  const tables: Tables = new Map();
  for (const file of await readdir(folder)) {
    if (!file.endsWith('.jsonl')) continue;
    const changes = linesOf(await readFile(join(folder, file))).map((line) => JSON.parse(line) as TableChange);
    tables.set(basename(file, '.jsonl'), readTable(changes));
  }
  return { about, tables };
}

function readAbout(text: string): About {
  const about = JSON.parse(text) as Partial<About> | null;
  const isWhole =
    Number(about?.version) >= FIRST_VERSION && typeof about!.signingKey === 'string' && Array.isArray(about!.seeded);
  if (!isWhole) throw new Error('This is no description of stored data.');
  return about as About;
}

/** Without the last one when the service was killed while it wrote it. The whole can be too long for one text. */
function linesOf(content: Buffer): string[] {
  const lines = [];
  let start = 0;
  for (let end = content.indexOf('\n'); end >= 0; end = content.indexOf('\n', start)) {
    if (end > start) lines.push(content.toString('utf8', start, end));
    start = end + 1;
  }
  return lines;
}
