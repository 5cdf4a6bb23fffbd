/*
 * Draws the numbers of a run in progress: distance large on top, then time, current pace and
 * average pace in a row of equal type. Nothing is stored here. The average is derived on each
 * render from distance and elapsed time, while the current pace is handed in and may be null.
 */
import { StyleSheet, View } from 'react-native';

import { formatDuration } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { formatPaceBare, kilometresBare } from '../../format';
import { averagePace } from '../averagePace';
import { RunFigure } from './RunFigure';

export interface LiveFiguresProps {
  distanceM: number;
  /**
   * Shares a moment with `distanceM`: the average is made of the two, so a newer one of either
   * would distort it.
   */
  elapsedS: number;
  /** Seconds per kilometre. */
  currentPace: number | null;
}

/** What somebody reads who is running. */
export const LiveFigures = ({ distanceM, elapsedS, currentPace }: LiveFiguresProps) => (
  <View style={styles.board}>
    <View style={styles.distance}>
      <AppText type="figureXXL">{kilometresBare(distanceM)}</AppText>
      <AppText type="head" color="muted" style={styles.unit}>
        km
      </AppText>
    </View>
    <View style={styles.row}>
      <RunFigure label="TIME" value={formatDuration(elapsedS)} isWide />
      <RunFigure label="PACE" value={formatPaceBare(currentPace)} />
      <RunFigure label="AVG" value={formatPaceBare(averagePace(distanceM, elapsedS))} />
    </View>
  </View>
);

const styles = StyleSheet.create({
  board: { gap: space.m },
  distance: { flexDirection: 'row', alignItems: 'flex-end', gap: space.m },
  unit: { marginBottom: space.m },
  // Figures that nearly touch read as one to who is running.
  row: { flexDirection: 'row', gap: space.l },
});
