/*
 * Shows one macro as a button: a progress bar, the label and the rounded grams, with the goal
 * behind them if there is one. An unknown value gives a dash and an empty bar; a goal of 0 gives
 * the plain amount, also without progress.
 */
import { StyleSheet } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { Touchable } from '@/shell/widgets/Touchable';

export interface MacroBarProps {
  label: string;
  /** In grams; null while it isn't known. */
  value: number | null;
  /** 0 for none. */
  goal: number;
  color: Ink;
  onPress(): void;
}

export function MacroBar({ label, value, goal, color, onPress }: MacroBarProps) {
  // Follows the amount on screen and in the spoken label: a goal of 149.6 makes 80 read "80/150g",
  // no goal makes it "80g".
  const rest = goal > 0 ? `/${roundHalfUp(goal)}g` : 'g';
  // The goal is checked before the division, so nothing is divided by 0. The share isn't capped
  // here: 180 of 150 hands 1.2 to the bar.
  return (
    <Touchable
      role="button"
      aria-label={`${label}, ${value === null ? 'not known yet' : `${roundHalfUp(value)}${rest}`}`}
      onPress={onPress}
      style={styles.macro}
    >
      <ProgressBar label={label} color={color} value={goal > 0 ? (value ?? 0) / goal : 0} />
      <AppText type="caption" color="muted" style={styles.label}>
        {label}
      </AppText>
      {value === null ? (
        <AppText type="figureS" color="muted">
          —
        </AppText>
      ) : (
        <AppText type="figureS" numberOfLines={1}>
          {roundHalfUp(value)}
          <AppText type="caption" color="muted">
            {rest}
          </AppText>
        </AppText>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  macro: { flex: 1, minWidth: 0, borderRadius: radius.tag },
  label: { marginTop: space.s },
});
