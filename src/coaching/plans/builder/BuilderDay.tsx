/*
 * Shows a day in the plan builder as a card that folds: the head is a button, and the notes and
 * exercises appear below it while the day is open. Whether it is open is decided by the parent
 * through isOpen; a press merely calls onToggle. The parent also supplies what stands at the end
 * of the open day.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { PlanDay } from '../../planRecords';
import { DayBadge } from '../DayBadge';
import { PlanExerciseRow } from '../PlanExerciseRow';
import { isCardioDay } from '../cardio';

export interface BuilderDayProps {
  day: PlanDay;
  isOpen: boolean;
  onToggle(): void;
  /** Stands below the exercises of the open day. */
  children: ReactNode;
}

/**
 * The children are mounted only while the day is open. Closing it unmounts them, so input that has
 * to outlast that must be kept outside their local state.
 */
export function BuilderDay({ day, isOpen, onToggle, children }: BuilderDayProps) {
  // An unnamed day falls back to its number, such as "Day 2". The icon comes from isCardioDay,
  // which is given the whole day.
  const { name, dayNumber, notes, exercises } = day;
  return (
    <View style={[styles.card, isOpen && styles.open]}>
      <Touchable role="button" aria-expanded={isOpen} onPress={onToggle} style={styles.head}>
        <DayBadge {...day} />
        <Icon name={isCardioDay(day) ? 'run' : 'dumbbell'} size={size.iconMedium} color="muted" />
        <AppText type="bodyStrong" numberOfLines={1} style={styles.name}>
          {name || `Day ${dayNumber}`}
        </AppText>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} color="muted" />
      </Touchable>
      {isOpen && (
        <View style={styles.content}>
          {notes !== '' && (
            <AppText type="small" color="soft" style={styles.notes}>
              {notes}
            </AppText>
          )}
          {exercises.length === 0 && (
            <AppText type="small" color="muted">
              No exercises yet
            </AppText>
          )}
          {exercises.map((exercise, index) => (
            <PlanExerciseRow key={exercise.id} exercise={exercise} position={index + 1} />
          ))}
          {children}
        </View>
      )}
    </View>
  );
}

/**
 * The open style is applied after card, so where both surfaces set the same property the raised
 * one wins.
 */
const styles = StyleSheet.create({
  card: surface.card,
  open: surface.raised,
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 60, paddingHorizontal: space.l },
  name: { flex: 1 },
  content: { gap: space.s, paddingHorizontal: space.l, paddingBottom: space.l },
  notes: { fontStyle: 'italic' },
});
