/*
 * Exercises loading, saving and the reading of client ids through the fake database, which is
 * emptied before each test. Entries go in through `saveOutboxEntries` and are compared as whole
 * objects after loading, so a field lost on the way to a row or back would show.
 */
import { sqlite } from '@/native/sqlite';
import { emptyDatabases } from '@/native/sqlite/fake';

import type { OutboxEntry } from './records';
import { loadOutboxEntries, loadQueuedClientIds, saveOutboxEntries } from './storage';

/**
 * `createdAt` comes from the id, so ids must be numeric, and 2 loads before 4 whatever the order
 * of saving.
 */
const entry = (id: string, fields: Partial<OutboxEntry> = {}): OutboxEntry => ({
  id,
  kind: 'post.create_text',
  payload: { clientId: `local:${id}`, text: "it's done" },
  dedupeKey: null,
  status: 'failed',
  attempts: 3,
  createdAt: Number(id),
  updatedAt: 9,
  lastError: 'http 503',
  ...fields,
});

beforeEach(emptyDatabases);

it('opens the database again after a failure', async () => {
  // On a device that hasn't opened it yet.
  await jest.isolateModulesAsync(async () => {
    // Isolated modules get their own copy of the fake, so the failure must be set on the one
    // imported here.
    const { sqliteFailure } = await import('@/native/sqlite/fake');
    const outbox = await import('./storage');
    sqliteFailure.onOpen = new Error('locked');
    await expect(outbox.loadOutboxEntries('user:1')).rejects.toThrow('locked');
    sqliteFailure.onOpen = undefined;
    await expect(outbox.loadOutboxEntries('user:1')).resolves.toEqual([]);
  });
});

it('changes what it is told to and leaves everything else alone', async () => {
  await saveOutboxEntries('user:1', { put: [entry('4'), entry('2'), entry('1', { payload: null })], remove: [] });
  await saveOutboxEntries('user:2', { put: [entry('3')], remove: [] });
  const changed = entry('2', { status: 'sending', dedupeKey: 'a' });
  await saveOutboxEntries('user:1', { put: [changed], remove: ['1', 'missing'] });

  expect(await loadOutboxEntries('user:1')).toEqual([changed, entry('4')]);
  expect(await loadOutboxEntries('user:2')).toEqual([entry('3')]);
  expect((await loadQueuedClientIds()).sort()).toEqual(['local:2', 'local:3', 'local:4']);
});

it('reads an action whose payload is damaged', async () => {
  await saveOutboxEntries('user:2', { put: [entry('3')], remove: [] });
  const db = await sqlite.open('trenix_outbox.db');
  // Saving writes valid JSON, so the damage has to go in by SQL.
  await db.run("UPDATE social_outbox SET payload = '{' WHERE id = '3'");
  expect(await loadOutboxEntries('user:2')).toEqual([entry('3', { payload: null })]);
});
