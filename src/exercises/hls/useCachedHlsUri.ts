import { useEffect, useState } from 'react';

import { isRemoteAddress } from '@/core/media/remoteAddress';

import { knownUri } from './knownUris';
import { getCachedHlsUri, type HlsCacheOptions } from './segmentCache';

/** A video that takes longer to be looked for starts from its remote address. */
const LONGEST_SEARCH_MS = 350;

/**
 * The address to play a stream from, null while its beginning is still being looked for on the device. With `download`
 * a stream that isn't there is stored as well, and its address follows as soon as that is done.
 */
export function useCachedHlsUri(
  address: string | null | undefined,
  options: Omit<HlsCacheOptions, 'maxAgeMs'> = {},
): string | null {
  const { cacheKey, download, segmentLimit, variantLimit, variantConcurrency } = options;
  const identity = cacheKey || address || '';
  const [found, setFound] = useState<{ address: string; identity: string; uri: string }>();

  useEffect(() => {
    if (!address || !isRemoteAddress(address)) return;
    let isWanted = true;
    const play = (uri: string | null) => {
      if (isWanted) setFound({ address, identity, uri: uri ?? address });
    };
    const timer = knownUri(identity) ? undefined : setTimeout(() => play(address), LONGEST_SEARCH_MS);
    const limits = { cacheKey, segmentLimit, variantLimit, variantConcurrency };
    const find = async () => {
      const uri = await getCachedHlsUri(address, limits).catch(() => address);
      clearTimeout(timer);
      play(uri);
      if (download && uri === address) play(await getCachedHlsUri(address, { ...limits, download }));
    };
    find().catch(() => {});
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [address, identity, cacheKey, download, segmentLimit, variantLimit, variantConcurrency]);

  if (!address) return null;
  if (!isRemoteAddress(address)) return address;
  if (found?.address === address && found.identity === identity) return found.uri;
  return knownUri(identity);
}
