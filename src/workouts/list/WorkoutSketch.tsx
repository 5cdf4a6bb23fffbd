import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { color, radius, size, space, surface } from '@/shell/theme';

import type { Workout } from '../records';
import { useStore } from '../store';
import { tileWidthFor } from './ExerciseThumbCarousel';
import { TILE_HEIGHT } from './ExerciseTile';
import { fallbackColorForItem } from './tileRules';
import { mentionedByOf, People, round, Title } from './WorkoutHead';

const TILES = 4;
const nobody = () => {};

/**
 * A workout's card while the list flies by: its frame, its title, and where its exercises are, or the button for the first.
 * It is as high as the full card, so that nothing moves when that is drawn.
 */
export function WorkoutSketch({ workout }: { workout: Workout }) {
  const items = useStore((store) => store.workoutExercisesById[workout.id]) ?? [];
  const width = tileWidthFor(useWindowDimensions().width);
  const count = items.length || workout.exerciseCount;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.title}>
          <Title isLit workout={workout} items={items} />
        </View>
        <People workout={workout} mentionedBy={mentionedByOf(workout)} onPress={nobody} />
      </View>
      {count !== 0 && (
        <View style={[styles.exercises, count !== 1 && styles.aboveDots]}>
          {Array.from({ length: Math.min(TILES, count ?? TILES) }, (_, index) => {
            const item = items[index];
            const hasPicture = !item || item.thumbnailSmallUrl || item.thumbnailUrl;
            const backgroundColor = hasPicture ? color.control : fallbackColorForItem(item);
            return <View key={index} style={[styles.tile, { width, backgroundColor }]} />;
          })}
        </View>
      )}
      {count === 0 && workout.isOwner && <View style={styles.button} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: space.l, marginBottom: space.s, overflow: 'hidden', ...surface.card },
  // To the right, the full card has its buttons.
  head: { padding: space.l, paddingBottom: space.m, paddingRight: space.l + 2 * (round.size + space.s) },
  title: { minHeight: size.touch },
  exercises: {
    flexDirection: 'row',
    gap: space.s,
    marginHorizontal: 14,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderTopColor: color.divider,
  },
  aboveDots: { paddingBottom: space.m + 17 },
  button: {
    height: size.buttonMedium,
    marginHorizontal: space.l,
    marginBottom: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
  },
  tile: { height: TILE_HEIGHT, borderRadius: radius.tile },
});
