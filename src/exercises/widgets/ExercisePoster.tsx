import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { gradient } from '@/shell/widgets/look/gradient';

import type { ExerciseProcessingStatus } from '../processing';
import { AdaptiveExerciseMedia } from './AdaptiveExerciseMedia';
import { ExerciseProcessingBadge } from './ExerciseProcessingBadge';

export interface ExercisePosterProps {
  name?: string;
  picture?: string | null;
  /** Shows while a moving picture is on its way. */
  standIn?: string | null;
  /** A second line. */
  note?: string | null;
  processingStatus?: ExerciseProcessingStatus;
}

/** How an exercise looks in every grid: its picture, with its name on it. */
export function ExercisePoster({ name, picture, standIn, note, processingStatus }: ExercisePosterProps) {
  return (
    <View style={styles.poster}>
      <AdaptiveExerciseMedia imageSource={picture} standIn={standIn} coverAspectThreshold={0.85} style={styles.media} />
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
    ...gradient(`to top, ${color.scrim} 50%, ${color.transparent}`),
  },
  name: { fontWeight: '700' },
});
