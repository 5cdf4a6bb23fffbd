import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { isRemoteAddress } from '@/core/media/remoteAddress';
import { Eased } from '@/shell/widgets/look/Eased';
import { useCachedMediaUri } from '@/shell/widgets/pictures/useCachedMediaUri';

import { Picture } from '@/shell/widgets/pictures/Picture';
import type { PictureSize } from '@/shell/widgets/pictures/Picture.types';
import { videoFit } from './videoFit';

export interface FilmPosterProps {
  address: string | null | undefined;
  /** Lists have stored the small picture. It stands in while the large one comes over the network for the first time. */
  smallAddress: string | null | undefined;
  /** Stores the large picture for the next time. */
  download?: boolean;
  /** The film has a picture of its own. */
  isHidden?: boolean;
  /** As `videoFit` gets it for the film itself, so that both stand alike. */
  widestFilling?: number;
}

/** Lies over a film until its first frame is there. */
export function FilmPoster({ address, smallAddress, download, isHidden, widestFilling }: FilmPosterProps) {
  const picture = useCachedMediaUri(address, { download });
  const smallPicture = useCachedMediaUri(smallAddress);
  const isPictureHere = picture !== null && !isRemoteAddress(picture);
  /** The film will stand as its picture does, so that nothing jumps when it begins. */
  const [fit, setFit] = useState(videoFit());
  const shape = { fit, onLoad: (size: PictureSize) => setFit(videoFit(size, widestFilling)) };
  return (
    // The film may begin with another picture than the most telling one: it comes through this one.
    <Eased at={isHidden ? 1 : 0} opacity={[1, 0]} style={styles.poster}>
      {smallPicture && !isPictureHere && <Picture {...shape} source={{ uri: smallPicture }} blurRadius={8} />}
      {picture && <Picture {...shape} source={{ uri: picture }} />}
    </Eased>
  );
}

const styles = StyleSheet.create({
  // A blurred picture reaches beyond its place.
  poster: { position: 'absolute', inset: 0, overflow: 'hidden', pointerEvents: 'none' },
});
