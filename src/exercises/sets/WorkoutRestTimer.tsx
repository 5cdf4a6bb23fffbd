/*
 * Shows what is left of a rest as minutes and seconds with a bar, beside buttons to lengthen or
 * skip it. The remaining time is not stored or counted down here: it is worked out from the start,
 * the length and the clock, so a longer `durationSec` from the host shows at once. At zero the
 * host is told and nothing is drawn.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { twoDigits } from '@/core/numbers';
import { size, space } from '@/shell/theme';
import { useEachSecond } from '@/shell/useEachSecond';
import { AppText } from '@/shell/widgets/AppText';
import { PillButton } from '@/shell/widgets/buttons/PillButton';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { remainingRestSeconds } from './rest';

export interface WorkoutRestTimerProps {
  /** When the rest began, in epoch milliseconds. */
  triggeredAt: number;
  /**
   * The whole length, not what is left. An extension raises it and leaves `triggeredAt` alone.
   */
  durationSec: number;
  /** Without it there is no "+30s". How much it adds is the host's. */
  onExtend?(): void;
  onSkip(): void;
  /** The rest is over. */
  onFinish?(): void;
}

/** Counts a rest down. It draws nothing once the rest is over. */
export function WorkoutRestTimer({ triggeredAt, durationSec, onExtend, onSkip, onFinish }: WorkoutRestTimerProps) {
  // Given the start as well, so that the seconds change on the rest's own beat and not on that of
  // the clock.
  const remaining = useEachSecond(triggeredAt, () => remainingRestSeconds({ triggeredAt, durationSec }));
  const isOver = remaining === 0;
  // Told after drawing, not during it. A new `onFinish` function while the rest is over runs this
  // again, so the host should pass a stable one to be called once.
  useEffect(() => {
    if (isOver) onFinish?.();
  }, [isOver, onFinish]);
  // Stands below the hooks, which have to run in the same order at each drawing.
  if (isOver) return null;

  // Minutes are not carried over into hours: 6000 s read 100:00.
  const time = `${twoDigits(Math.floor(remaining / 60))}:${twoDigits(remaining % 60)}`;
  return (
    <View style={styles.row}>
      <View accessible role="timer" aria-label={`Rest ${time} remaining`} style={styles.countdown}>
        <View style={styles.time}>
          <AppText type="small" color="accent" style={styles.word}>
            Rest
          </AppText>
          <AppText type="figureS" color="accent">
            {time}
          </AppText>
        </View>
        <View aria-hidden style={styles.bar}>
          <ProgressBar value={remaining / durationSec} label="Rest" />
        </View>
      </View>
      <View style={styles.buttons}>
        {onExtend && (
          <PillButton {...button} label="+30s" name="Add 30 seconds rest" look={looks.extend} onPress={onExtend} />
        )}
        <PillButton {...button} label="Skip" name="Skip rest" look={looks.skip} onPress={onSkip} />
      </View>
    </View>
  );
}

/**
 * `side` is also taken off the row's right margin below, so that the two have to change together.
 */
const button = { height: size.touch, type: 'actionSmall', side: 10 } as const;
const looks = {
  extend: { ground: 'transparent', ink: 'accent' },
  skip: { ground: 'transparent', ink: 'muted', light: true },
} as const;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: size.touch },
  countdown: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: space.m },
  time: { flexDirection: 'row', alignItems: 'baseline', gap: space.xs },
  word: { fontWeight: '500' },
  bar: { flexGrow: 1, flexShrink: 1, minWidth: 24 },
  buttons: { flexDirection: 'row', marginRight: -button.side },
});
