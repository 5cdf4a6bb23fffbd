/*
 * Draws the top row of an exercise card: its icon, name, notes, set count and chevron. It keeps no
 * state of its own; the card passes `isOpen` in and hears of a press through `onToggle`. One
 * pressable lies beneath the whole row, and what is drawn over it lets touches through, except the
 * stepper that appears when `onChangeSetCount` is given.
 */
import { StyleSheet, View } from 'react-native';

import { sessionColor, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';
import { StepperFrame } from '@/exercises/sets/StepperFrame';

import { completedSets, type SessionExercise } from '../../sessionRecords';

interface CardHeadProps {
  exercise: SessionExercise;
  isCurrent: boolean;
  isOpen: boolean;
  onToggle(): void;
  /** Given to the coach, who changes the number of sets. */
  onChangeSetCount?(step: 1 | -1): void;
}

/** What the exercise is and how many of its sets are done. A tap beside the buttons folds the card. */
export function CardHead({ exercise, isCurrent, isOpen, onToggle, onChangeSetCount }: CardHeadProps) {
  const { displayName: name, coachNotes, sets, isCompleted } = exercise;
  // Shared by both layouts below: framed by the stepper for whoever may change the number, plain
  // for others. With 2 of 3 sets completed it reads 2/3.
  const count = (
    <AppText type="figureS" align="center" style={styles.figure}>
      {completedSets(exercise).length}/{sets}
    </AppText>
  );
  // The pressable has to stay the first child. It is positioned absolutely over the whole head, so
  // as a later sibling it would cover the stepper and take its presses. It holds no text, which is
  // why its label names the exercise.
  return (
    <View style={styles.head}>
      <Touchable
        role="button"
        aria-label={`${isOpen ? 'Fold' : 'Unfold'} ${name}`}
        aria-expanded={isOpen}
        onPress={onToggle}
        style={styles.whole}
      />
      <View style={styles.title}>
        {isCompleted ? (
          <Icon name="check-circle" color={sessionColor.completed} />
        ) : (
          <Icon name="dumbbell" color={isCurrent ? 'accent' : 'muted'} />
        )}
        <View style={styles.texts}>
          <AppText type="head" role="heading" aria-level={2}>
            {name}
          </AppText>
          {coachNotes !== '' && (
            <AppText type="small" color="soft" style={styles.notes}>
              {coachNotes}
            </AppText>
          )}
        </View>
      </View>
      {onChangeSetCount ? (
        <View style={styles.count}>
          <StepperFrame
            ground="control"
            decrease={{
              label: `Remove a set from ${name}`,
              disabled: sets <= 1,
              // Passes on a step, not a new total: the store adds it to the count it holds at that
              // moment and keeps the result at 1 or more.
              onPress: () => onChangeSetCount(-1),
            }}
            increase={{ label: `Add a set to ${name}`, disabled: false, onPress: () => onChangeSetCount(1) }}
          >
            {count}
          </StepperFrame>
        </View>
      ) : (
        <View style={styles.still}>{count}</View>
      )}
      <View style={styles.still}>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={size.iconMedium} color="muted" />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 64, padding: space.s, paddingRight: 12 },
  whole: { position: 'absolute', inset: 0 },
  // The press beneath is the whole head's.
  title: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingLeft: space.s,
    pointerEvents: 'none',
  },
  texts: { flex: 1 },
  notes: { fontStyle: 'italic' },
  count: { width: 100 },
  figure: { flexGrow: 1, alignSelf: 'center' },
  still: { pointerEvents: 'none' },
});
