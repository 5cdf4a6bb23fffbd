import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Tag } from '@/shell/widgets/signs/Tag';
import type { Ink } from '@/shell/widgets/look/ink';

import { getExerciseProcessingLabel, normalizeExerciseProcessingStatus } from '../processing';

export interface ExerciseProcessingBadgeProps {
  exercise: object | null | undefined;
  style?: StyleProp<ViewStyle>;
}

const inks = { pending: 'soft', processing: 'accent', failed: 'bad' } satisfies Record<string, Ink>;

/** Says how far the server is with an exercise's video, until that is ready. */
export function ExerciseProcessingBadge({ exercise, style }: ExerciseProcessingBadgeProps) {
  const status = normalizeExerciseProcessingStatus(exercise);
  if (status === 'ready') return null;
  return (
    <View style={[styles.badge, style]}>
      <Tag label={getExerciseProcessingLabel(status)} color={inks[status]} />
    </View>
  );
}

const styles = StyleSheet.create({ badge: { alignSelf: 'flex-start' } });
