/*
 * Checks both ways to read through the cache: one hands over the kept answer and then the new one,
 * the other gives a single answer, the new one where it can be had. The fetchers either settle
 * first, so that the database can answer before them, or resolve at once and overtake it. Each
 * test starts online as viewer 7 with an empty cache.
 */
import { sqliteFailure } from '@/native/sqlite/fake';
import { settle } from '@/testing/answers';

import { resetInMemoryAccountState, setActiveViewerScope } from '../session/viewer';
import * as jsonCache from './jsonCache';
import { cacheKeyForRequest, clearJsonCache, readJsonCache, writeJsonCache } from './jsonCache';
import { cachedFetch, readThrough, type ReadThroughRequest } from './readThrough';

/**
 * Jest lifts the mock above the imports and lets its factory use an outside variable like this one
 * only if the name starts with `mock`. It is read at each call, so a test can go offline midway.
 */
let mockOnline = true;
jest.mock('../connectivity', () => ({ getIsOnline: () => mockOnline }));

let key: string;
let warn: jest.SpyInstance;
beforeEach(async () => {
  mockOnline = true;
  warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  setActiveViewerScope(7);
  // Made after the viewer is set, since the key names the viewer and a write under another's key
  // is dropped.
  key = cacheKeyForRequest('/api/things/');
  await clearJsonCache();
});
afterEach(() => {
  sqliteFailure.onStatement = undefined;
  warn.mockRestore();
});

/** Reads, and gives what was handed over beside the outcome. */
async function read(fetcher: () => Promise<string>, onData?: ReadThroughRequest<string>['onData']) {
  const seen: string[] = [];
  const result = await readThrough<string>({
    key,
    fetcher,
    onData: (answer, about) => {
      seen.push(`${answer}${about.fromCache ? ' kept' : ''}${about.stale ? ' stale' : ''}`);
      onData?.(answer, about);
    },
  });
  return { seen, result };
}
const slow = (answer: string) => async () => (await settle(), answer);
const failing = async () => {
  await slow('')();
  throw new Error('no reception');
};

describe('readThrough', () => {
  it.each([
    ['fresh', 60_000, ['old kept', 'new']],
    ['stale', 1, ['old kept stale', 'new']],
  ])('hands over a %s kept answer, then the new one, and keeps that', async (_, ttl, seen) => {
    await writeJsonCache(key, 'old', ttl);
    await slow('')();
    expect(await read(slow('new'))).toEqual({ seen, result: { servedCache: true, fetched: true, offline: false } });
    // The new answer is written without being awaited, yet this reading finds it, because the
    // cache works in the order of the calls.
    expect(await readJsonCache(key)).toMatchObject({ value: 'new', expiresAt: expect.any(Number) });
  });

  it('leaves the device alone when the caller knows more than it keeps', async () => {
    await writeJsonCache(key, 'old');
    const onData = jest.fn();
    // `isKnown` starts `servedCache` as true, so the failed request is reported as `error` rather
    // than thrown.
    const result = await readThrough({ key, isKnown: true, fetcher: failing, onData });
    expect(result).toMatchObject({ servedCache: true, fetched: false, error: new Error('no reception') });
    expect(onData).not.toHaveBeenCalled();
  });

  it('never hands over a kept answer after the new one', async () => {
    await writeJsonCache(key, 'old');
    // This fetcher beats the database: it raises the key's count of fresh answers, and the reading
    // that ends later sees the change and drops `old`.
    expect((await read(async () => 'new')).seen).toEqual(['new']);
    await slow('')();
    expect(await read(async () => 'newer')).toMatchObject({ seen: ['newer'] });
  });

  it('asks nobody while offline', async () => {
    mockOnline = false;
    const fetcher = jest.fn();
    expect(await read(fetcher)).toEqual({ seen: [], result: { servedCache: false, fetched: false, offline: true } });
    await writeJsonCache(key, 'old');
    expect(await read(fetcher)).toMatchObject({ seen: ['old kept'], result: { servedCache: true, offline: true } });
    expect(fetcher).not.toHaveBeenCalled();
  });

  it('rejects only when nothing was kept', async () => {
    await expect(read(failing)).rejects.toThrow('no reception');
    await writeJsonCache(key, 'old');
    expect(await read(failing)).toEqual({
      seen: ['old kept'],
      result: { servedCache: true, fetched: false, offline: false, error: new Error('no reception') },
    });
  });

  it('hands over what a slow device gives after all, unless there is something newer', async () => {
    jest.useFakeTimers();
    const seen: string[] = [];
    const given: (() => void)[] = [];
    const reader = jest
      .spyOn(jsonCache, 'readJsonCache')
      .mockImplementation(
        () => new Promise((resolve) => given.push(() => resolve({ value: 'old', updatedAt: 0, expiresAt: null }))),
      );
    const readSlowly = async () => {
      const reading = readThrough<string>({ key, fetcher: failing, onData: (answer) => seen.push(answer) });
      // Attached before the clock moves, so that the rejection after 5 seconds of patience finds a
      // handler.
      const outcome = expect(reading).rejects.toThrow('no reception');
      await jest.advanceTimersByTimeAsync(6_000);
      await outcome;
    };
    await readSlowly();
    // No fresh answer has come since the first reading began, so its late result still counts; the
    // second one's, given after `new`, is dropped.
    given[0]!();
    await readSlowly();
    await readThrough<string>({ key, fetcher: async () => 'new', onData: (answer) => seen.push(answer) });
    given[1]!();
    await jest.advanceTimersByTimeAsync(0);
    expect(seen).toEqual(['old', 'new']);
    reader.mockRestore();
    jest.useRealTimers();
  });

  it('works without a database, and says so once', async () => {
    sqliteFailure.onStatement = new Error('disk full');
    for (let turn = 0; turn < 3; turn++) {
      expect(await read(slow('new'))).toMatchObject({ seen: ['new'], result: { fetched: true } });
      expect(await cachedFetch({ key, fetcher: slow('new') })).toEqual({ value: 'new', fromCache: false });
    }
    await expect(read(failing)).rejects.toThrow('no reception');
    // The flag behind the warning lasts as long as the module, so a database failure in an earlier
    // test would make this count 0.
    expect(warn).toHaveBeenCalledTimes(1);
  });

  it('brings the new answer where a screen cannot use the kept one', async () => {
    await writeJsonCache(key, 'old');
    const { result } = await read(slow('new'), (_, { fromCache }) => {
      if (fromCache) throw new Error('an older shape');
    });
    // `read` notes the kept answer before the callback throws, so `seen` would hold it; the
    // outcome is what shows that it wasn't served.
    expect(result).toEqual({ servedCache: false, fetched: true, offline: false });
  });

  it('neither hands over nor keeps an answer for a viewer who has left', async () => {
    const reading = read(slow('mine'));
    // The reading has noted its viewer by now, as it runs at once up to its first await; the
    // answer arrives after the change.
    resetInMemoryAccountState();
    expect(await reading).toMatchObject({ seen: [], result: { fetched: false } });
    expect(await readJsonCache(key)).toBeNull();
  });
});

describe('cachedFetch', () => {
  it('prefers the new answer, and keeps it for when there is none', async () => {
    await writeJsonCache(key, 'old', 1);
    expect(await cachedFetch({ key, fetcher: slow('new') })).toEqual({ value: 'new', fromCache: false });
    expect(await cachedFetch({ key, fetcher: failing })).toEqual({ value: 'new', fromCache: true });
  });

  it('asks while offline only for what was not kept', async () => {
    mockOnline = false;
    // With nothing kept the request goes out even offline, and its error passes through without a
    // second look at the cache.
    await expect(cachedFetch({ key, fetcher: failing })).rejects.toThrow('no reception');
    expect(await cachedFetch({ key, fetcher: slow('new') })).toEqual({ value: 'new', fromCache: false });
    const fetcher = jest.fn();
    expect(await cachedFetch({ key, fetcher })).toEqual({ value: 'new', fromCache: true });
    expect(fetcher).not.toHaveBeenCalled();
  });
});
