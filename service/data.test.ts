/** @jest-environment node */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { cp, readdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';

import { seats } from './areas/leagues/seats';
import { notes } from './areas/notes/records';
import { people } from './areas/people/records';
import { Data } from './data';
import { newDataDir, testService } from './testService';
import { children, parents } from './testWriter';

let dataDir: string;
beforeEach(async () => {
  dataDir = await newDataDir();
});
afterEach(() => rm(dataDir, { recursive: true }));

/** Starts a program that writes without end. Its arguments can come after other commands, such as a limit. */
function startWriter(shell = '') {
  // The path of node becomes $0 and the folder $1, which spares quoting them inside the script.
  // exec puts the writer in the shell's place, so SIGKILL hits the writer itself, and a limit set
  // before still holds for it.
  const writer = spawn('sh', [
    '-c',
    `${shell} exec "$0" --import tsx service/testWriter.ts "$1"`,
    process.execPath,
    dataDir,
  ]);
  let said = '';
  writer.stdout.on('data', (text) => (said += text));
  writer.stderr.on('data', (text) => (said += text));
  // Unlike "exit", "close" comes once the output streams have ended too, so nothing printed is
  // missed.
  const ended = new Promise<void>((resolve) => writer.once('close', () => resolve()));
  return {
    kill: () => writer.kill('SIGKILL'),
    /** All whole lines, once there are so many or it has ended. The first one says that it begins, all others what is saved. */
    said: async (count = Infinity) => {
      // The piece after the last line break is dropped, because a kill can cut a number short:
      // "12" may be the start of "120".
      const lines = () => said.split('\n').slice(0, -1);
      while (lines().length < count) {
        // Wakes at new output to count again, or at the end, when fewer lines than asked for must
        // do.
        const hasEnded = await Promise.race([ended.then(() => true), once(writer.stdout, 'data').then(() => false)]);
        if (hasEnded) break;
      }
      return lines();
    },
  };
}

async function readBack() {
  const data = await Data.open(dataDir);
  const ids = data
    .table(parents)
    .all()
    .map(({ id }) => id);
  const parentIds = data
    .table(children)
    .all()
    .map(({ parentId }) => parentId);
  await data.close();
  return { ids, parentIds };
}

test('nothing that was saved is lost when the service is killed, while it starts or writes', async () => {
  // Grows over the rounds, which share one folder, so a later start must not lose what an earlier
  // one saved.
  const kept: string[] = [];
  for (const count of [1, 2, 4, 20, 100]) {
    const writer = startWriter();
    await writer.said(count);
    writer.kill();
    // Reads again after the kill, as more ids may have been printed meanwhile than were waited
    // for.
    kept.push(...(await writer.said()).slice(1));
    const { ids, parentIds } = await readBack();
    // The folder may hold more than was reported, since a kill can fall between saving and
    // printing.
    expect(ids).toEqual(expect.arrayContaining(kept));
    // What changed together is there together.
    expect(parentIds).toEqual(ids);
  }
});

test('nothing is lost when the service is killed while it moves the data of an earlier version', async () => {
  const former = Array.from({ length: 20_000 }, (_, index) => String(index + 1));
  // Each line holds a parent and its child, two changes that belong together.
  const lines = former.map((id) => [
    ['parents', { insert: { id, text: `Text ${id}` } }],
    ['children', { insert: { id, parentId: id } }],
  ]);
  const about = { version: 8, signingKey: 'abc', seeded: [] };
  await writeFile(join(dataDir, 'data.jsonl'), [about, ...lines].map((line) => `${JSON.stringify(line)}\n`).join(''));
  // The pauses, in milliseconds after the first line, let the kill fall at different points. Later
  // rounds go on with what the earlier ones left behind.
  for (const after of [0, 50, 150, 400]) {
    const writer = startWriter();
    await writer.said(1);
    await setTimeout(after);
    writer.kill();
    const kept = (await writer.said()).slice(1);
    const { ids, parentIds } = await readBack();
    expect(ids.slice(0, former.length)).toEqual(former);
    expect(ids).toEqual(expect.arrayContaining(kept));
    expect(parentIds).toEqual(ids);
  }
});

test('what finds no room on the disk is not called saved', async () => {
  const [, ...said] = await startWriter('ulimit -f 1000;').said();
  // The first line that isn't a number is the error. Without one the index is -1, said[-1] is
  // undefined and the next check fails.
  const reason = said.findIndex((line) => !/^\d+$/.test(line));
  expect(said[reason]).toMatch(/I\/O error|full/);
  const { ids, parentIds } = await readBack();
  // Equal and not merely containing: a change whose saving failed must not turn up either.
  expect(ids).toEqual(said.slice(0, reason));
  expect(parentIds).toEqual(ids);
});

describe('a data folder of version 7', () => {
  const folder = join(__dirname, 'fixtures/version7/tables');

  test.each(['tables', 'tables.new'])('opens from %s', async (name) => {
    await cp(folder, join(dataDir, name), { recursive: true });
    const service = await testService({ dataDir });
    const ana = await service.askAs('ana');
    const answers = await Promise.all(
      [
        'me/',
        'home/summary/',
        'workouts/',
        'running/runs/',
        'running/plan/',
        'running/feed/',
        'nutrition/meals/summary/?date=2026-12-31',
        'wellness/readiness/',
        'messages/conversations/',
        'notifications/',
        'leagues/me/',
      ].map((path) => ana(`GET /api/${path}`)),
    );
    expect(answers.map(({ status }) => status)).toEqual(answers.map(() => 200));
    // No demo data beside those that are there.
    expect((await ana('GET /api/notes/')).body).toMatchObject([{ content: expect.stringContaining('the calf') }]);
    expect(service.data.table(people).all()).toHaveLength(2);
    // A wrong clock had opened a week of the leagues too early.
    expect(service.data.table(seats).filter(({ week }) => week > '2100')).toEqual([]);
    await service.data.startSaving();
    await service.app.close();
    // The former folder is gone by now, so the opening below has to find everything in data.db.
    expect(await readdir(dataDir)).toEqual(['data.db', 'uploads']);
    const data = await Data.open(dataDir);
    expect(data.table(notes).all()).toHaveLength(1);
    await data.close();
  });
});
