/*
 * Splits a time in seconds over three wheels and puts it together again when one of them is
 * turned. The time itself stays with the parent, so the wheels follow each new value.
 */
import { StyleSheet, View } from 'react-native';

import { WheelColumn, type WheelColumnProps } from '@/shell/wheels/WheelColumn';
import { space } from '@/shell/theme';

export interface TimeWheelProps extends Pick<WheelColumnProps, 'ground'> {
  valueS: number;
  onChange(valueS: number): void;
  maxHours?: number;
}

/**
 * Counts from 0 up to and including `last`: `upTo(55, 5)` has 55 / 5 + 1 = 12 entries, 0 to 55.
 * `last` has to be a multiple of `step`.
 */
const upTo = (last: number, step = 1) => Array.from({ length: last / step + 1 }, (_, index) => index * step);
const MINUTES = upTo(59);
const SECONDS = upTo(55, 5);

/** Hours, minutes and seconds. What isn't turned stays as it is, to the second. */
export function TimeWheel({ valueS, onChange, maxHours = 8, ground }: TimeWheelProps) {
  const hours = Math.floor(valueS / 3600);
  const minutes = Math.floor((valueS % 3600) / 60);
  // The exact rest, not rounded to the wheel's steps of five. 3727 gives 1, 2 and 7; the wheel
  // shows 5, but turning the hours to 2 reports 7327 and keeps the 7.
  const seconds = valueS % 60;
  // The turned part overrides its old value, and the other two go in unchanged.
  const turn = (next: { hours?: number; minutes?: number; seconds?: number }) => {
    const time = { hours, minutes, seconds, ...next };
    onChange(time.hours * 3600 + time.minutes * 60 + time.seconds);
  };
  return (
    <View style={styles.wheel}>
      <WheelColumn
        label="Hours"
        values={upTo(maxHours)}
        value={hours}
        suffix="h"
        ground={ground}
        onChange={(value) => turn({ hours: value })}
      />
      <WheelColumn
        label="Minutes"
        values={MINUTES}
        value={minutes}
        suffix="m"
        ground={ground}
        onChange={(value) => turn({ minutes: value })}
      />
      <WheelColumn
        label="Seconds"
        values={SECONDS}
        value={seconds - (seconds % 5)}
        suffix="s"
        ground={ground}
        onChange={(value) => turn({ seconds: value })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ wheel: { flexDirection: 'row', gap: space.s } });
