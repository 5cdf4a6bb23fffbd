import { join } from 'node:path';

import { isDamage, type Database } from './database';
import { readFormerFile, readFormerFolder } from './formerFiles';
import { steps, type Tables } from './steps';

/** What is stored beside the records. */
export interface About {
  version: number;
  /** Signs the tokens. It lives and ends with the accounts that the tokens name. */
  signingKey: string;
  /** The areas whose demo data has been made; an area that comes later adds its own to the data that is there. */
  seeded: string[];
}

/** The database has the tables' next ids there as well. */
export type StoredAbout = About & { nextIds: Record<string, number> };

interface Found {
  about: About;
  tables: Tables;
}

export interface Stored extends Found {
  /** Whether the database holds them just so. */
  isCurrent: boolean;
}

/** The oldest that can be read. */
const FIRST_VERSION = 7;
export const VERSION = FIRST_VERSION + steps.length;

/** Data of every version since the first, as this one has them. Undefined when there are none yet. */
export async function readStored(dataDir: string, database: Database): Promise<Stored | 'damaged' | undefined> {
  const kept = await readWhole(() => readDatabase(database));
  const found = kept ?? (await readFormer(dataDir));
  if (!found || found === 'damaged') return found;

  const { about, tables } = found;
  const missing = steps.slice(about.version - FIRST_VERSION);
  for (const step of missing) step(tables);
  return { about: { ...about, version: VERSION }, tables, isCurrent: found === kept && missing.length === 0 };
}

function readDatabase(database: Database): Found | undefined {
  const stored = database.read();
  if (!stored) return undefined;
  const { nextIds, ...about } = readAbout(stored.about) as StoredAbout;
  const tables: Tables = new Map(Object.entries(nextIds).map(([name, nextId]) => [name, { nextId, rows: [] }]));
  for (const [name, row] of stored.records) tables.get(name)!.rows.push(JSON.parse(row) as { id: string });
  return { about, tables };
}

/** Earlier versions kept one file, and those before them a folder that was renewed at each start. */
async function readFormer(dataDir: string): Promise<Found | 'damaged' | undefined> {
  const read = (name: string, from: typeof readFormerFile) =>
    readWhole(async () => {
      const { about, tables } = await from(join(dataDir, name));
      return { about: readAbout(about), tables };
    });
  const file = await read('data.jsonl', readFormerFile);
  if (file) return file;
  // A kill at the wrong moment left only the new folder whole.
  const renewed = await read('tables.new', readFormerFolder);
  return renewed && renewed !== 'damaged' ? renewed : read('tables', readFormerFolder);
}

async function readWhole(read: () => Found | undefined | Promise<Found>): Promise<Found | 'damaged' | undefined> {
  try {
    return await read();
  } catch (error) {
    const { code } = error as NodeJS.ErrnoException;
    if (code === undefined || isDamage(error)) return 'damaged';
    if (code === 'ENOENT') return undefined;
    throw error;
  }
}

function readAbout(text: string): About {
  const about = JSON.parse(text) as Partial<About> | null;
  const isWhole =
    Number(about?.version) >= FIRST_VERSION && typeof about!.signingKey === 'string' && Array.isArray(about!.seeded);
  if (!isWhole) throw new Error('This is no description of stored data.');
  if (about!.version! > VERSION) {
    throw Object.assign(new Error('A newer version of the service wrote the data.'), { code: 'NEWER_VERSION' });
  }
  return about as About;
}
