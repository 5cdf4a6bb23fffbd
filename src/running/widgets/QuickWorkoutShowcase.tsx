/*
 * Shows the quick workouts as large cards, nearly as wide as the screen, with a row of dots below
 * that tells which one is in view. Scrolling sets the index in view, and the dots follow from it;
 * a tap on a card goes straight to the caller.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { SnapScroller } from '@/shell/gestures/SnapScroller';
import { color, maxAppWidth, radius, space } from '@/shell/theme';

import { toSegments } from '../intensity';
import { QUICK_WORKOUTS, type QuickWorkout } from '../quickWorkouts';
import { QuickWorkoutCard } from './QuickWorkoutCard';

const GAP = 10;
/**
 * Worked out once when the module loads, so the cards get the same segments at each render.
 */
const cards = QUICK_WORKOUTS.map((workout) => ({ workout, segments: toSegments(workout) }));

/** Reaches from edge to edge of a screen whose content has the usual sides. */
export function QuickWorkoutShowcase({ onPick }: { onPick(workout: QuickWorkout): void }) {
  // The 60 taken off leave part of the next card in sight. A window of 390, if the app may be that
  // wide, gives cards of 330 and an interval of 340.
  const width = Math.min(useWindowDimensions().width, maxAppWidth) - 60;
  const interval = width + GAP;
  const [inView, setInView] = useState(0);
  return (
    <View style={styles.showcase}>
      <SnapScroller
        horizontal
        snapToInterval={interval}
        scrollEventThrottle={32}
        onScroll={({ nativeEvent }) => {
          // The nearest card counts: with an interval of 340, an offset of 500 is 1.47 cards and
          // so index 1.
          const index = Math.round(nativeEvent.contentOffset.x / interval);
          // Pulling past either end can give an index outside the list, which would leave no dot
          // lit.
          setInView(Math.min(Math.max(index, 0), cards.length - 1));
        }}
        contentContainerStyle={styles.cards}
      >
        {cards.map(({ workout, segments }) => (
          <QuickWorkoutCard
            key={workout.key}
            workout={workout}
            segments={segments}
            width={width}
            onPress={() => onPick(workout)}
          />
        ))}
      </SnapScroller>
      <View aria-hidden style={styles.dots}>
        {cards.map(({ workout }, index) => (
          <View key={workout.key} style={[styles.dot, index === inView && styles.lit]} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  showcase: { marginHorizontal: -space.l, gap: space.m },
  cards: { gap: GAP, paddingHorizontal: space.l },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 6 },
  dot: { width: 6, height: 6, borderRadius: radius.pill, backgroundColor: color.outline },
  lit: { width: 18, backgroundColor: color.accent },
});
