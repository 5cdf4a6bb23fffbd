/*
 * Draws one round button for each weekday, with its colour, ink and border taken from the mode
 * that `dayMode` finds in the plan. It changes nothing itself: a press hands the day's key to the
 * caller, and the new look arrives with the next `plan`.
 */
import { StyleSheet, View } from 'react-native';

import { color, eatingDayColor, radius, size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import type { WeekdayPlan } from '../../goalRecords';
import { dayMode, WEEKDAYS } from '../week';

interface WeekDotsProps {
  plan: WeekdayPlan;
  /** Told which day by its key in the plan. */
  onPress(day: string): void;
}

/**
 * Smaller than a full touch target, so `reach` adds half of the difference on each side.
 */
const DIAMETER = 40;
const darkInk = ['fast', 'custom', 'training'];

/** From Monday to Sunday, each in the colour of its kind. */
export const WeekDots = ({ plan, onPress }: WeekDotsProps) => (
  <View style={styles.week}>
    {WEEKDAYS.map((name, index) => {
      // The plan is keyed by position, Monday being "0", so reordering `WEEKDAYS` would make a
      // press change another day.
      const day = String(index);
      const mode = dayMode(plan, day);
      return (
        <Touchable
          key={name}
          role="button"
          aria-label={`${name}, ${mode}`}
          reach={(size.touch - DIAMETER) / 2}
          onPress={() => onPress(day)}
          style={[styles.dot, { backgroundColor: eatingDayColor[mode] }, mode !== 'normal' && styles.marked]}
        >
          <AppText type="actionMedium" color={darkInk.includes(mode) ? 'onAccent' : 'text'}>
            {name[0]}
          </AppText>
        </Touchable>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  week: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: 2 },
  dot: {
    width: DIAMETER,
    height: DIAMETER,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
  marked: { borderWidth: 1, borderColor: color.accent },
});
