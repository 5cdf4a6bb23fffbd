import { memo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { SnapScroller } from '@/shell/scroll/SnapScroller';
import { color, maxAppWidth, radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/SkeletonPulse';

import type { SetProgress } from '../logging/listLogging';
import type { WorkoutExerciseItem } from '../records';
import { ExerciseTile, TILE_HEIGHT } from './ExerciseTile';

export interface ExerciseThumbCarouselProps {
  items?: readonly WorkoutExerciseItem[];
  loading?: boolean;
  selectedWorkoutExerciseId?: string | null;
  progressByWorkoutExerciseId?: Readonly<Record<string, SetProgress>>;
  onExercisePress?(item: WorkoutExerciseItem): void;
}

const GAP = space.s;
const SIDE = 14;
const MOST_DOTS = 4;
const IN_SIGHT = 4;
/** So many tiles are drawn on each side of those in sight: most workouts have no more. */
const BESIDE = 6;

export const tileWidthFor = (windowWidth: number): number =>
  Math.max(82, Math.min(106, (Math.min(windowWidth, maxAppWidth) - 86) / 3.45));

const noItems: readonly WorkoutExerciseItem[] = [];
const noProgress = {};

/** The exercises of a workout side by side, inside its card. Give it the workout's id as `key` in a list. */
export const ExerciseThumbCarousel = memo(function ExerciseThumbCarousel({
  items = noItems,
  loading = false,
  selectedWorkoutExerciseId,
  progressByWorkoutExerciseId: progress = noProgress,
  onExercisePress,
}: ExerciseThumbCarouselProps) {
  const width = tileWidthFor(useWindowDimensions().width);
  const step = width + GAP;
  const [activeDot, setActiveDot] = useState(0);
  // In a workout of sixty exercises, only the tiles near those in sight are drawn.
  const [near, setNear] = useState(0);
  if (items.length === 0 && !loading) return null;

  const from = Math.max(0, near - BESIDE);
  const drawn = items.slice(from, near + IN_SIGHT + BESIDE);
  const dots = Math.min(MOST_DOTS, items.length);
  return (
    <View style={styles.carousel}>
      <View style={styles.divider} />
      <SnapScroller
        horizontal
        nestedScrollEnabled
        decelerationRate="normal"
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) => {
          const first = Math.max(0, Math.floor(nativeEvent.contentOffset.x / step));
          setNear(first - (first % (BESIDE / 2)));
        }}
        onMomentumScrollEnd={({ nativeEvent }) =>
          setActiveDot(Math.max(0, Math.min(dots - 1, Math.round(nativeEvent.contentOffset.x / step))))
        }
        contentContainerStyle={[
          styles.row,
          items.length > 0 && {
            width: 2 * SIDE + items.length * step - GAP,
            paddingLeft: SIDE + from * step,
          },
        ]}
      >
        {items.length === 0 &&
          Array.from({ length: 4 }, (_, index) => (
            <SkeletonPulse key={index} index={index}>
              <SkeletonBlock width={width} height={TILE_HEIGHT} radius={radius.tile} />
            </SkeletonPulse>
          ))}
        {drawn.map((item, index) => {
          const { workoutExerciseId: id } = item;
          const sets = id ? progress[id] : undefined;
          return (
            <ExerciseTile
              key={id ?? `${item.id}-${from + index}`}
              item={item}
              width={width}
              isSelected={id !== undefined && id === selectedWorkoutExerciseId}
              completed={sets?.completed}
              total={sets?.total}
              onPress={onExercisePress}
            />
          );
        })}
      </SnapScroller>
      {dots > 1 && (
        <View style={styles.dots}>
          {Array.from({ length: dots }, (_, index) => (
            <View key={index} style={[styles.dot, index === activeDot && styles.activeDot]} />
          ))}
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  carousel: { paddingBottom: space.m },
  divider: { height: 1, marginHorizontal: SIDE, marginBottom: space.m, backgroundColor: color.divider },
  row: { flexDirection: 'row', gap: GAP, paddingHorizontal: SIDE },
  dots: { flexDirection: 'row', justifyContent: 'center', alignItems: 'center', gap: 6, height: 7, marginTop: 10 },
  dot: { width: 6, height: 6, borderRadius: radius.pill, backgroundColor: color.faint },
  activeDot: { width: 7, height: 7, backgroundColor: color.accent },
});
