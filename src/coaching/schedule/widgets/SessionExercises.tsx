/*
 * Shows how many exercises a session has on a line that unfolds into the list, with a button to
 * add one. Whether it is open is the only state kept here; the exercises come from the parent, and
 * adding, editing and removing are passed back to it. While the ids in the list have just changed,
 * the rows are held still.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { color, radius, size, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { PillButton } from '@/shell/widgets/buttons/PillButton';
import { StillView } from '@/shell/widgets/press/StillView';
import { Touchable } from '@/shell/widgets/Touchable';

import type { SessionExercise } from '../../sessionRecords';
import { ExerciseRow } from './ExerciseRow';

export interface SessionExercisesProps {
  exercises: readonly SessionExercise[];
  onAddExercise(): void;
  onEditExercise(exercise: SessionExercise): void;
  onRemoveExercise(exerciseId: string): void;
}

/**
 * Created once outside the component, so each render passes the same object.
 */
const addLook = { ground: 'transparent', ink: 'accent' } as const;

/** What the client will do, folded away until the coach wants to see it. */
export function SessionExercises({ exercises, ...on }: SessionExercisesProps) {
  // Belongs to this mounted component: it starts folded, and stays as it is when the exercises
  // change.
  const [isOpen, setIsOpen] = useState(false);
  // Serves both as the visible title and as the toggle's spoken label, which is why the visible
  // copy is hidden from screen readers.
  const title = exercises.length === 0 ? 'No exercises' : countOf(exercises.length, 'exercise');
  // Where one goes, the next one moves under the finger.
  const isSettling = useIsSettling(exercises.map(({ id }) => id).join());
  // The order inside the head matters. The toggle comes first and fills the line, so the "Add"
  // button drawn after it lies on top and takes its own taps. Putting the toggle last would cover
  // the button.
  return (
    <View style={styles.part}>
      <View style={styles.head}>
        {/* The whole line opens and closes, but for the button on it. */}
        <Touchable
          role="button"
          aria-label={title}
          aria-expanded={isOpen}
          onPress={() => setIsOpen(!isOpen)}
          style={styles.toggle}
        />
        <View aria-hidden style={styles.title}>
          <Icon name="dumbbell" size={size.iconMedium} color="muted" />
          <AppText type="bodyStrong">{title}</AppText>
        </View>
        <PillButton
          label="Add"
          name="Add exercise"
          icon="plus"
          look={addLook}
          height={size.buttonSmall}
          type="actionSmall"
          side={space.m}
          onPress={on.onAddExercise}
        />
        <View style={styles.chevron}>
          <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} color="muted" />
        </View>
      </View>
      {isOpen && exercises.length === 0 && (
        <AppText type="small" color="muted" style={styles.none}>
          Tap "Add" to assign exercises to this session
        </AppText>
      )}
      {isOpen && (
        <StillView isStill={isSettling}>
          {exercises.map((exercise) => (
            <ExerciseRow
              key={exercise.id}
              ex={exercise}
              onEdit={() => on.onEditExercise(exercise)}
              onRemove={() => on.onRemoveExercise(exercise.id)}
            />
          ))}
        </StillView>
      )}
    </View>
  );
}

/**
 * The title and the chevron are drawn over the toggle too, so they need pointerEvents 'none' to
 * let taps through to it. Without that, pressing the text or the icon would open nothing.
 */
const styles = StyleSheet.create({
  part: { borderTopWidth: 1, borderColor: color.divider },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 52, marginBottom: -space.s },
  toggle: { position: 'absolute', inset: 0, borderRadius: radius.inner },
  title: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, pointerEvents: 'none' },
  chevron: { pointerEvents: 'none' },
  none: { paddingVertical: space.s },
});
