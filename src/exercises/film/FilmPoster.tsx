import { Image, StyleSheet, View } from 'react-native';

import { isRemoteAddress } from '@/core/media/remoteAddress';
import { useCachedMediaUri } from '@/shell/widgets/useCachedMediaUri';

export interface FilmPosterProps {
  address: string | null | undefined;
  /** Lists have stored this one. It stands in while the large one comes over the network for the first time. */
  smallAddress: string | null | undefined;
  /** Stores the large one for the next time. */
  download?: boolean;
  /** The film has a picture of its own. */
  isHidden?: boolean;
}

/** Lies over a film until its first frame is there. */
export function FilmPoster({ address, smallAddress, download, isHidden }: FilmPosterProps) {
  const picture = useCachedMediaUri(address, { download });
  const smallPicture = useCachedMediaUri(smallAddress);
  const isPictureHere = picture !== null && !isRemoteAddress(picture);
  return (
    <View style={[styles.filling, styles.poster, isHidden && styles.hidden]}>
      {smallPicture && !isPictureHere && (
        <Image source={{ uri: smallPicture }} blurRadius={8} resizeMode="cover" style={styles.filling} />
      )}
      {picture && <Image source={{ uri: picture }} resizeMode="cover" style={styles.filling} />}
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  poster: { pointerEvents: 'none' },
  hidden: { opacity: 0 },
});
