/*
 * Draws one day of the calendar as a round button. It holds no state: the calendar tells it
 * whether the day is chosen, is today or is out of reach, and these flags decide the fill, the
 * border and the ink. The flags can hold together, so the order in which they are looked at
 * matters.
 */
import { StyleSheet } from 'react-native';

import { color, radius } from '../theme';
import { AppText } from '../widgets/AppText';
import type { Ink } from '../widgets/look/ink';
import { Touchable } from '../widgets/Touchable';

export interface CalendarDayProps {
  number: number;
  /** The whole date, for a screen reader. */
  label: string;
  isChosen: boolean;
  isToday: boolean;
  disabled: boolean;
  onPress(): void;
}

/**
 * Later styles win over earlier ones. A chosen day that is also today has both the border and the
 * fill.
 */
export function CalendarDay({ number, label, isChosen, isToday, disabled, onPress }: CalendarDayProps) {
  const ink = inkOf({ isChosen, isToday, disabled });
  return (
    <Touchable
      role="button"
      aria-label={label}
      aria-pressed={isChosen}
      disabled={disabled}
      onPress={onPress}
      style={[styles.day, isToday && styles.today, isChosen && styles.chosen]}
    >
      <AppText type="bodyStrong" color={ink} style={[styles.number, isChosen && styles.bold]}>
        {number}
      </AppText>
    </Touchable>
  );
}

/**
 * The chosen day comes first because its number stands on the accent fill, even when the day is
 * disabled. Disabled comes before today: a today that can't be picked has a faint number but keeps
 * its border.
 */
function inkOf({ isChosen, isToday, disabled }: Pick<CalendarDayProps, 'isChosen' | 'isToday' | 'disabled'>): Ink {
  if (isChosen) return 'onAccent';
  if (disabled) return 'faint';
  return isToday ? 'accent' : 'text';
}

const styles = StyleSheet.create({
  day: { flex: 1, alignItems: 'center', justifyContent: 'center', margin: 2, borderRadius: radius.pill },
  today: { borderWidth: 1, borderColor: color.accent },
  chosen: { backgroundColor: color.accent },
  number: { fontVariant: ['tabular-nums'] },
  bold: { fontWeight: '700' },
});
