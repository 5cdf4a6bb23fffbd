/*
 * Shows distance, time, speed and average pace of the treadmill run, read from its store. It keeps
 * no state and changes nothing. The distance is an estimate, since it follows from the belt speed
 * that was entered.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { formatPaceBare, kilometresBare } from '../../format';
import { averagePace } from '../../tracking/averagePace';
import { RunFigure } from '../../tracking/widgets/RunFigure';
import { useTreadmillRun } from '../treadmillRun';

/** What somebody reads who is running. */
export function TreadmillFigures() {
  const distanceM = useTreadmillRun((run) => run.distanceM);
  const elapsedS = useTreadmillRun((run) => run.elapsedS);
  // The speed that is set now. The average pace beside it comes from the whole distance and time,
  // so the two needn't agree after a change of speed.
  const speedKmh = useTreadmillRun((run) => run.speedKmh);
  return (
    <View style={styles.board}>
      <View>
        <AppText type="figureXXL">{kilometresBare(distanceM)}</AppText>
        <AppText color="muted">km · estimated from belt speed</AppText>
      </View>
      <View style={styles.row}>
        <RunFigure label="TIME" value={formatDuration(elapsedS)} isWide />
        <RunFigure label="KM/H" value={speedKmh.toFixed(1)} />
        <RunFigure label="AVG PACE" value={formatPaceBare(averagePace(distanceM, elapsedS))} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  board: { gap: space.m },
  // Figures that nearly touch read as one to who is running.
  row: { flexDirection: 'row', gap: space.l },
});
