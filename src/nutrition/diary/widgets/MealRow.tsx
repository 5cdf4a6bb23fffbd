/*
 * Draws one meal of a section as a row with several ways to open it. A press on the time asks for
 * a change of the time, while a long press on the text and the button with the dots pass no mode;
 * all of them call the same onOpen with the meal itself. A pending meal is faded and gets an icon,
 * a clock or, once refused, an alert.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { Touchable } from '@/shell/widgets/Touchable';

import type { Meal } from '../../records';
import { shortTime } from '../mealTimes';

export type OpenMeal = (meal: Meal, mode?: 'time') => void;

export interface MealRowProps {
  meal: Meal;
  onOpen: OpenMeal;
}

/**
 * Drawing is skipped while `meal` and `onOpen` stay the same references. The owner therefore has
 * to keep onOpen stable and pass a new object for a changed meal.
 */
export const MealRow = memo(function MealRow({ meal, onOpen }: MealRowProps) {
  // isRefused counts only together with pending, as the icon stands inside that check. An empty
  // time shows as "--:--" and can still be pressed to set one.
  const { name, time, calories, protein_g, carbs_g, fat_g, pending, isRefused } = meal;
  // Each amount holds a single space, and `unbroken` replaces just the first one: "12g protein"
  // stays whole, and the line breaks around the dots.
  return (
    <View style={styles.row}>
      <Touchable
        role="button"
        aria-label={`${time ? shortTime(time) : 'No time'}, change the time of ${name}`}
        onPress={() => onOpen(meal, 'time')}
        reach={(size.touch - CHIP) / 2}
        style={[styles.time, !time && styles.untimed]}
      >
        <AppText type="small" color="soft" style={styles.figures}>
          {time ? shortTime(time) : '--:--'}
        </AppText>
      </Touchable>
      <Touchable
        // For keys there is the button behind it.
        focusable={false}
        onLongPress={() => onOpen(meal)}
        style={[styles.meal, pending && styles.pending]}
      >
        <View style={styles.name}>
          <AppText type="bodyStrong" numberOfLines={1} style={styles.cut}>
            {name}
          </AppText>
          {pending && (
            <Icon
              name={isRefused ? 'alert-circle-outline' : 'clock-outline'}
              size={13}
              color={isRefused ? 'bad' : 'soft'}
            />
          )}
        </View>
        <AppText type="caption" color="muted">
          {[`${calories} kcal`, `${protein_g}g protein`, `${carbs_g}g carbs`, `${fat_g}g fat`]
            .map(unbroken)
            .join(' · ')}
        </AppText>
      </Touchable>
      <IconButton icon="dots-vertical" label={`More for ${name}`} size={size.iconMedium} onPress={() => onOpen(meal)} />
    </View>
  );
});

/**
 * Least height of the time's chip. `reach` gets half of what it lacks to size.touch, so both
 * follow from this number: for a touch size of 44 it would be (44 - 28) / 2 = 8.
 */
const CHIP = 28;

/** An amount stays on one line with its name. */
const unbroken = (text: string) => text.replace(' ', '\u00a0');

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 56, marginRight: -space.m },
  time: {
    minWidth: 46,
    minHeight: CHIP,
    marginRight: space.m,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.s,
    borderRadius: radius.tag,
    backgroundColor: color.control,
  },
  untimed: { opacity: 0.6 },
  figures: { fontWeight: '500', fontVariant: ['tabular-nums'] },
  meal: { flex: 1, minWidth: 0, paddingVertical: space.s },
  pending: { opacity: 0.6 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  cut: { flexShrink: 1 },
});
