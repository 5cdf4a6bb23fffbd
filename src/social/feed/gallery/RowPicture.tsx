import { useState } from 'react';

import { recallFile } from '@/core/media/foundFiles';
import { getCachedMediaUri } from '@/core/media/mediaCache';
import { Picture } from '@/shell/widgets/pictures/Picture';

const nothing = () => {};

export interface RowPictureProps {
  address: string;
  fit: 'cover' | 'contain';
  /** Neither the net nor the device has it. */
  onError(): void;
}

/**
 * A picture in a row of a long list. It comes from the net, and from the device only where the net fails: to look there
 * first would cost each row more than the row itself.
 */
export function RowPicture({ address, fit, onError }: RowPictureProps) {
  const [found, setFound] = useState({ address: '', uri: '' });
  const uri = found.address === address ? found.uri : (recallFile(address)?.file ?? address);
  const lookOnDevice = async () => {
    const stored = await getCachedMediaUri(address);
    if (stored && stored !== uri) setFound({ address, uri: stored });
    else onError();
  };
  return <Picture canWait source={{ uri }} fit={fit} onLoad={nothing} onError={() => void lookOnDevice()} />;
}
