import { createReadStream } from 'node:fs';
import { readdir, readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';

import type { StoredTable } from './table';

/** Where earlier versions kept the data: a folder with one file for each table, later a single file. */
export const formerFilesIn = (dataDir: string) =>
  ['data.jsonl', 'data.jsonl.new', 'tables.new', 'tables'].map((name) => join(dataDir, name));

/** One change of a record or of the next id. Both kinds of files are lists of these. */
type Change =
  { nextId: number } | { insert: { id: string | number } } | { update: { id: string | number } } | { remove: string };

/** A table, change by change. */
class FormerTable {
  private readonly rows = new Map<string, { id: string | number }>();
  private nextId = 1;

  apply(change: Change): void {
    if ('nextId' in change) ({ nextId: this.nextId } = change);
    else if ('remove' in change) this.rows.delete(change.remove);
    else if ('update' in change) this.rows.set(String(change.update.id), change.update);
    else this.rows.set(String(change.insert.id), change.insert);
    if ('insert' in change) this.nextId += 1;
  }

  stored(): StoredTable {
    return { nextId: this.nextId, rows: [...this.rows.values()] };
  }
}

export interface Former {
  /** JSON, as it stands there. */
  about: string;
  tables: Map<string, StoredTable>;
}

/** What such a file says: a line about the data, then one for each list of changes that were saved together. */
export async function readFormerFile(file: string): Promise<Former> {
  let about: string | undefined;
  const tables = new Map<string, FormerTable>();
  for await (const line of linesOf(file)) {
    if (about === undefined) {
      about = line;
      continue;
    }
    for (const [name, change] of JSON.parse(line) as [string, Change][]) {
      const table = tables.get(name) ?? new FormerTable();
      tables.set(name, table);
      table.apply(change);
    }
  }
  return { about: about ?? '', tables: new Map([...tables].map(([name, table]) => [name, table.stored()])) };
}

/** The same from a folder with `about.json` and a list of changes for each table. */
export async function readFormerFolder(folder: string): Promise<Former> {
  const about = await readFile(join(folder, 'about.json'), 'utf8');
  const tables = new Map<string, StoredTable>();
  for (const file of await readdir(folder)) {
    if (!file.endsWith('.jsonl')) continue;
    const table = new FormerTable();
    for await (const line of linesOf(join(folder, file))) table.apply(JSON.parse(line) as Change);
    tables.set(basename(file, '.jsonl'), table.stored());
  }
  return { about, tables };
}

/** Without the last one when the service was killed while it wrote it. The whole can be too long for the memory. */
async function* linesOf(file: string): AsyncGenerator<string> {
  let begun: Buffer[] = [];
  for await (const chunk of createReadStream(file, { highWaterMark: 1 << 20 }) as AsyncIterable<Buffer>) {
    let start = 0;
    for (let end = chunk.indexOf('\n'); end >= 0; end = chunk.indexOf('\n', start)) {
      const line = Buffer.concat([...begun, chunk.subarray(start, end)]).toString('utf8');
      begun = [];
      start = end + 1;
      if (line !== '') yield line;
    }
    begun.push(chunk.subarray(start));
  }
}
