/*
 * Runs the cache of answers against a fake server and database with a frozen clock: how keys are
 * made, when answers grow stale and are removed, what counts as a miss, and how writes, removals
 * and readings queue up. The tests share one database and one active viewer, so the setup signs in
 * viewer 7 and empties the table. Tests about the first opening load the module afresh.
 */
import { server } from '@/native/http/fake';
import { sqlite } from '@/native/sqlite';
import { json } from '@/testing/answers';

import { client } from '../api/client';
import { setActiveViewerScope } from '../session/viewer';
import {
  CACHE_TTL,
  cacheKeyForRequest,
  clearJsonCache,
  deleteJsonCache,
  getJsonCacheStats,
  pruneExpiredJsonCache,
  readFreshJsonCache,
  readJsonCache,
  writeJsonCache,
} from './jsonCache';

const now = Date.UTC(2024, 4, 1);

async function reachServer() {
  server.answer = () => json({});
  await client.get('/api/me/');
}

beforeEach(async () => {
  // Times can be compared exactly because the clock moves only when a test sets it; the three left
  // real let pending work go on meanwhile.
  jest.useFakeTimers({ now, doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
  setActiveViewerScope(7);
  await clearJsonCache();
});
afterEach(() => jest.useRealTimers());

describe('cacheKeyForRequest', () => {
  // Absent parameters add nothing, while an empty object adds `::{}`. Names sort by character
  // code, so `Q` comes before `limit`; lists keep their order, and names are encoded but values
  // are not.
  it.each([
    ['/api/feed/', undefined, 'user:7::GET::/api/feed/'],
    ['/api/feed/', null, 'user:7::GET::/api/feed/'],
    ['/api/feed/', {}, 'user:7::GET::/api/feed/::{}'],
    ['  /api/feed/ ', undefined, 'user:7::GET::/api/feed/'],
    [
      '/api/exercises/?mine=true',
      { q: 'squat', limit: 24 },
      'user:7::GET::/api/exercises/?mine=true::{limit:24,q:squat}',
    ],
    ['/x/', { limit: 24, Q: 'a', q: true }, 'user:7::GET::/x/::{Q:a,limit:24,q:true}'],
    ['/x/', { 'a b': 'c d', page: null }, 'user:7::GET::/x/::{a%20b:c d,page:}'],
    ['/x/', { ids: [3, 1, { deep: [] }] }, 'user:7::GET::/x/::{ids:[3,1,{deep:[]}]}'],
  ])('%s with %j', (path, params, key) => expect(cacheKeyForRequest(path, params)).toBe(key));

  it('names nobody while nobody is signed in', () => {
    setActiveViewerScope(null);
    expect(cacheKeyForRequest('/x/')).toBe('anonymous::GET::/x/');
  });
});

describe('the kept answers', () => {
  // A lifetime of 0 or less is treated as none, so such an answer never grows stale instead of
  // being stale at once.
  it.each([
    ['a lifetime', 1000, now + 1000],
    ['no lifetime', undefined, null],
    ['a lifetime of 0', 0, null],
    ['a negative lifetime', -5, null],
  ])('keep their times with %s', async (_, ttl, expiresAt) => {
    const key = cacheKeyForRequest('/x/');
    await writeJsonCache(key, { a: [1, 'é'] }, ttl);
    expect(await readJsonCache(key)).toEqual({ value: { a: [1, 'é'] }, updatedAt: now, expiresAt });
  });

  it('grow stale, but stay until they have been so for thirty days', async () => {
    const key = cacheKeyForRequest('/x/');
    const forEver = cacheKeyForRequest('/y/');
    await writeJsonCache(key, 'answer', CACHE_TTL.short);
    await writeJsonCache(forEver, 'answer');

    jest.setSystemTime(now + CACHE_TTL.short - 1);
    expect(await readFreshJsonCache(key)).toBe('answer');
    jest.setSystemTime(now + CACHE_TTL.short);
    expect(await readFreshJsonCache(key)).toBeNull();

    jest.setSystemTime(now + CACHE_TTL.short + 30 * CACHE_TTL.day - 1);
    await reachServer();
    await pruneExpiredJsonCache();
    expect(await readJsonCache(key)).toMatchObject({ value: 'answer' });
    // A day past the limit the answer still stays: without a recent answer from the server,
    // pruning returns before it deletes.
    jest.setSystemTime(now + CACHE_TTL.short + 31 * CACHE_TTL.day);
    await pruneExpiredJsonCache();
    expect(await readJsonCache(key)).toMatchObject({ value: 'answer' });
    // Back at the exact limit the cutoff equals `expiresAt`, and `<=` removes the row. The one
    // without an expiry survives, since a comparison with NULL is not true.
    jest.setSystemTime(now + CACHE_TTL.short + 30 * CACHE_TTL.day);
    await reachServer();
    await pruneExpiredJsonCache();
    expect(await readJsonCache(key)).toBeNull();
    expect(await readFreshJsonCache(forEver)).toBe('answer');
  });

  it('are misses where the stored text is no answer', async () => {
    const db = await sqlite.open('trenix_cache.db');
    for (const text of ['', 'not json', 'null', '"text"', '{"updatedAt":1}']) {
      // Written straight to the table, each text replacing the last under one key; the final one
      // parses but has no `value`.
      await db.run('INSERT OR REPLACE INTO json_cache VALUES (?, ?, 0, NULL)', ['odd', text]);
      expect(await readJsonCache('odd')).toBeNull();
    }
  });

  it('are counted in characters, and emptied for every viewer', async () => {
    expect(await getJsonCacheStats()).toEqual({ itemCount: 0, usedBytes: 0 });
    await writeJsonCache(cacheKeyForRequest('/é/'), 'ü');
    const envelope = JSON.stringify({ value: 'ü', updatedAt: now, expiresAt: null });
    // The key has 16 characters but 17 bytes in UTF-8, so counting bytes would fail here.
    expect(await getJsonCacheStats()).toEqual({ itemCount: 1, usedBytes: 'user:7::GET::/é/'.length + envelope.length });

    setActiveViewerScope(8);
    await writeJsonCache(cacheKeyForRequest('/x/'), 1);
    await clearJsonCache();
    expect(await getJsonCacheStats()).toMatchObject({ itemCount: 0 });
  });
});

describe('a change of viewer', () => {
  it('drops an answer that arrives for who has left', async () => {
    const key = cacheKeyForRequest('/x/');
    setActiveViewerScope(70);
    // The key begins with `user:7::` while the active prefix is `user:70::`, so the write returns
    // before it reaches the database.
    await writeJsonCache(key, 'late');
    expect(await getJsonCacheStats()).toMatchObject({ itemCount: 0 });
  });

  it('join others that wait, and pass neither a removal nor a reading', async () => {
    const keys = ['/a/', '/b/', '/c/'].map((path) => cacheKeyForRequest(path));
    const [a, b] = keys as [string, string];
    // Nothing is awaited, so the calls line up: a batch with both 1s, the removal, a batch with b
    // as 2, the reading, then a batch with the three 3s. Had those joined the batch ahead of the
    // reading, it would give 3 instead of 2.
    void writeJsonCache(a, 1);
    void writeJsonCache(b, 1);
    void deleteJsonCache(a);
    void writeJsonCache(b, 2);
    const before = readJsonCache(b);
    for (const key of keys) void writeJsonCache(key, 3);
    expect((await before)?.value).toBe(2);
    expect(await Promise.all(keys.map(readFreshJsonCache))).toEqual([3, 3, 3]);
  });

  it('empties before the next viewer writes, also while the database still opens', async () => {
    await jest.isolateModulesAsync(async () => {
      const fresh = await import('./jsonCache');
      const viewer = await import('../session/viewer');
      const leaving = fresh.writeJsonCache(fresh.cacheKeyForRequest('/x/'), 'former');
      // The emptying closes the batch that holds `former`, so `next` begins a new one behind it;
      // in the same batch it would be wiped too.
      const emptying = fresh.clearJsonCache();
      viewer.setActiveViewerScope(8);
      const key = fresh.cacheKeyForRequest('/x/');
      const next = fresh.writeJsonCache(key, 'next');
      await Promise.all([leaving, emptying, next]);
      expect(await fresh.readFreshJsonCache(key)).toBe('next');
      expect(await fresh.getJsonCacheStats()).toMatchObject({ itemCount: 1 });
    });
  });
});

it('tries again after an opening that failed', async () => {
  await jest.isolateModulesAsync(async () => {
    const fresh = await import('./jsonCache');
    const fake = await import('@/native/sqlite/fake');
    fake.forgetDatabases();
    fake.sqliteFailure.onOpen = new Error('disk full');
    const key = fresh.cacheKeyForRequest('/a/');
    await expect(Promise.all([fresh.readJsonCache(key), fresh.readJsonCache('b')])).rejects.toThrow('disk full');
    await expect(fresh.writeJsonCache(key, 1)).rejects.toThrow('disk full');
    fake.sqliteFailure.onOpen = undefined;
    expect(await fresh.readJsonCache(key)).toBeNull();
    // A batch whose opening failed takes no more rows, so this write starts a new one instead of
    // joining a rejected promise.
    await fresh.writeJsonCache(key, 2);
    expect(await fresh.readFreshJsonCache(key)).toBe(2);
  });
});
