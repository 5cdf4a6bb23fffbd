/*
 * Draws one quick workout as a card: its name and tag on top, then the description, the intensity
 * chart and a foot with its extent. The colour of the run type ties ring, icon, tag and chart
 * together. The whole card is the button; the "Start" in the foot has no press handler of its own.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import { RUN_TYPE_COLOR, RUN_TYPE_LABEL } from '../format';
import type { IntensitySegment } from '../intensity';
import type { QuickWorkout } from '../quickWorkouts';
import { IntensityChart } from './IntensityChart';

export interface QuickWorkoutCardProps {
  workout: QuickWorkout;
  segments: readonly IntensitySegment[];
  width: number;
  onPress(): void;
}

/**
 * Looked up by the workout's key, not by its run type, so that two workouts of one type can
 * differ. A key without an entry falls back to the label of the run type in capitals.
 */
const tags: Partial<Record<string, string>> = {
  easy: 'EASY',
  tempo: 'TEMPO',
  intervals: 'INTERVALS',
  hills: 'HILLS',
  long: 'LONG RUN',
  race_pace: 'RACE PACE',
  tt5k: 'TIME TRIAL',
};

/**
 * The minutes come from the segments, the number of steps from the workout itself. Segments of 600
 * and 930 s make 1530 s, or 25.5 minutes, shown as 26. Without segments there is no length to add
 * up, so the text says that the end is open.
 */
function extentOf({ steps }: QuickWorkout, segments: readonly IntensitySegment[]): string {
  if (segments.length === 0) return 'OPEN-ENDED · YOUR PACE';
  const seconds = segments.reduce((sum, segment) => sum + segment.seconds, 0);
  return `≈ ${Math.round(seconds / 60)} MIN · ${steps.length} STEPS`;
}

export function QuickWorkoutCard({ workout, segments, width, onPress }: QuickWorkoutCardProps) {
  // This has to be six hex digits, because an alpha is appended as two more: the tag's border
  // takes 66, which is 0x66 / 0xff = 40 %, and the chart appends its own.
  const tint = RUN_TYPE_COLOR[workout.runType];
  return (
    <Touchable role="button" onPress={onPress} style={[styles.card, { width }]}>
      <View style={styles.head}>
        <View style={[styles.ring, { borderColor: tint }]}>
          <Icon name={workout.icon} size={size.iconMedium} color={tint as Ink} />
        </View>
        <AppText type="head" numberOfLines={1} style={styles.fill}>
          {workout.label}
        </AppText>
        <View style={[styles.tag, { borderColor: `${tint}66` }]}>
          <AppText type="over" color={tint as Ink} numberOfLines={1}>
            {tags[workout.key] ?? RUN_TYPE_LABEL[workout.runType].toUpperCase()}
          </AppText>
        </View>
      </View>
      <AppText type="small" color="soft" numberOfLines={1}>
        {workout.desc}
      </AppText>
      <IntensityChart segments={segments} tint={tint} />
      <View style={styles.foot}>
        <AppText type="over" color="muted" style={styles.fill}>
          {extentOf(workout, segments)}
        </AppText>
        <View style={styles.start}>
          <Icon name="play" size={size.iconSmall} color="accent" />
          <AppText type="actionSmall" color="accent">
            Start
          </AppText>
        </View>
      </View>
    </Touchable>
  );
}

/**
 * `fill` takes the width that is left in a row, which pushes the tag and the start mark to the
 * right edge and cuts a long name short.
 */
const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, ...surface.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  fill: { flex: 1 },
  ring: {
    width: size.buttonSmall,
    height: size.buttonSmall,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  tag: { paddingVertical: 2, paddingHorizontal: 7, borderWidth: 1, borderRadius: radius.tag },
  foot: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  start: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    minHeight: 32,
    paddingLeft: 10,
    paddingRight: 14,
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
  },
});
