import { files } from '@/native/files';
import { device, downloads, storedFiles, storedFolders } from '@/native/files/fake';
import { keyValueFailure, storedItems } from '@/native/keyValue/fake';
import { settle } from '@/testing/answers';

import { clearViewerCaches, prepareViewerCaches } from '../session/viewerCaches';
import { setActiveViewerScope } from '../session/viewer';
import { mediaCacheKeyForUrl } from './cacheKey';
import { forgetFiles } from './foundFiles';
import { getCachedMediaUri, prefetchMediaCache, tidyMediaCache } from './mediaCache';
import { MEDIA_FOLDER, type MediaCacheEntry } from './mediaIndex';
import { getMediaCacheSettings } from './settings';
import { clearMediaCache, enforceMediaCacheLimit, getMediaCacheStats, saveMediaCacheSettings } from './upkeep';

jest.mock('../cache/jsonCache', () => ({ clearJsonCache: async () => {} }));

const INDEX = '@trenix:media-cache-index:v1';
const MIB = 1024 * 1024;
const address = (name: string) => `https://h.test/${name}.jpg`;
const download = (name: string) => getCachedMediaUri(address(name), { download: true });
const readIndex = (): Record<string, MediaCacheEntry> => JSON.parse(storedItems.get(INDEX) ?? '{}');
const cachedNames = () => Object.keys(readIndex()).map((key) => /(\w+)\.jpg/.exec(key)![1]);

const realDownload = files.download;

let now = 1_000_000;
let askedFor: jest.SpyInstance;

beforeEach(async () => {
  jest.restoreAllMocks();
  jest.spyOn(Date, 'now').mockImplementation(() => ++now);
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  askedFor = jest.spyOn(files, 'download');
  globalThis.fetch = jest.fn(async () => Promise.reject(new Error('No reception')));
  device.space = null;
  keyValueFailure.onWrite = undefined;
  for (const store of [storedItems, storedFiles, downloads]) store.clear();
  storedFolders.clear();
  forgetFiles(MEDIA_FOLDER);
  setActiveViewerScope(7);
  for (const name of ['a', 'b', 'c', 'd']) downloads.set(address(name), { body: name.repeat(10) });
});

describe('a picture', () => {
  it('is fetched once for all who ask, and then found again under another signature', async () => {
    const [first, second] = await Promise.all([download('a'), download('a')]);
    expect(first).toMatch(/^file:.*trenix-media-cache\/[0-9a-f]{64}\.jpg$/);
    expect(second).toBe(first);
    expect(askedFor).toHaveBeenCalledTimes(1);
    expect(await getCachedMediaUri(`${address('a')}?Signature=new`)).toBe(first);
    expect(readIndex()[mediaCacheKeyForUrl(address('a'))]).toMatchObject({ localUri: first, size: 10 });
  });

  it.each([null, '', 'file:///cache/own.jpg', 'data:image/png;base64,AA==', `${files.documentsFolder}x.jpg`])(
    'that needs no fetching stays as it is: %s',
    async (uri) => {
      expect(await getCachedMediaUri(uri, { download: true })).toBe(uri || null);
      expect(askedFor).not.toHaveBeenCalled();
    },
  );

  it('that cannot be fetched keeps its address and leaves nothing behind', async () => {
    downloads.set(address('a'), { status: 403, body: 'no' });
    expect(await download('a')).toBe(address('a'));
    expect(await getCachedMediaUri(`${address('b')}?token=secret`)).toBe(`${address('b')}?token=secret`);
    keyValueFailure.onWrite = new Error('No room');
    expect(await getCachedMediaUri(`${address('b')}?token=secret`, { download: true })).toMatch(/^https:/);
    expect(storedFiles.size).toBe(0);
    expect(storedItems.has(INDEX)).toBe(false);
    expect(console.warn).toHaveBeenCalledWith('Media cache download failed', expect.anything(), expect.anything());
    expect(JSON.stringify(jest.mocked(console.warn).mock.calls)).not.toContain('secret');
  });

  it('is fetched anew when the system has removed its file', async () => {
    const uri = await download('a');
    storedFiles.clear();
    expect(await getCachedMediaUri(address('a'))).toBe(address('a'));
    expect(await download('a')).toBe(uri);
    expect(askedFor).toHaveBeenCalledTimes(2);
  });
});

it.each([
  ['the setting is off', { autoPrefetch: false }, null, false],
  ['only Wi-Fi is wished for', { wifiOnly: true }, null, true],
  ['the device is nearly full', {}, 800 * MIB - 1, false],
  ['there is just enough room', {}, 800 * MIB, true],
])('when %s', async (_, settings, space, isStored) => {
  const known = await download('a');
  await saveMediaCacheSettings(settings);
  device.space = space;
  await prefetchMediaCache([address('b')]);
  expect((await download('b')) !== address('b')).toBe(isStored);
  expect(await download('a')).toBe(known);
});

it('fetches the first different pictures of a list, one after another', async () => {
  let running = 0;
  askedFor.mockImplementation(async (url: string, to: string) => {
    expect(++running).toBe(1);
    await settle();
    running -= 1;
    return realDownload(url, to);
  });
  const signed = `${address('a')}?token=1`;
  downloads.set(signed, { body: 'a' });
  const list = [null, 'file:///x.jpg', signed, address('a'), address('b'), address('c')];
  await prefetchMediaCache(list, { limit: 2 });
  expect(cachedNames()).toEqual(['a', 'b']);
  expect(askedFor).toHaveBeenCalledTimes(2);
});

it('loses no entry when everything happens at once', async () => {
  await Promise.all([download('a'), download('b')]);
  await Promise.all([
    download('c'),
    getCachedMediaUri(address('a')),
    enforceMediaCacheLimit(),
    getMediaCacheStats(),
    download('d'),
    getCachedMediaUri(address('b')),
  ]);
  expect(cachedNames().sort()).toEqual(['a', 'b', 'c', 'd']);
});

describe('the limit', () => {
  it('removes what was not used for the longest time', async () => {
    for (const name of ['a', 'b', 'c']) await download(name);
    await getCachedMediaUri(address('a'));
    await enforceMediaCacheLimit(20);
    expect(cachedNames()).toEqual(['a', 'c']);
    expect(storedFiles.size).toBe(2);
    await enforceMediaCacheLimit(0);
    expect(cachedNames()).toEqual(['a', 'c']);
    expect((await saveMediaCacheSettings({ maxBytes: 10 })).maxBytes).toBe(10);
    expect(cachedNames()).toEqual(['a']);
  });

  it('counts small pictures too, so that their list stays short', async () => {
    const entry = (lastAccessed: number) => ({ localUri: `${MEDIA_FOLDER}${lastAccessed}`, size: 1, lastAccessed });
    const entries = Object.fromEntries(Array.from({ length: 3002 }, (_, place) => [`${place}`, entry(place)]));
    storedItems.set(INDEX, JSON.stringify(entries));
    await enforceMediaCacheLimit();
    expect(Object.keys(readIndex())).toHaveLength(3000);
    expect(readIndex()).not.toHaveProperty('1');
  });

  it('spares the picture that was just fetched, however large', async () => {
    await saveMediaCacheSettings({ maxBytes: 15 });
    await download('a');
    downloads.set(address('b'), { body: 'b'.repeat(99) });
    expect(await download('b')).toMatch(/^file:/);
    expect(cachedNames()).toEqual(['b']);
  });

  it('keeps a picture that is fetched anew while its old file goes', async () => {
    await download('a');
    const realDelete = files.delete;
    jest.spyOn(files, 'delete').mockImplementationOnce(async (uri) => {
      await realDelete(uri);
      await download('a');
    });
    await enforceMediaCacheLimit(5);
    expect(cachedNames()).toEqual(['a']);
    expect(await getCachedMediaUri(address('a'))).toMatch(/^file:/);
  });
});

it('keeps the one that was used last of what earlier versions stored under signed addresses', async () => {
  storedFolders.add(MEDIA_FOLDER);
  const entry = (name: string, lastAccessed: number) => {
    storedFiles.set(MEDIA_FOLDER + name, new Uint8Array(5));
    return { localUri: MEDIA_FOLDER + name, size: 3, createdAt: 1, lastAccessed };
  };
  const earlier = {
    [`${address('a')}?Signature=1`]: entry('old', 10),
    [`${address('a')}?Signature=2`]: entry('new', 20),
    [`${address('a')}?Signature=3`]: entry('gone', 30),
    other: { ...entry('third', 5), remoteUrl: `${address('a')}?Expires=9` },
    [address('b')]: entry('b', 1),
  };
  storedFiles.delete(`${MEDIA_FOLDER}gone`);
  storedItems.set(INDEX, JSON.stringify(earlier));

  const answers = await Promise.all([getCachedMediaUri(address('a')), download('a')]);
  expect(answers).toEqual([`${MEDIA_FOLDER}new`, `${MEDIA_FOLDER}new`]);
  const key = mediaCacheKeyForUrl(address('a'));
  expect(Object.keys(readIndex()).sort()).toEqual([address('b'), key].sort());
  expect(readIndex()[key]).toMatchObject({ remoteUrl: key, size: 5 });
  expect([...storedFiles.keys()]).toEqual([`${MEDIA_FOLDER}new`, `${MEDIA_FOLDER}b`]);
});

it('measures what is there and forgets what is gone', async () => {
  await download('a');
  const gone = await download('b');
  storedFiles.delete(gone!);
  storedFiles.set((await download('a'))!, new Uint8Array(2 * MIB));
  device.space = 5;
  expect(await getMediaCacheStats()).toEqual({
    maxBytes: 900 * MIB,
    usedBytes: 2 * MIB,
    itemCount: 1,
    freeDiskBytes: 5,
  });
  expect(cachedNames()).toEqual(['a']);
});

it('removes what no entry names when it tidies up, but nothing that is being stored', async () => {
  const known = await download('a');
  storedFiles.set(`${MEDIA_FOLDER}broken-off.jpg.tmp`, new Uint8Array(1));
  const fetched = download('b');
  await tidyMediaCache();
  expect(await fetched).toMatch(/^file:/);
  await tidyMediaCache();
  expect([...storedFiles.keys()].sort()).toEqual([known, await fetched].sort());
});

it.each(['no JSON', 'null', '[1]', '7'])('starts afresh from the unreadable documents %s', async (text) => {
  storedItems.set(INDEX, text);
  storedItems.set('@trenix:media-cache-settings:v1', text);
  expect(await getMediaCacheSettings()).toEqual({ maxBytes: 900 * MIB, autoPrefetch: true, wifiOnly: true });
  await download('a');
  expect(cachedNames()).toEqual(['a']);
});

describe('at a change of viewer', () => {
  const tokenOf = (id: number) => `.${btoa(JSON.stringify({ user_id: id }))}.`;

  it('everything goes, also what is still being fetched for the former one', async () => {
    await prepareViewerCaches(tokenOf(7));
    await settle();
    await download('a');
    let arrive = () => {};
    askedFor.mockImplementationOnce(async (url: string, to: string) => {
      await new Promise<void>((resolve) => (arrive = resolve));
      await files.makeFolder(MEDIA_FOLDER);
      return realDownload(url, to);
    });
    const list = prefetchMediaCache([address('b'), address('c')]);
    await settle();
    clearViewerCaches();
    await prepareViewerCaches(tokenOf(8));
    const next = await download('d');
    arrive();
    await list;
    expect(Object.keys(readIndex())).toEqual([`user:8::${address('d')}`]);
    expect([...storedFiles.keys()]).toEqual([next]);
  });
});

it('stores nothing in a folder that is still being emptied', async () => {
  await download('a');
  const realDelete = files.delete;
  jest.spyOn(files, 'delete').mockImplementationOnce(async (uri) => {
    await settle();
    await realDelete(uri);
  });
  const cleared = clearMediaCache();
  const uri = await download('b');
  await cleared;
  expect(await getCachedMediaUri(address('b'))).toBe(uri);
  expect(cachedNames()).toEqual(['b']);
});
