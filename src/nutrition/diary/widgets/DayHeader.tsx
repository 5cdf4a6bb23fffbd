/*
 * Heads the diary with the shown day, arrows to its neighbours and a link to the goals. It holds
 * no state: the day comes in from outside, and taps go back out as a step or as a wish to pick a
 * date. A day with a labelled target also gets a badge beside the title.
 */
import { StyleSheet, View } from 'react-native';

import type { LocalDate } from '@/core/localDate';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Touchable } from '@/shell/widgets/Touchable';

import { GoalsLink } from '../../goals/widgets/GoalsLink';
import type { DayTarget } from '../../goalRecords';
import { dayLabel, longDay } from '../days';

export interface DayHeaderProps {
  day: LocalDate;
  /**
   * Needed only to name the day: 2027-03-04 is "Yesterday" when this is 2027-03-05.
   */
  today: LocalDate;
  /**
   * Null while the day's summary isn't there, and also when it has no target.
   */
  target: DayTarget | null;
  /**
   * -1 for the day before, 1 for the day after. The caller works out the date.
   */
  onStep(days: 1 | -1): void;
  /**
   * Only asks for a date to be picked; the caller opens the calendar.
   */
  onPick(): void;
}

/**
 * The badge depends on the label, so a target without one shows nothing. The day's name is a
 * polite live region, which lets a screen reader announce the new day after a step.
 */
export const DayHeader = ({ day, today, target, onStep, onPick }: DayHeaderProps) => (
  <ScreenHeader title="Nutrition" beside={target?.label && <DayBadge {...target} />} actions={<GoalsLink />}>
    <View style={styles.row}>
      <IconButton icon="chevron-left" label="Day before" color="text" onPress={() => onStep(-1)} />
      <Touchable role="button" onPress={onPick} style={styles.day}>
        <AppText type="bodyStrong" align="center" accessibilityLiveRegion="polite" style={styles.label}>
          {dayLabel(day, today)}
        </AppText>
        <AppText type="caption" color="muted" align="center" numberOfLines={1}>
          {`${longDay(day)}  ·  tap to pick a date`}
        </AppText>
      </Touchable>
      <IconButton icon="chevron-right" label="Day after" color="text" onPress={() => onStep(1)} />
    </View>
  </ScreenHeader>
);

/** Says what is special about the day. */
function DayBadge({ label, mode }: DayTarget) {
  // A fasting day gets a moon on a filled badge, any other an outlined one with a calendar. Ink
  // and ground have to change together, as "onAccent" is meant for the accent color behind it.
  const isFast = mode === 'fast';
  const ink = isFast ? 'onAccent' : 'soft';
  return (
    <View style={[styles.badge, isFast && styles.fast]}>
      <Icon name={isFast ? 'weather-night' : 'calendar-blank-outline'} size={size.iconSmall} color={ink} />
      <AppText type="caption" color={ink} numberOfLines={1} style={styles.badgeText}>
        {label}
      </AppText>
    </View>
  );
}

/**
 * The negative margin moves the arrows outwards, towards the screen's edges. `badgeText` may
 * shrink, so a long label is cut off inside the badge instead of widening it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginHorizontal: -space.s, paddingBottom: space.s },
  day: { flex: 1, minHeight: size.touch, justifyContent: 'center', borderRadius: radius.inner },
  label: { fontWeight: '700' },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    minHeight: 26,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.pill,
  },
  fast: { borderColor: color.accent, backgroundColor: color.accent },
  badgeText: { flexShrink: 1 },
});
