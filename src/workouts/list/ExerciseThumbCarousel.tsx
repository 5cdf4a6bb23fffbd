import { memo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { SnapScroller } from '@/shell/gestures/SnapScroller';
import { color, maxAppWidth, radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import type { SetProgress } from '../logging/todaysSets';
import type { WorkoutExerciseItem } from '../records';
import { ExerciseTile, TILE_HEIGHT } from './ExerciseTile';
import { useRowScroller } from './useRowScroller';

export interface ExerciseThumbCarouselProps {
  /** In a list that uses its rows again, the next workout's exercises begin with the first. */
  workoutId?: string;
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
/** So many tiles are drawn on each side of those in sight, once somebody moves them. */
const BESIDE = 6;

export const tileWidthFor = (windowWidth: number): number =>
  Math.max(82, Math.min(106, (Math.min(windowWidth, maxAppWidth) - 86) / 3.45));

const start = {
  activeDot: 0,
  /** In a workout of sixty exercises, only the tiles near this one are drawn. */
  near: 0,
  isTouched: false,
};
const noItems: readonly WorkoutExerciseItem[] = [];
const noProgress = {};

/** The exercises of a workout side by side, inside its card. */
export const ExerciseThumbCarousel = memo(function ExerciseThumbCarousel({
  workoutId,
  items = noItems,
  loading = false,
  selectedWorkoutExerciseId,
  progressByWorkoutExerciseId: progress = noProgress,
  onExercisePress,
}: ExerciseThumbCarouselProps) {
  const width = tileWidthFor(useWindowDimensions().width);
  const step = width + GAP;
  const [place, setPlace] = useState({ ...start, workoutId });
  if (place.workoutId !== workoutId) setPlace({ ...start, workoutId });
  const { scroller, offsetRef } = useRowScroller(workoutId);
  if (items.length === 0 && !loading) return null;

  const { activeDot, near, isTouched } = place;
  const from = Math.max(0, near - BESIDE);
  const drawn = items.slice(from, near + IN_SIGHT + (isTouched ? BESIDE : 0));
  const touch = () => {
    if (!isTouched) setPlace((before) => ({ ...before, isTouched: true }));
  };
  const dots = Math.min(MOST_DOTS, items.length);
  return (
    <View style={styles.carousel}>
      <View style={styles.divider} />
      <SnapScroller
        ref={scroller}
        horizontal
        nestedScrollEnabled
        decelerationRate="normal"
        scrollEventThrottle={50}
        onTouchStart={touch}
        onPointerEnter={touch}
        onScroll={({ nativeEvent }) => {
          touch();
          const { x } = nativeEvent.contentOffset;
          offsetRef.current = x;
          const first = Math.max(0, Math.floor(x / step));
          const next = first - (first % (BESIDE / 2));
          if (next !== near) setPlace((before) => ({ ...before, near: next }));
        }}
        onMomentumScrollEnd={({ nativeEvent }) => {
          const nearest = Math.round(nativeEvent.contentOffset.x / step);
          setPlace((before) => ({ ...before, activeDot: Math.max(0, Math.min(dots - 1, nearest)) }));
        }}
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
              key={from + index}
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
      {(dots > 1 || items.length === 0) && (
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
