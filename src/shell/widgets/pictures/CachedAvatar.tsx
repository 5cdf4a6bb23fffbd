import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { color } from '../../theme';
import { AppText } from '../AppText';
import { Icon } from '../Icon';
import { Picture } from './Picture';
import { useCachedMediaUri } from './useCachedMediaUri';

export interface CachedAvatarProps {
  uri?: string | null;
  /** The circle's diameter. */
  size: number;
  /** Whose picture it is. */
  label?: string | null;
  style?: StyleProp<ViewStyle>;
  /** Keeps the picture on the device for the next time. */
  download?: boolean;
}

/** Somebody's picture, or the first letter of their name where there is none. */
export function CachedAvatar({ uri, size, label, style, download = true }: CachedAvatarProps) {
  const shown = useCachedMediaUri(uri, { download });
  return (
    <View
      role="img"
      aria-label={label ? `${label} profile picture` : 'Profile picture'}
      style={[styles.disc, { width: size, height: size, borderRadius: size / 2 }, style]}
    >
      {shown ? (
        // A new address is a new try.
        <Photo key={shown} uri={shown} size={size} label={label} />
      ) : (
        <Initial size={size} label={label} />
      )}
    </View>
  );
}

function Photo({ uri, ...initial }: { uri: string; size: number; label?: string | null }) {
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) return <Initial {...initial} />;
  return <Picture source={{ uri }} fit="cover" onError={() => setHasFailed(true)} />;
}

function Initial({ size, label }: { size: number; label?: string | null }) {
  const letter = label?.match(/[\p{L}\p{N}]/u)?.[0];
  if (!letter) return <Icon name="account" size={size * 0.6} color="accent" />;
  return (
    <AppText type="figureS" color="accent" allowFontScaling={false} style={{ fontSize: size * 0.48, lineHeight: size }}>
      {letter.toUpperCase()}
    </AppText>
  );
}

const styles = StyleSheet.create({
  disc: {
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.outline,
    backgroundColor: color.control,
  },
});
