/** @jest-environment node */
import { spawn } from 'node:child_process';
import { cp, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';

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

/** Kills a program that writes without end, so many milliseconds after it began. What it said is kept. */
async function killWriter(after: number): Promise<string[]> {
  const writer = spawn(process.execPath, ['--import', 'tsx', 'service/testWriter.ts', dataDir], { detached: true });
  let said = '';
  await new Promise<void>((resolve) => {
    writer.stdout.on('data', (text) => {
      if (said === '') setTimeout(() => writer.kill('SIGKILL'), after);
      said += text;
    });
    writer.once('close', () => resolve());
  });
  return said.split('\n').slice(1, -1);
}

test('nothing that was saved is lost when the service is killed, while it starts or writes', async () => {
  const kept: string[] = [];
  for (const after of [0, 3, 10, 30, 80]) {
    kept.push(...(await killWriter(after)));
    const data = await Data.open(dataDir);
    const ids = data
      .table(parents)
      .all()
      .map(({ id }) => id);
    expect(ids).toEqual(expect.arrayContaining(kept));
    // What changed together is there together.
    expect(
      data
        .table(children)
        .all()
        .map(({ parentId }) => parentId),
    ).toEqual(ids);
  }
  expect(kept.length).toBeGreaterThan(0);
}, 60_000);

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
    expect(await readdir(dataDir)).toEqual(['data.jsonl', 'uploads']);
    await service.app.close();
    expect((await Data.open(dataDir)).table(notes).all()).toHaveLength(1);
  });
});
