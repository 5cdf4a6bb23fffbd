/*
 * Sets the planned distance and pace range of a session beside the distance and pace that were
 * run. Both halves go through one Column, which takes its pace as finished text because a range
 * and a single pace are formatted differently.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { Icon } from '@/shell/widgets/Icon';

import { formatKm, formatPace, formatPaceRange } from '../format';
import type { RunPlanDay } from '../plan';

interface ColumnProps {
  title: string;
  km: number;
  pace: string;
  /**
   * Marks the side that was run. It compares nothing with the plan, so 3 km run of 5 planned is
   * coloured as good too.
   */
  isDone?: boolean;
}

const Column = ({ title, km, pace, isDone }: ColumnProps) => (
  <View style={styles.column}>
    <AppText type="small" color="muted">
      {title}
    </AppText>
    <AppText type="figureM" color={isDone ? 'good' : 'text'}>
      {formatKm(km)}
    </AppText>
    <AppText type="small" color="soft">
      {pace}
    </AppText>
  </View>
);

/** Once a run was logged for the session. */
export function PlannedVsActual({ session }: { session: RunPlanDay }) {
  const { distanceKm, paceLoSPerKm, paceHiSPerKm, actual, paceNote } = session;
  // Comes before any layout, so a `paceNote` without a logged run is not shown either.
  if (!actual) return null;
  return (
    <Card title="PLANNED VS ACTUAL">
      <View style={styles.columns}>
        <Column title="Planned" km={distanceKm} pace={formatPaceRange(paceLoSPerKm, paceHiSPerKm)} />
        <Icon name="arrow-right" color="muted" />
        <Column title="You ran" km={actual.distanceKm} pace={formatPace(actual.paceSPerKm)} isDone />
      </View>
      {!!paceNote && (
        <AppText type="small" color="soft" style={styles.note}>
          {paceNote}
        </AppText>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  column: { flex: 1, gap: 2 },
  note: { fontStyle: 'italic' },
});
