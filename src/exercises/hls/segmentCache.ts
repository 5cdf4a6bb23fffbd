import { isRemoteAddress } from '@/core/media/remoteAddress';
import { mayStoreMedia } from '@/core/media/settings';
import { files } from '@/native/files';

import { buildLocalCopy, type CopyLimits } from './buildLocalCopy';
import { entryKeyOf, exerciseIdOf } from './cacheKey';
import {
  fileExists,
  forgetEntries,
  HLS_FOLDER,
  hlsIndex,
  isExpired,
  removeFolder,
  type HlsCacheEntry,
} from './entries';
import { inParallel } from './inParallel';
import { forgetUris, rememberUri } from './knownUris';
import { enforceHlsSegmentCacheLimit, watchClearing } from './upkeep';

export interface HlsCacheOptions extends CopyLimits {
  /** What the stream is known by when its address changes, see `hlsSegmentCacheKeyForExercise`. */
  cacheKey?: string | null;
  /** Stores the beginning of a stream that isn't on the device yet. */
  download?: boolean;
  /** Lifetime of a new copy; 45 minutes without it. */
  maxAgeMs?: number;
}

export type HlsStream = string | { url: string | null | undefined; cacheKey?: string | null };

const DEFAULT_MAX_AGE_MS = 2_700_000;
const SHORTEST_MAX_AGE_MS = 60_000;

/** Copies that are being made, by entry key: everybody who asks meanwhile waits for the same one. */
const running = new Map<string, Promise<HlsCacheEntry | null>>();

/**
 * The address to play a stream from: its beginning on this device, which goes on with the remote rest, or else the
 * remote address. What fails on the way to a copy never reaches the caller.
 */
export async function getCachedHlsUri(
  address: string | null | undefined,
  options: HlsCacheOptions = {},
): Promise<string | null> {
  if (!address) return null;
  if (!isRemoteAddress(address)) return address;
  const wasCleared = watchClearing();
  const identity = options.cacheKey || address;
  const key = await entryKeyOf(identity);
  const entry =
    (await findEntry(key, address, options.cacheKey)) ?? (options.download ? await build(key, address, options) : null);
  if (!entry || !(await canPlayFiles()) || wasCleared()) return address;
  rememberUri(identity, entry);
  return entry.localMasterUri;
}

const canPlayFiles = () =>
  files.ready().then(
    () => true,
    () => false,
  );

async function findEntry(key: string, address: string, cacheKey?: string | null): Promise<HlsCacheEntry | null> {
  const entries = await hlsIndex.read();
  const own = entries[key];
  if (own && (await isUsable(own))) return own;
  // The same exercise under another address or version.
  const exerciseId = exerciseIdOf(address) ?? cacheKey?.split(':')[0];
  if (!exerciseId) return null;
  for (const entry of Object.values(entries)) {
    if (entry !== own && exerciseIdOf(entry.remoteMasterUrl) === exerciseId && (await isUsable(entry))) return entry;
  }
  return null;
}

async function isUsable(entry: HlsCacheEntry): Promise<boolean> {
  if (isExpired(entry)) {
    forgetUris([entry]);
    await removeFolder(entry.dirUri);
    await forgetEntries([entry]);
    return false;
  }
  if (!(await fileExists(entry.localMasterUri))) {
    // The system may empty the folder. A new copy takes the entry's place.
    forgetUris([entry]);
    return false;
  }
  const use = hlsIndex.change((entries) => {
    const current = entries[entry.cacheKey];
    if (current?.createdAt === entry.createdAt) entries[entry.cacheKey] = { ...current, lastAccessed: Date.now() };
  });
  // The video can start already, whether this succeeds or not.
  use.catch(() => {});
  return true;
}

function build(key: string, address: string, options: HlsCacheOptions): Promise<HlsCacheEntry | null> {
  const started = running.get(key);
  if (started) return started;
  const result = storeCopy(key, address, options).finally(() => running.delete(key));
  running.set(key, result);
  return result;
}

async function storeCopy(key: string, address: string, options: HlsCacheOptions): Promise<HlsCacheEntry | null> {
  const wasCleared = watchClearing();
  if (!(await mayStoreMedia())) return null;
  const dirUri = `${HLS_FOLDER}${key}/`;
  await removeFolder(dirUri);
  await files.makeFolder(dirUri);
  try {
    const copy = await buildLocalCopy(address, dirUri, options);
    const now = Date.now();
    const maxAge = Math.max(SHORTEST_MAX_AGE_MS, Math.floor(options.maxAgeMs ?? DEFAULT_MAX_AGE_MS));
    const entry: HlsCacheEntry = {
      cacheKey: key,
      remoteMasterUrl: address,
      dirUri,
      ...copy,
      createdAt: now,
      lastAccessed: now,
      expiresAt: now + maxAge,
    };
    await hlsIndex.change((entries) => {
      // The folder may have been emptied under it, and the cache be the next viewer's by now.
      if (!wasCleared()) entries[key] = entry;
    });
    if (wasCleared()) {
      await removeFolder(dirUri);
      return null;
    }
    await enforceHlsSegmentCacheLimit(undefined, [key]);
    return entry;
  } catch (error) {
    console.warn('HLS segment cache failed', address.split('?')[0], error);
    await removeFolder(dirUri);
    return null;
  }
}

/** Stores the beginnings of streams that will soon be played. */
export async function prefetchHlsSegmentCache(
  streams: readonly HlsStream[],
  { concurrency = 3, ...options }: HlsCacheOptions & { concurrency?: number } = {},
): Promise<void> {
  const wanted = new Map<string, { url: string; cacheKey?: string | null }>();
  for (const stream of streams) {
    const { url, cacheKey = null } = typeof stream === 'string' ? { url: stream } : stream;
    if (!url || !isRemoteAddress(url)) continue;
    const identity = cacheKey || url;
    if (!wanted.has(identity)) wanted.set(identity, { url, cacheKey });
  }
  await inParallel([...wanted.values()], Math.max(1, Math.floor(concurrency)), ({ url, cacheKey }) =>
    getCachedHlsUri(url, { ...options, cacheKey, download: true }),
  );
}

/**
 * Tidies the cache in a quiet moment. Beside keeping to the limit it removes folders that the index doesn't know, as a copy leaves them
 * that was broken off: nothing else would ever find them.
 */
export async function tidyHlsSegmentCache(): Promise<void> {
  const names = await files.list(HLS_FOLDER);
  const entries = await hlsIndex.read();
  for (const name of names) {
    if (!entries[name] && !running.has(name)) await removeFolder(`${HLS_FOLDER}${name}/`);
  }
  await enforceHlsSegmentCacheLimit();
}
