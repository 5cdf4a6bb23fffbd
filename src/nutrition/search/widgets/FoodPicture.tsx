/*
 * Shows a picture in a fixed square, or an icon when there is no address or the picture could not
 * be loaded.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { color, radius, size } from '@/shell/theme';
import { Icon, type IconName } from '@/shell/widgets/Icon';

interface FoodPictureProps {
  /** Empty for none. */
  uri?: string;
  /** Where there is no picture. */
  icon?: IconName;
}

export function FoodPicture({ uri, icon = 'food' }: FoodPictureProps) {
  // Holds the address that failed rather than a flag, so when a list reuses the row for another
  // food, the new picture gets a try of its own.
  const [missing, setMissing] = useState('');
  return (
    <View style={styles.place}>
      {uri && uri !== missing ? (
        <Image source={{ uri }} onError={() => setMissing(uri)} style={styles.picture} />
      ) : (
        <Icon name={icon} size={size.iconMedium} color="muted" />
      )}
    </View>
  );
}

/**
 * Hiding the overflow is what rounds the corners of the image too.
 */
const styles = StyleSheet.create({
  place: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.inner,
    backgroundColor: color.control,
    overflow: 'hidden',
  },
  picture: { width: '100%', height: '100%' },
});
