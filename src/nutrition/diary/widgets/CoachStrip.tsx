/*
 * Shows a single line that leads to the calorie coach, with a mark when a check-in is due. The
 * line depends on whether the coaching is unknown, switched on or switched off; where a tap leads
 * is up to the caller.
 */
import { StyleSheet } from 'react-native';

import { radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Pill } from '@/shell/widgets/signs/Pill';
import { Touchable } from '@/shell/widgets/Touchable';

import type { NutritionCoaching } from '../../coachRecords';
import { isCheckInDue } from '../../coach/checkIn';
import { coachLine } from '../coachLine';

export interface CoachStripProps {
  /** Null while nobody knows whether there is a coach. */
  coaching: NutritionCoaching | null;
  /**
   * Gets no arguments: the caller has the same coaching data and picks the route from it.
   */
  onPress(): void;
}

/** What the calorie coach works on, and the way to it. */
export function CoachStrip({ coaching, onPress }: CoachStripProps) {
  // Null has to be ruled out first, before the flag is read. Unknown coaching gets a neutral name,
  // since an invitation to set a goal could be wrong for somebody who already has a coach.
  const line = !coaching
    ? 'Calorie coach'
    : coaching.coaching_enabled
      ? coachLine(coaching)
      : 'Set a goal, get coached';
  return (
    <Touchable role="link" onPress={onPress} style={styles.strip}>
      <Icon name="trending-up" size={size.iconMedium} color="accent" />
      <AppText type="small" numberOfLines={1} style={styles.line}>
        {line}
      </AppText>
      {coaching && isCheckInDue(coaching) && <Pill label="Check-in due" />}
      <Icon name="chevron-right" size={size.iconMedium} color="muted" />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: size.touch,
    paddingHorizontal: space.xs,
    borderRadius: radius.inner,
  },
  line: { flex: 1 },
});
