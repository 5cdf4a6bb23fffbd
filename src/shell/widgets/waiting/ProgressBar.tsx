import { StyleSheet, View } from 'react-native';

import { color as colors, duration, radius } from '../../theme';
import { Eased } from '../look/Eased';
import { inkValue, type Ink } from '../look/ink';
import { TravellingThird } from './TravellingThird';

export interface ProgressBarProps {
  /** From 0 to 1; without it something runs whose end isn't known. */
  value?: number;
  /** What is progressing, for a screen reader. */
  label: string;
  color?: Ink;
  height?: number;
}

export function ProgressBar({ value, label, color = 'accent', height = 4 }: ProgressBarProps) {
  if (value === undefined) {
    return (
      <View role="progressbar" aria-label={label} style={[styles.track, { height }]}>
        <TravellingThird style={[styles.bar, { backgroundColor: inkValue(color) }]} />
      </View>
    );
  }
  const part = Math.min(1, Math.max(0, value));
  return (
    <View
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(part * 100)}
      style={[styles.track, { height }]}
    >
      <Eased
        at={part}
        width={[0, 100]}
        duration={duration.base}
        style={[styles.bar, { backgroundColor: inkValue(color) }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { overflow: 'hidden', borderRadius: radius.pill, backgroundColor: colors.control },
  bar: { height: '100%', borderRadius: radius.pill },
});
