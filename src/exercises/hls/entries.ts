import { createCacheIndex } from '@/core/media/cacheIndex';
import { files } from '@/native/files';

export interface HlsCacheEntry {
  /** The entry's key in the index and the name of its folder. */
  cacheKey: string;
  remoteMasterUrl: string;
  localMasterUri: string;
  /** Ends with "/". */
  dirUri: string;
  /** Bytes on the device. */
  size: number;
  /** Media segments on the device, over all variants. */
  segmentCount: number;
  variantCount: number;
  /** Epoch milliseconds, like `lastAccessed` and `expiresAt`. */
  createdAt: number;
  lastAccessed: number;
  expiresAt: number;
}

export const HLS_FOLDER = `${files.cacheFolder}trenix-hls-segment-cache/`;

export const hlsIndex = createCacheIndex<HlsCacheEntry>('@trenix:hls-segment-cache-index:v3');

export const isExpired = ({ expiresAt }: HlsCacheEntry): boolean => expiresAt <= Date.now();

/** A folder that stays although it should go costs room and nothing else. */
export const removeFolder = (uri: string): Promise<void> => files.delete(uri).catch(() => {});

export const fileExists = (uri: string): Promise<boolean> =>
  files.info(uri).then(
    ({ exists }) => exists,
    () => false,
  );

/** Removes entries unless something newer has taken their place meanwhile. */
export const forgetEntries = (gone: readonly HlsCacheEntry[]): Promise<void> =>
  hlsIndex.change((entries) => {
    for (const { cacheKey, createdAt } of gone)
      if (entries[cacheKey]?.createdAt === createdAt) delete entries[cacheKey];
  });

/** The size of all files in a folder; 0 when it can't be read. */
export async function measureFolder(folder: string): Promise<number> {
  try {
    const sizes = (await files.list(folder)).map(async (name) => {
      const { exists, size } = await files.info(folder + name);
      return size ?? (exists ? measureFolder(`${folder}${name}/`) : 0);
    });
    return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
  } catch {
    return 0;
  }
}
