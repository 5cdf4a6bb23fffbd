import { useEffect, useState } from 'react';

import { recallFile } from '@/core/media/foundFiles';
import { getCachedMediaUri } from '@/core/media/mediaCache';
import { isRemoteAddress } from '@/core/media/remoteAddress';

const start = (address: string | null) => ({ address, uri: (address && recallFile(address)?.file) ?? address });

/**
 * The address to show a picture from: its file on this device where that is known, or else the remote one until the
 * file is found. With `download` a missing file is fetched as well, for the next time the picture shows.
 */
export function useCachedMediaUri(
  given: string | null | undefined,
  { download = false }: { download?: boolean } = {},
): string | null {
  const address = given || null;
  const [shown, setShown] = useState(() => start(address));
  if (shown.address !== address) setShown(start(address));

  useEffect(() => {
    if (!address || recallFile(address)?.isSure) return;
    let isWanted = true;
    getCachedMediaUri(address).then(
      (found) => {
        const uri = found && !isRemoteAddress(found) ? found : address;
        if (isWanted) setShown((before) => (before.uri === uri ? before : { address, uri }));
      },
      () => {},
    );
    if (download) getCachedMediaUri(address, { download: true }).catch(() => {});
    return () => {
      isWanted = false;
    };
  }, [address, download]);

  return shown.address === address ? shown.uri : address;
}
