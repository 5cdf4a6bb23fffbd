/*
 * Shows the quick workouts as a row of cards that scrolls sideways and snaps card by card. The
 * chosen workout belongs to the caller: it comes in as a key, and a tap hands the whole workout
 * back, so a card changes its look once the caller passes the new key. The row itself remembers
 * one thing, the place at which it opened.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { SnapScroller } from '@/shell/gestures/SnapScroller';
import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import { RUN_TYPE_COLOR } from '../format';
import { QUICK_WORKOUTS, type QuickWorkout } from '../quickWorkouts';

export interface QuickWorkoutCarouselProps {
  /**
   * Null, undefined or a key that isn't in the list leaves all cards unselected.
   */
  selectedKey?: string | null;
  /** Also for the chosen one: the caller decides what a second tap means. */
  onPick(workout: QuickWorkout): void;
}

const WIDTH = 148;
/**
 * Must equal a card's width plus the gap in `styles.cards`, or the snapping drifts further off
 * with each card.
 */
const INTERVAL = WIDTH + space.s;

/** Adds a workout to a run before it starts. Reaches from edge to edge of a screen whose content has the usual sides. */
export function QuickWorkoutCarousel({ selectedKey, onPick }: QuickWorkoutCarouselProps) {
  // Who has chosen one already sees it first.
  const [start] = useState(() => QUICK_WORKOUTS.findIndex(({ key }) => key === selectedKey));
  // With nothing chosen `start` is -1, which `Math.max` turns into the first card. An index of 2
  // opens the row at 2 × (148 + `space.s`). As `start` stays what it was at the first render, a
  // later pick doesn't make the row jump.
  return (
    <SnapScroller
      horizontal
      snapToInterval={INTERVAL}
      contentOffset={{ x: Math.max(0, start) * INTERVAL, y: 0 }}
      style={styles.row}
      contentContainerStyle={styles.cards}
    >
      {QUICK_WORKOUTS.map((workout) => (
        <WorkoutCard
          key={workout.key}
          workout={workout}
          isSelected={workout.key === selectedKey}
          onPress={() => onPick(workout)}
        />
      ))}
    </SnapScroller>
  );
}

interface WorkoutCardProps {
  workout: QuickWorkout;
  isSelected: boolean;
  onPress(): void;
}

function WorkoutCard({ workout: { label, desc, icon, runType }, isSelected, onPress }: WorkoutCardProps) {
  // One value serves as a plain colour in the styles and as the ink of icon and text, hence the
  // cast.
  const tint = RUN_TYPE_COLOR[runType] as Ink;
  return (
    <Touchable
      role="button"
      aria-label={`${label}: ${desc}`}
      aria-pressed={isSelected}
      onPress={onPress}
      style={[styles.card, isSelected && { borderColor: tint }]}
    >
      <View style={[styles.stripe, { backgroundColor: tint }]} />
      <View style={[styles.badge, isSelected && { backgroundColor: tint }]}>
        <Icon name={icon} size={size.iconMedium} color={isSelected ? 'onAccent' : tint} />
      </View>
      <AppText type="bodyStrong" color={isSelected ? tint : 'text'} numberOfLines={1}>
        {label}
      </AppText>
      <AppText type="caption" color="muted" numberOfLines={3} style={styles.desc}>
        {desc}
      </AppText>
      {isSelected && (
        <AppText type="actionSmall" color={tint}>
          ✓ Selected
        </AppText>
      )}
    </Touchable>
  );
}

/**
 * The row's negative margin cancels the screen's sides, and the padding inside the scrolled
 * content puts them back: the first card lines up with the rest, yet cards slide out to the edge.
 * A card has its border from the start, so that selecting recolours it without shifting anything.
 * The growing description pushes the "Selected" line to the bottom.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 0, marginHorizontal: -space.l },
  cards: { gap: space.s, paddingHorizontal: space.l },
  card: {
    width: WIDTH,
    minHeight: 172,
    gap: space.xs,
    padding: space.m,
    paddingTop: space.l,
    borderWidth: 1,
    borderColor: color.card,
    ...surface.card,
    overflow: 'hidden',
  },
  stripe: { position: 'absolute', top: 0, left: 0, right: 0, height: 3 },
  badge: {
    width: size.buttonSmall,
    height: size.buttonSmall,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: space.xs,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
  desc: { flexGrow: 1 },
});
