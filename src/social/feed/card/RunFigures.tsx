/*
 * Turns the numbers of a run into labelled figures in the colour of its kind. RunFigures lays them
 * out as a wrapping row and picks them by the kind of view and the climb, while RaceFigures puts
 * the time first and large, then the goal, then the rest. Both build on Stat and the same
 * formatters.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration } from '@/core/format';
import { formatPaceCompact, kilometresBare } from '@/running/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';

import type { ActivityPostCard } from '../records';
import { accentOf, isHilly } from './texts';

/**
 * The formatter is given metres, so 5.2 km goes in as 5200. A missing distance counts as 0.
 */
const km = (distance: number | undefined) => kilometresBare((distance ?? 0) * 1000);

export function Stat({ value, label, color }: { value: string; label: string; color?: Ink }) {
  return (
    <View style={styles.stat}>
      <AppText type="figureM" color={color}>
        {value}
      </AppText>
      <AppText type="over" color="muted">
        {label}
      </AppText>
    </View>
  );
}

/** What was run, in the colour of its kind. */
export function RunFigures({ post, isWhole = false }: { post: ActivityPostCard; isWhole?: boolean }) {
  const accent = accentOf(post);
  // Outside the whole view, a hilly run shows its climb in place of its pace, and a flat one shows
  // the pace alone. The whole view has both, with the climb at the end.
  const climbs = isWhole || isHilly(post);
  // Entries that don't apply are false and are skipped when drawn. The label serves as the key, so
  // it may occur only once: the two entries for the climb exclude each other through isWhole.
  const stats = [
    { value: km(post.distanceKm), label: 'KM' },
    (isWhole || !climbs) && { value: formatPaceCompact(post.paceSPerKm), label: '/KM' },
    !isWhole && climbs && { value: String(post.elevationGainM), label: 'M ELEV' },
    { value: formatDuration(post.durationS), label: 'TIME' },
    Boolean(post.avgHr) && { value: String(Math.round(post.avgHr!)), label: 'BPM' },
    isWhole && { value: String(post.elevationGainM), label: 'M ELEV' },
  ];
  return (
    <View style={styles.stats}>{stats.map((stat) => stat && <Stat key={stat.label} {...stat} color={accent} />)}</View>
  );
}

/** A race stands for its time. */
export function RaceFigures({ post }: { post: ActivityPostCard }) {
  const accent = accentOf(post);
  // A heart rate of 0 or null drops the figure. It goes through Boolean because a bare 0 before &&
  // would itself be put into the View, where React Native allows no loose text.
  const { avgHr, durationS, distanceKm, paceSPerKm, elevationGainM, raceDeltaS, raceTargetTimeS } = post;
  // Compared with null and not by truth, since a delta of 0 is a real result: the goal was met
  // exactly.
  const hasGoal = raceDeltaS !== null && raceTargetTimeS !== null;
  // Negative means faster than the goal. A delta of -45 is shown as a duration of 45 under goal in
  // the good colour, +45 as over in the warning colour, and 0 counts as under.
  const isUnder = hasGoal && raceDeltaS! <= 0;
  return (
    <View>
      <View style={styles.race}>
        <Icon name="flag-checkered" size={16} color={accent} />
        <AppText type="over" color={accent}>
          RACE DAY
        </AppText>
      </View>
      <AppText type="figureXL" color={accent}>
        {formatDuration(durationS)}
      </AppText>
      <AppText type="over" color="muted">{`${km(distanceKm)} KM FINISH`}</AppText>
      {hasGoal && (
        <AppText type="small" color={isUnder ? 'good' : 'warn'} style={styles.goal}>
          {`${formatDuration(Math.abs(raceDeltaS!))} ${isUnder ? 'under' : 'over'} goal (${formatDuration(raceTargetTimeS)})`}
        </AppText>
      )}
      <View style={[styles.stats, styles.below]}>
        <Stat value={formatPaceCompact(paceSPerKm)} label="/KM" color={accent} />
        {Boolean(avgHr) && <Stat value={String(Math.round(avgHr!))} label="BPM" color={accent} />}
        {elevationGainM > 0 && <Stat value={String(elevationGainM)} label="M ELEV" color={accent} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  stats: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m, rowGap: space.m },
  stat: { flexGrow: 1 },
  below: { marginTop: space.m },
  race: { flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: space.xs },
  goal: { marginTop: space.xs },
});
