import { useEffect, useState } from 'react';

import { getCachedMediaUri } from '@/core/media/mediaCache';
import { isRemoteAddress } from '@/core/media/remoteAddress';

/**
 * The address to show a picture from: the remote one at first, and its file on this device as soon as that is found.
 * With `download` a missing file is fetched as well, for the next time the picture shows.
 */
export function useCachedMediaUri(
  address: string | null | undefined,
  { download = false }: { download?: boolean } = {},
): string | null {
  const [found, setFound] = useState<{ address: string; file: string }>();

  useEffect(() => {
    if (!address) return;
    let isWanted = true;
    getCachedMediaUri(address).then(
      (uri) => {
        if (isWanted) setFound(uri && !isRemoteAddress(uri) ? { address, file: uri } : undefined);
      },
      () => {},
    );
    if (download) getCachedMediaUri(address, { download: true }).catch(() => {});
    return () => {
      isWanted = false;
    };
  }, [address, download]);

  if (!address) return null;
  return found?.address === address ? found.file : address;
}
