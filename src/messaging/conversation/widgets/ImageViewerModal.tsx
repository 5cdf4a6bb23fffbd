/*
 * Lays one photo over the whole screen for as long as it is given a uri. A tap on the photo, the
 * round button and the layer's own close request all end in onClose; the parent then has to set
 * the uri to null, as nothing is hidden from within.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { Eased } from '@/shell/widgets/look/Eased';
import { Icon } from '@/shell/widgets/Icon';
import { TopLayer } from '@/shell/widgets/layers/TopLayer';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { ZoomableImage } from './ZoomableImage';

export interface ImageViewerModalProps {
  /** Visible exactly while there is one. */
  uri: string | null;
  onClose(): void;
}

/** One photo on the whole screen. */
export function ImageViewerModal({ uri, onClose }: ImageViewerModalProps) {
  // Stays above the early return, because hooks have to run in the same order with and without a
  // photo.
  const insets = useInsets();
  if (!uri) return null;
  // The key mounts a fresh ZoomableImage for another uri, so no state is carried over from the
  // last photo.
  return (
    <TopLayer label="Photo" onRequestClose={onClose}>
      <Eased at={1} enters="quad" opacity={[0, 1]} style={styles.screen}>
        <ZoomableImage key={uri} uri={uri} onTap={onClose} />
        <View style={[styles.close, { top: insets.top + 28 }]}>
          <Touchable role="button" aria-label="Close image" reach={12} onPress={onClose} style={styles.disc}>
            <Icon name="close" size={size.iconMedium} />
          </Touchable>
        </View>
      </Eased>
    </TopLayer>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.photoScrim },
  close: { position: 'absolute', right: space.l },
  disc: {
    alignItems: 'center',
    justifyContent: 'center',
    width: size.headerButton,
    height: size.headerButton,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
});
