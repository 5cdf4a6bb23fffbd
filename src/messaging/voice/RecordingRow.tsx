/*
 * Draws one row from its props alone: a dot, the recorded time, the newest levels as bars and a
 * hint that changes with `isCancelArmed`. It keeps no state and hears no gesture, so whoever
 * renders it must pass new props as the recording goes on.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { LevelBars } from './LevelBars';
import { voiceDurationLabel } from './times';

export interface RecordingRowProps {
  durationMs: number;
  /** Levels from 0 to 100, the newest last. */
  waveform: readonly number[];
  /** Letting go now throws the recording away. */
  isCancelArmed: boolean;
}

const BARS = 22;
/**
 * Drawn while `waveform` is still empty, so that the row has bars from the start. A level of 12
 * gives a bar 4 + 0.12 × 20 = 6.4 high.
 */
const BEFORE_THE_FIRST = [12, 18, 12, 18];

/** Stands in the place of the text field while a voice note is recorded. */
export function RecordingRow({ durationMs, waveform, isCancelArmed }: RecordingRowProps) {
  // Of 48 levels the last 22 are drawn, 77 wide at 3.5 each; of 5 levels all 5 are.
  const levels = waveform.length > 0 ? waveform.slice(-BARS) : BEFORE_THE_FIRST;
  return (
    <View style={[styles.row, isCancelArmed && styles.armed]}>
      <View style={styles.dot} />
      <AppText type="small" style={styles.time}>
        {voiceDurationLabel(durationMs)}
      </AppText>
      <View style={styles.levels}>
        <LevelBars levels={levels} lowest={4} growth={20} step={3.5} />
      </View>
      <AppText type="caption" color={isCancelArmed ? 'warn' : 'muted'} numberOfLines={1}>
        {isCancelArmed ? 'Release to cancel' : 'Slide left to cancel'}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flex: 1,
    height: size.buttonMedium,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: size.buttonMedium / 2,
    backgroundColor: color.card,
    userSelect: 'none',
  },
  armed: { borderColor: color.bad },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.bad },
  time: { fontVariant: ['tabular-nums'] },
  // In a narrow window the oldest bars go.
  levels: { flex: 1, flexDirection: 'row', justifyContent: 'flex-end', overflow: 'hidden' },
});
