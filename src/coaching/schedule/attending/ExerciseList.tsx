/*
 * Shows a head with the number of planned exercises, which folds a numbered list of them in and
 * out. It keeps no state: the caller holds isOpen and changes it in onToggle. Each line gives the
 * name, the targets and, if there is one, the coach's note.
 */
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { SessionExercise } from '../../sessionRecords';
import { targetsOf } from '../exerciseTexts';

/**
 * Whoever renders this must flip isOpen when onToggle is called, or the press changes nothing.
 */
export interface ExerciseListProps {
  exercises: readonly SessionExercise[];
  isOpen: boolean;
  onToggle(): void;
}

/** What the coach has planned, folded away until the client wants to see it. */
export function ExerciseList({ exercises, isOpen, onToggle }: ExerciseListProps) {
  // Without exercises the head goes too, so nobody unfolds an empty list.
  if (exercises.length === 0) return null;
  return (
    <View>
      <Touchable role="button" aria-expanded={isOpen} onPress={onToggle} style={styles.head}>
        <Icon name="dumbbell" size={size.iconSmall} color="muted" />
        <AppText type="small" color="soft" style={styles.title}>
          {countOf(exercises.length, 'exercise')} planned
        </AppText>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} color="muted" />
      </Touchable>
      {isOpen && exercises.map((exercise, index) => <Line key={exercise.id} exercise={exercise} place={index + 1} />)}
    </View>
  );
}

/**
 * The place counts from 1, so index 0 shows as 1, and follows the order of the array. The !! turns
 * an empty note into false; the empty string itself would land in the View, and React Native wants
 * strings inside a Text.
 */
const Line = ({ exercise, place }: { exercise: SessionExercise; place: number }) => (
  <View style={styles.line}>
    <AppText type="small" color="muted" style={styles.place}>
      {place}
    </AppText>
    <View style={styles.texts}>
      <AppText type="bodyStrong">{exercise.displayName}</AppText>
      <AppText type="caption" color="muted">
        {targetsOf(exercise)}
      </AppText>
      {!!exercise.coachNotes && (
        <AppText type="caption" color="soft" style={styles.notes}>
          {exercise.coachNotes}
        </AppText>
      )}
    </View>
  </View>
);

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: size.touch },
  title: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: space.s, paddingBottom: space.m },
  // Under the icon above.
  place: { width: size.iconSmall, textAlign: 'center' },
  texts: { flex: 1 },
  notes: { fontStyle: 'italic' },
});
