import { mediaCacheKeyForUrl } from './cacheKey';
import { measure, mediaIndex, removeFile, type MediaCacheEntry } from './mediaIndex';

type Entries = Readonly<Record<string, MediaCacheEntry>>;

const isOf = (key: string, address: string | undefined) =>
  // Only earlier versions kept plain addresses, and taking every key apart would cost a large cache much time.
  address !== undefined && /^https?:/i.test(address) && mediaCacheKeyForUrl(address) === key;

/**
 * Earlier versions kept a picture under its whole address, so each new signature stored it again. The file that was
 * used last becomes the one of this key and the others go. Gives the file's address.
 */
export async function adoptEarlierEntry(key: string, entries: Entries): Promise<string | null> {
  const matches = Object.entries(entries).filter(
    ([name, entry]) => name !== key && (isOf(key, name) || isOf(key, entry.remoteUrl)),
  );
  if (matches.length === 0) return null;

  let adopted: MediaCacheEntry | undefined;
  for (const [, entry] of matches) {
    const size = await measure(entry);
    if (size === null || (adopted && (adopted.lastAccessed ?? 0) >= (entry.lastAccessed ?? 0))) continue;
    adopted = { ...entry, remoteUrl: key, size };
  }
  await mediaIndex
    .change((current) => {
      const isStillThere = matches.some(([name]) => name in current);
      for (const [name] of matches) delete current[name];
      if (adopted && isStillThere) current[key] = { ...adopted, lastAccessed: Date.now() };
    })
    .catch(() => {});
  for (const [, { localUri }] of matches) if (localUri !== adopted?.localUri) await removeFile(localUri);
  return adopted?.localUri ?? null;
}
