import { files } from '@/native/files';

import { secureRandomUuid } from '../installation';
import { rememberViewer } from '../session/viewer';
import { extensionOf, mediaCacheKeyForUrl } from './cacheKey';
import { downloadCacheFile } from './download';
import { adoptEarlierEntry } from './earlierEntries';
import { recallFile, rememberFile } from './foundFiles';
import { isUnchanged, MEDIA_FOLDER, measure, mediaIndex, removeFile } from './mediaIndex';
import { isRemoteAddress } from './remoteAddress';
import { getMediaCacheSettings, mayStoreMedia } from './settings';
import { sha256Hex } from './sha256Hex';
import { enforceMediaCacheLimit } from './upkeep';

/** Pictures that are being looked for and fetched, by key: everybody who asks meanwhile waits for the same file. */
const running = new Map<string, Promise<string | null>>();

/**
 * The address to show a picture from: its file on this device, or else the remote address. With `download` a missing
 * file is fetched first. Never rejects.
 */
export async function getCachedMediaUri(
  address: string | null | undefined,
  { download = false }: { download?: boolean } = {},
): Promise<string | null> {
  if (!address) return null;
  if (!isRemoteAddress(address)) return address;
  const key = mediaCacheKeyForUrl(address);
  const file = await (download ? findOrFetch(address, key) : find(key));
  if (!file || !(await canShowFiles())) return address;
  rememberFile(address, file);
  return file;
}

const canShowFiles = () =>
  files.ready().then(
    () => true,
    () => false,
  );

/** Stores pictures that will soon be shown, one after another. */
export async function prefetchMediaCache(
  addresses: readonly (string | null | undefined)[],
  { limit }: { limit?: number } = {},
): Promise<void> {
  const isCurrent = rememberViewer();
  if (!(await getMediaCacheSettings()).autoPrefetch) return;
  const first = new Map<string, string>();
  for (const address of addresses) {
    if (!address || !isRemoteAddress(address)) continue;
    const key = mediaCacheKeyForUrl(address);
    if (!first.has(key)) first.set(key, address);
  }
  for (const address of [...first.values()].slice(0, limit)) {
    if (!isCurrent()) return;
    if (!recallFile(address)?.isSure) await getCachedMediaUri(address, { download: true });
  }
}

async function find(key: string): Promise<string | null> {
  const entries = await mediaIndex.read();
  const entry = entries[key];
  const size = entry ? await measure(entry) : null;
  if (!entry || size === null) return adoptEarlierEntry(key, entries);
  const use = mediaIndex.change((current) => {
    if (isUnchanged(current[key], entry)) current[key] = { ...entry, remoteUrl: key, size, lastAccessed: Date.now() };
  });
  // The picture can be shown already, whether this succeeds or not.
  use.catch(() => {});
  return entry.localUri;
}

function findOrFetch(address: string, key: string): Promise<string | null> {
  const started = running.get(key);
  if (started) return started;
  const isCurrent = rememberViewer();
  const result = find(key)
    .then(async (found) => found ?? ((await mayStoreMedia()) ? fetchPicture(address, key, isCurrent) : null))
    .finally(() => running.delete(key));
  running.set(key, result);
  return result;
}

async function fetchPicture(address: string, key: string, isCurrent: () => boolean): Promise<string | null> {
  try {
    await files.makeFolder(MEDIA_FOLDER);
    const file = `${MEDIA_FOLDER}${await sha256Hex(key)}${extensionOf(address, '.bin')}`;
    // Another tab may be fetching the same picture.
    const unfinished = `${file}.${secureRandomUuid()}.tmp`;
    try {
      const size = await downloadCacheFile(address, unfinished, 'Media cache download');
      await removeFile(file);
      await files.move(unfinished, file);
      const now = Date.now();
      await mediaIndex.change((entries) => {
        // The cache may be the next viewer's by now.
        if (isCurrent()) entries[key] = { remoteUrl: key, localUri: file, size, createdAt: now, lastAccessed: now };
      });
    } catch (error) {
      await removeFile(unfinished);
      throw error;
    }
    if (!isCurrent()) {
      await removeFile(file);
      return null;
    }
    await enforceMediaCacheLimit(undefined, [key]);
    return file;
  } catch (error) {
    // The key and not the address, whose signature opens the picture to everybody.
    console.warn('Media cache download failed', key, error);
    return null;
  }
}

/**
 * For a quiet moment. Beside keeping to the limit it removes files that the index doesn't know, as a broken-off
 * download leaves them: nothing else would ever find them.
 */
export async function tidyMediaCache(): Promise<void> {
  const names = await files.list(MEDIA_FOLDER).catch(() => []);
  const known = new Set(Object.values(await mediaIndex.read()).map(({ localUri }) => localUri));
  for (const name of names) {
    // A file that is being stored isn't known yet either.
    if (running.size > 0) break;
    if (!known.has(MEDIA_FOLDER + name)) await removeFile(MEDIA_FOLDER + name);
  }
  await enforceMediaCacheLimit();
}
