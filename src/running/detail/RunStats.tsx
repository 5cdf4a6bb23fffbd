/*
 * Shows the main figures of one recorded run, with its type, date and origin above and the
 * runner's notes below. `sourceBadge` decides on the label and icon of the origin, and `Figure`
 * sets each value over its unit. Heart rate and notes are left out when the run has none.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration } from '@/core/format';
import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Pill } from '@/shell/widgets/signs/Pill';

import { formatPaceBare, kilometresBare, RUN_TYPE_LABEL } from '../format';
import type { Run } from '../records';
import { RunTypeDot } from '../widgets/RunTypeDot';
import { sourceBadge } from './sourceBadge';

/**
 * The unit stands below, so values come in bare: 5200 metres are passed as "5.20", without "km".
 */
const Figure = ({ value, unit }: { value: string; unit: string }) => (
  <View>
    <AppText type="figureM">{value}</AppText>
    <AppText type="over" color="muted">
      {unit}
    </AppText>
  </View>
);

export function RunStats({ run }: { run: Run }) {
  const source = sourceBadge(run);
  // `!!` matters for the heart rate: a bare 0 would be rendered as a number outside of a text,
  // which React Native does not allow.
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <RunTypeDot type={run.run_type} />
        <AppText type="bodyStrong" role="heading" aria-level={2} style={styles.title}>
          {RUN_TYPE_LABEL[run.run_type]} · {run.date}
        </AppText>
        <Pill label={source.label} icon={source.icon} color="soft" />
      </View>
      <View style={styles.figures}>
        <Figure value={kilometresBare(run.distance_m)} unit="KM" />
        <Figure value={formatDuration(run.duration_s)} unit="TIME" />
        <Figure value={formatPaceBare(run.pace_s_per_km)} unit="PACE" />
        {!!run.avg_hr && <Figure value={String(run.avg_hr)} unit="BPM" />}
      </View>
      {run.notes !== '' && (
        <AppText color="soft" style={styles.notes}>
          {run.notes}
        </AppText>
      )}
    </View>
  );
}

/**
 * `title` takes the free width and so keeps the badge at the far edge.
 */
const styles = StyleSheet.create({
  card: { gap: space.l, padding: space.l, ...surface.raised },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: space.m },
  notes: { fontStyle: 'italic' },
});
