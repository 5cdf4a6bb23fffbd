import './importMeta';

import program from '@journeyapps/wa-sqlite/dist/wa-sqlite.wasm';
import { OPFSCoopSyncVFS } from '@journeyapps/wa-sqlite/src/examples/OPFSCoopSyncVFS.js';
import { OPFSWriteAheadVFS } from '@journeyapps/wa-sqlite/src/examples/OPFSWriteAheadVFS.js';

import { openEngine, type Execute } from './engine';
import type { Reply, Request } from './messages';

interface OpenFile {
  execute: Promise<Execute>;
  lastTurn: Promise<void>;
}

// Each file has an engine of its own: one that waits until another tab has written keeps no other file waiting.
const files = new Map<string, OpenFile>();
let fetching: Promise<ArrayBuffer> | undefined;

function fetchProgram(): Promise<ArrayBuffer> {
  if (!fetching) {
    const address = typeof program === 'string' ? program : program.uri;
    const started = fetch(new URL(address, self.location.origin)).then((answer) => {
      if (!answer.ok) throw new Error(`The database engine can't be fetched: ${answer.status}`);
      return answer.arrayBuffer();
    });
    started.catch(() => (fetching = undefined));
    fetching = started;
  }
  return fetching;
}

async function openFile(name: string): Promise<Execute> {
  // Only some browsers let several tabs have a file open at once. In the others the tabs hand it to and fro.
  const sharesFiles = 'mode' in FileSystemSyncAccessHandle.prototype;
  const storage = sharesFiles ? OPFSWriteAheadVFS : OPFSCoopSyncVFS;
  const execute = await openEngine(await fetchProgram(), `databases/${name}`, (engineModule) =>
    storage.create('browser', engineModule),
  );
  if (sharesFiles) {
    // Otherwise a tab keeps the write lock until another one asks for it, which a sleeping tab doesn't hear.
    await execute('PRAGMA lazy_lock = read');
    // Every opening reads the whole journal: a short one saves a fifth of a second.
    await execute('PRAGMA journal_size_limit = 100');
  }
  return execute;
}

function fileFor(name: string): OpenFile {
  let file = files.get(name);
  if (!file) {
    const opened = { execute: openFile(name), lastTurn: Promise.resolve() };
    opened.execute.catch(() => files.delete(name));
    files.set(name, opened);
    file = opened;
  }
  return file;
}

async function answer(execute: Promise<Execute>, { id, sql, params }: Request): Promise<void> {
  let reply: Reply;
  try {
    reply = { id, rows: await (await execute)(sql, params) };
  } catch (error) {
    // An engine that broke is of no more use: as an uncaught error this makes the page start another worker.
    if (error instanceof WebAssembly.RuntimeError) reportError(error);
    reply = { id, error: error instanceof Error ? error.message : String(error) };
  }
  self.postMessage(reply);
}

self.onmessage = ({ data }: MessageEvent<Request>) => {
  const file = fileFor(data.file);
  file.lastTurn = file.lastTurn.then(() => answer(file.execute, data));
};

// Started for its own sake, the worker has the engine ready when the first file is asked for.
fetchProgram().catch(() => {});
