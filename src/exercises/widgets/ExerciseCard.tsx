import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { radius } from '@/shell/theme';
import { Touchable } from '@/shell/widgets/Touchable';

import { isExercisePending } from '../processing';
import type { Exercise } from '../records';
import { ExercisePoster } from './ExercisePoster';

export interface ExerciseCardProps {
  exercise: Exercise;
  onPress(exercise: Exercise): void;
  onLongPress?(exercise: Exercise): void;
}

const LONG_PRESS_MS = 350;

/** What the processing did to the video, for as long as that can't be played. */
function processingNote(exercise: Exercise): string | null {
  if (isExercisePending(exercise)) return 'Video still processing';
  if (exercise.processingStatus === 'failed') return exercise.processingError || 'Video processing failed';
  return null;
}

export const ExerciseCard = memo(function ExerciseCard({ exercise, onPress, onLongPress }: ExerciseCardProps) {
  const { name, previewGifUrl, thumbnailUrl, processingStatus } = exercise;
  const note = processingNote(exercise);
  return (
    <Touchable
      role="button"
      aria-label={[name, note].filter(Boolean).join(', ')}
      onPress={() => onPress(exercise)}
      onLongPress={onLongPress && (() => onLongPress(exercise))}
      delayLongPress={LONG_PRESS_MS}
      style={styles.touch}
    >
      <ExercisePoster
        name={name}
        picture={previewGifUrl ?? thumbnailUrl}
        standIn={thumbnailUrl}
        note={note}
        processingStatus={processingStatus}
      />
    </Touchable>
  );
});

const styles = StyleSheet.create({ touch: { borderRadius: radius.tile } });
