import { memo } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { isExercisePending } from '../processing';
import type { Exercise } from '../records';
import { AdaptiveExerciseMedia } from './AdaptiveExerciseMedia';
import { ExerciseProcessingBadge } from './ExerciseProcessingBadge';

export interface ExerciseCardProps {
  exercise: Exercise;
  onPress(exercise: Exercise): void;
  onLongPress(exercise: Exercise): void;
}

const LONG_PRESS_MS = 350;

/** What the processing did to the video, for as long as that can't be played. */
function processingNote(exercise: Exercise): string | null {
  if (isExercisePending(exercise)) return 'Video still processing';
  if (exercise.processingStatus === 'failed') return exercise.processingError || 'Video processing failed';
  return null;
}

export const ExerciseCard = memo(function ExerciseCard({ exercise, onPress, onLongPress }: ExerciseCardProps) {
  const note = processingNote(exercise);
  return (
    <Touchable
      role="button"
      aria-label={[exercise.name, note].filter(Boolean).join(', ')}
      onPress={() => onPress(exercise)}
      onLongPress={() => onLongPress(exercise)}
      delayLongPress={LONG_PRESS_MS}
      style={styles.card}
    >
      <AdaptiveExerciseMedia
        imageSource={exercise.previewGifUrl ?? exercise.thumbnailUrl}
        coverAspectThreshold={0.85}
        style={styles.media}
      />
      <ExerciseProcessingBadge exercise={exercise} style={styles.badge} />
      <View style={styles.caption}>
        <AppText numberOfLines={1} style={styles.name}>
          {exercise.name}
        </AppText>
        {note && (
          <AppText type="caption" color="soft" numberOfLines={2}>
            {note}
          </AppText>
        )}
      </View>
    </Touchable>
  );
});

const fade = `linear-gradient(to top, ${color.scrim}, ${color.transparent})`;

const styles = StyleSheet.create({
  card: {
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
