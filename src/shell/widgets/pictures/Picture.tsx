import { StyleSheet } from 'react-native';
import { Image } from 'expo-image';

import type { PictureProps } from './Picture.types';

/** A picture, moving or not, that fills what it lies in. */
export const Picture = ({ source, fit, isHidden, blurRadius, onLoad, onError }: PictureProps) => (
  <Image
    source={source}
    contentFit={fit}
    blurRadius={blurRadius}
    style={[styles.picture, isHidden && styles.hidden]}
    onLoad={(event) => onLoad?.(event.source)}
    onError={onError}
  />
);

const styles = StyleSheet.create({
  picture: { position: 'absolute', inset: 0 },
  hidden: { opacity: 0 },
});
