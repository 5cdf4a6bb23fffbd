import { StyleSheet, View, type ViewStyle } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { ExerciseProcessingStatus } from '../processing';
import { AdaptiveExerciseMedia } from './AdaptiveExerciseMedia';
import { ExerciseProcessingBadge } from './ExerciseProcessingBadge';

export interface ExercisePosterProps {
  name?: string;
  picture?: string | null;
  /** A second line. */
  note?: string | null;
  processingStatus?: ExerciseProcessingStatus;
}

/** How an exercise looks in every grid: its picture, with its name on it. */
export function ExercisePoster({ name, picture, note, processingStatus }: ExercisePosterProps) {
  return (
    <View style={styles.poster}>
      <AdaptiveExerciseMedia imageSource={picture} coverAspectThreshold={0.85} style={styles.media} />
      <ExerciseProcessingBadge exercise={{ processingStatus }} style={styles.badge} />
      <View style={styles.caption}>
        <AppText numberOfLines={1} style={styles.name}>
          {name}
        </AppText>
        {!!note && (
          <AppText type="caption" color="soft" numberOfLines={2}>
            {note}
          </AppText>
        )}
      </View>
    </View>
  );
}

const fade = `linear-gradient(to top, ${color.scrim} 50%, ${color.transparent})`;

const styles = StyleSheet.create({
  poster: {
    aspectRatio: 0.8,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.tile,
    backgroundColor: color.card,
  },
  media: { position: 'absolute', inset: 0 },
  badge: { position: 'absolute', top: space.s, left: space.s },
  caption: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: space.xl,
    paddingHorizontal: 10,
    paddingBottom: space.s,
    // By the phone's name for it and by the browser's.
    experimental_backgroundImage: fade,
    backgroundImage: fade,
  } as ViewStyle,
  name: { fontWeight: '700' },
});
