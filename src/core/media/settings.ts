import { files } from '@/native/files';
import { keyValue } from '@/native/keyValue';

import { inTurn } from '../inTurn';

const STORAGE_KEY = '@trenix:media-cache-settings:v1';

export const DEFAULT_MEDIA_CACHE_MAX_BYTES = 943_718_400;
/** A nearly full device keeps its room for other things. */
const LEAST_FREE_BYTES = 838_860_800;

export interface MediaCacheSettings {
  /** The size limit of the pictures, and that of the videos. */
  maxBytes: number;
  /** Without it nothing new is stored. */
  autoPrefetch: boolean;
  wifiOnly: boolean;
}

async function readStored(): Promise<Partial<MediaCacheSettings>> {
  try {
    return (JSON.parse((await keyValue.getItem(STORAGE_KEY)) ?? '{}') as Partial<MediaCacheSettings> | null) ?? {};
  } catch {
    return {};
  }
}

export async function getMediaCacheSettings(): Promise<MediaCacheSettings> {
  const { maxBytes, autoPrefetch, wifiOnly } = await readStored();
  return {
    maxBytes: maxBytes || DEFAULT_MEDIA_CACHE_MAX_BYTES,
    autoPrefetch: autoPrefetch !== false,
    wifiOnly: wifiOnly !== false,
  };
}

/** Stores the change alone. `saveMediaCacheSettings` also makes the cache keep to it. */
export function storeMediaCacheSettings(change: Partial<MediaCacheSettings>): Promise<MediaCacheSettings> {
  return inTurn(STORAGE_KEY, async () => {
    const settings = { ...(await getMediaCacheSettings()), ...change };
    await keyValue.setItem(STORAGE_KEY, JSON.stringify(settings));
    return settings;
  });
}

/** Free bytes on the device; null when it doesn't tell. */
export const freeDiskBytes = (): Promise<number | null> => files.freeSpace().catch(() => null);

/** Whether pictures and videos may be stored on the device now. */
export async function mayStoreMedia(): Promise<boolean> {
  if (!(await getMediaCacheSettings()).autoPrefetch) return false;
  const free = await freeDiskBytes();
  return free === null || free >= LEAST_FREE_BYTES;
}
