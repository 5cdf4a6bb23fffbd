/*
 * Runs the stream cache against fake files, downloads and key-value storage, with a fetch and a
 * clock that the tests steer. Before each test the cache and the fakes are emptied and the usual
 * answers put in place; most tests then make copies through `store` and look at what the fakes
 * hold afterwards. `now` and `answers` are read at the moment of each call, so a test can move
 * time or change an answer halfway.
 */
import { act, renderHook, waitFor } from '@testing-library/react';

import { clearViewerCaches } from '@/core/session/viewerCaches';
import { setActiveViewerScope } from '@/core/session/viewer';
import { downloads, storedFiles, storedFolders } from '@/native/files/fake';
import { storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';

import { hlsSegmentCacheKeyForExercise } from './cacheKey';
import { HLS_FOLDER, type HlsCacheEntry } from './entries';
import { getCachedHlsUri, prefetchHlsSegmentCache, tidyHlsSegmentCache, type HlsCacheOptions } from './segmentCache';
import { clearHlsSegmentCache, enforceHlsSegmentCacheLimit, getHlsSegmentCacheStats } from './upkeep';
import { useCachedHlsUri } from './useCachedHlsUri';

jest.mock('@/core/cache/jsonCache', () => ({ clearJsonCache: async () => {} }));

const MINUTE = 60_000;
/**
 * Has to be the key that the index is really stored under: `readIndex` takes a missing item for an
 * empty index, so with another key the checks for an empty index would pass whatever was stored.
 */
const INDEX = '@trenix:hls-segment-cache-index:v3';
const masterOf = (id: number, query = '') => `https://h.test/api/exercises/${id}/hls/master.m3u8${query}`;
const readIndex = () => Object.values(JSON.parse(storedItems.get(INDEX) ?? '{}') as Record<string, HlsCacheEntry>);
const textOf = (uri: string) => new TextDecoder().decode(storedFiles.get(uri));

const variants = ['a', 'b', 'c', 'd', 'e'];
/**
 * Each variant takes two lines after the header, so the tag of the variant at position i is at
 * index 1 + 2 * i.
 */
const master = [
  '#EXTM3U',
  ...variants.flatMap((name) => [`#EXT-X-STREAM-INF:BANDWIDTH=1,NAME=${name}`, `${name}/index.m3u8?s=1`]),
];
/**
 * The first segment has a query and a fragment, the second lies outside its variant's folder.
 */
const segments = ['#EXTM3U', '#EXTINF:3,', '0.m4s?x#y', '#EXTINF:3,', '../far/1.ts', '', '#EXT-X-ENDLIST'];

let now = 0;
let answers: (address: string) => { status: number; body: string };
const asked = jest.fn();

const store = (id = 1, options: HlsCacheOptions = {}) =>
  getCachedHlsUri(masterOf(id), { download: true, segmentLimit: 1, ...options }) as Promise<string>;

beforeEach(async () => {
  // Emptying the fakes alone would leave the addresses that are remembered in memory; this forgets
  // them too.
  await clearHlsSegmentCache();
  for (const known of [storedItems, storedFiles, downloads, storedFolders]) known.clear();
  now = 100 * MINUTE;
  jest.restoreAllMocks();
  // Every look at the clock is a millisecond later than the one before, so no two copies share a
  // `lastAccessed` and their order of use is definite.
  jest.spyOn(Date, 'now').mockImplementation(() => ++now);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  setActiveViewerScope(7);
  answers = (address) => ({ status: 200, body: (address.includes('master') ? master : segments).join('\r\n') });
  globalThis.fetch = asked.mockReset().mockImplementation(async (address: string) => {
    const { status, body } = answers(address);
    return { ok: status === 200, status, text: async () => body };
  });
  // Only the first segment of each variant is on offer, which suffices because `store` limits a
  // copy to one.
  for (let id = 1; id <= 3; id++) {
    for (const name of variants) {
      downloads.set(`https://h.test/api/exercises/${id}/hls/${name}/0.m4s?x#y`, { body: '0123456789' });
    }
  }
});

it('keeps the full size where it keeps one variant, wherever the stream names it', async () => {
  // The largest stands in the middle, so that taking simply the first or the last variant would
  // fail.
  const sizes = ['216x384', '540x960', '396x704'];
  const named = sizes.flatMap((size) => [`#EXT-X-STREAM-INF:BANDWIDTH=1,RESOLUTION=${size}`, `${size}/index.m3u8`]);
  const playlist = ['#EXTM3U', ...named];
  answers = (address) => ({ status: 200, body: (address.includes('master') ? playlist : ['#EXTM3U']).join('\n') });
  const uri = await store(1, { variantLimit: 1 });
  expect(textOf(uri)).toContain('RESOLUTION=540x960');
  expect(textOf(uri)).not.toMatch(/216x384|396x704/);
});

it('stores the beginnings of the first variants, and leads on to the remote rest', async () => {
  const uri = await store();
  const folder = uri.replace('master.m3u8', '');
  expect(folder).toMatch(/^file:\/\/\/cache\/trenix-hls-segment-cache\/[0-9a-f]{64}\/$/);
  // Three of the five variants are kept when no limit is given. Their tags, at 1, 3 and 5, stay as
  // they were; only the address below each is replaced.
  expect(textOf(uri).trim().split('\n')).toEqual([
    '#EXTM3U',
    ...[0, 1, 2].flatMap((index) => [master[1 + 2 * index]!, `${folder}variant_${index}.m3u8`]),
  ]);
  // With a limit of one segment the second keeps a remote address, made absolute because a
  // relative one would be looked for beside the local playlist: `../far/1.ts` seen from `hls/b/`
  // is `hls/far/1.ts`.
  expect(textOf(`${folder}variant_1.m3u8`).trim().split('\n')).toEqual([
    '#EXTM3U',
    '#EXTINF:3,',
    `${folder}variant_1_seg_0.m4s`,
    '#EXTINF:3,',
    'https://h.test/api/exercises/1/hls/far/1.ts',
    '',
    '#EXT-X-ENDLIST',
  ]);
  expect(readIndex()).toEqual([expect.objectContaining({ segmentCount: 3, variantCount: 3 })]);
  expect(await getHlsSegmentCacheStats()).toMatchObject({ itemCount: 1, segmentCount: 3 });
});

it('makes a copy once for all who ask, and finds it again under another address', async () => {
  const [first, second] = await Promise.all([store(), store()]);
  await prefetchHlsSegmentCache([masterOf(1), { url: masterOf(1, '?Signature=new') }, { url: null }, 'file:///x.m3u8']);
  expect(second).toBe(first);
  // One request for the master and one for each of the three variants. The second caller, the
  // prefetch and the newly signed address add none.
  expect(asked).toHaveBeenCalledTimes(4);
  // This address names no exercise, so the part of the cache key before the colon has to find the
  // copy, though the version differs.
  expect(await getCachedHlsUri('https://elsewhere.test/1.m3u8', { cacheKey: '1:9' })).toBe(first);
  expect(await getCachedHlsUri(masterOf(2))).toBe(masterOf(2));
});

// The first case fails after the master was accepted. The second has status 200, so only the
// content can give it away.
it.each([
  ['a variant is refused', (address: string) => (address.includes('/b/') ? { status: 403, body: '' } : null)],
  ["a network's sign-in page answers", () => ({ status: 200, body: '<html>' })],
])('plays the remote stream and leaves nothing behind when %s', async (_, answer) => {
  const usual = answers;
  answers = (address) => answer(address) ?? usual(address);
  expect(await store()).toBe(masterOf(1));
  // The index is written only after the whole copy succeeded, and the failure removes the folder
  // with what was already in it.
  expect([storedFiles.size, readIndex().length]).toEqual([0, 0]);
  expect(console.warn).toHaveBeenCalledWith('HLS segment cache failed', masterOf(1), expect.any(Error));
});

it('keeps a copy for 45 minutes, however often it is played', async () => {
  const uri = await store();
  // Playing at 44 minutes renews `lastAccessed` but not `expiresAt`, so at 46 minutes the copy is
  // expired all the same, and looking for it removes it.
  now += 44 * MINUTE;
  expect(await getCachedHlsUri(masterOf(1))).toBe(uri);
  now += 2 * MINUTE;
  expect(await getCachedHlsUri(masterOf(1))).toBe(masterOf(1));
  expect([storedFiles.size, readIndex().length]).toEqual([0, 0]);
});

it('gives up what was not played for the longest time when there is too much', async () => {
  const [first, , last] = [await store(1), await store(2), await store(3)];
  // Makes the oldest copy the one used last: the order for removal is now 2, 3, 1.
  await getCachedHlsUri(masterOf(1));
  const total = readIndex().reduce((sum, { size }) => sum + size, 0);
  // One byte too many costs one whole copy, the second; after that the rest fits and the loop
  // ends.
  await enforceHlsSegmentCacheLimit(total - 1);
  expect(readIndex().map(({ localMasterUri }) => localMasterUri)).toEqual([first, last]);
  // The protected copy stays although it alone exceeds the limit. A limit of 0 would not do here,
  // as it counts as none given and the settings would decide.
  await enforceHlsSegmentCacheLimit(1, [readIndex()[0]!.cacheKey]);
  expect(readIndex().map(({ localMasterUri }) => localMasterUri)).toEqual([first]);
});

it('removes folders that a broken-off copy has left', async () => {
  const uri = await store();
  // A folder without an entry in the index and without a running copy, which is how tidying
  // recognises a leftover.
  storedFolders.add(`${HLS_FOLDER}left/`);
  storedFiles.set(`${HLS_FOLDER}left/master.m3u8`, new Uint8Array(1));
  await tidyHlsSegmentCache();
  expect(storedFiles.has(uri)).toBe(true);
  expect([...storedFiles.keys()].some((file) => file.includes('left'))).toBe(false);
});

it("stores nothing that was still being copied for the former viewer's account", async () => {
  await store(2);
  const copy = store(1);
  await settle();
  // Clearing raises the counter that the running copy compares at its end, so it doesn't enter
  // itself in the index and removes its folder. The finished copy of stream 2 goes with the
  // clearing itself.
  clearViewerCaches();
  await copy;
  await settle();
  expect([storedFiles.size, readIndex().length]).toEqual([0, 0]);
});

// The id comes before the colon because the search for another version of the same exercise splits
// the key there.
it.each([
  [{ id: 12, hls_version: '3' }, '12:3'],
  [{ id: ' 12 ', hlsVersion: 0 }, '12'],
  [{ hlsUrl: ' https://h.test/m.m3u8 ' }, 'https://h.test/m.m3u8'],
  [{}, null],
])('knows the stream of %j as %s', (exercise, key) => expect(hlsSegmentCacheKeyForExercise(exercise)).toBe(key));

it('gives a screen the remote address at once and the local one when it is there, next time from the start', async () => {
  const seen: (string | null)[] = [];
  const options = { download: true, cacheKey: '1:1', segmentLimit: 1 };
  const show = () => renderHook(() => seen.push(useCachedHlsUri(masterOf(1), options)));
  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  const usual = asked.getMockImplementation()!;
  // Holds back only the first request, the one for the master, so the copy can't be finished
  // before `arrive` is called.
  asked.mockImplementationOnce((address) => arrived.then(() => usual(address)));
  const { unmount } = show();
  expect(seen).toEqual([null]);
  await waitFor(() => expect(seen.at(-1)).toBe(masterOf(1)));
  arrive();
  await waitFor(() => expect(seen.at(-1)).toMatch(/^file:/));
  unmount();
  // Takes the last address and empties the list at once, so that what follows is from the second
  // showing alone.
  const uri = seen.splice(0).at(-1);
  show();
  expect(seen).toEqual([uri]);
  // Lets the second search run to its end; neither null nor the remote address may show up in
  // between.
  await act(settle);
  expect(new Set(seen)).toEqual(new Set([uri]));
});
