/*
 * A row to choose a video with, which also shows the one that is chosen. It keeps nothing itself:
 * the owner opens the choice in `onPress` and passes the result back as `name`.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

export interface VideoRowProps {
  /** The chosen video's name; empty while there is none. */
  name: string;
  disabled: boolean;
  onPress(): void;
}

/**
 * The name alone decides between the two looks. An empty one gives the plus sign and "Pick a video
 * *", while "squat.mp4" gives the check sign, "Change video" and "Selected: squat.mp4".
 */
export function VideoRow({ name, disabled, onPress }: VideoRowProps) {
  return (
    <Touchable role="button" disabled={disabled} onPress={onPress} style={styles.row}>
      <View style={styles.sign}>
        <Icon name={name ? 'video-check-outline' : 'video-plus-outline'} color="accent" />
      </View>
      <View style={styles.texts}>
        <AppText type="bodyStrong">{name ? 'Change video' : 'Pick a video *'}</AppText>
        <AppText type="caption" color="soft" numberOfLines={1}>
          {name ? `Selected: ${name}` : 'Choose from your library'}
        </AppText>
      </View>
    </Touchable>
  );
}

/**
 * `texts` takes the width that the sign leaves, within which a long name is cut to its one line.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.field },
  sign: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.inner,
    backgroundColor: color.accentGround,
  },
  texts: { flex: 1 },
});
