/*
 * Shows the coach's figures from one `NutritionCoaching` and decides what stands at the bottom:
 * the check-in button, or a note of the days left. The card keeps no state of its own: the record,
 * the busy flag and both handlers come from the caller, and only the height is read from the
 * profile store. Between the figures and the bottom, a sentence about a held weight and a hint to
 * gather more data appear, each under its own condition.
 */
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { useProfileStore } from '@/core/profile/store';
import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Touchable } from '@/shell/widgets/Touchable';

import type { NutritionCoaching } from '../../coachRecords';
import { StatRow } from '../../widgets/StatRow';
import { daysToCheckIn } from '../checkIn';
import { isLight } from '../healthyWeight';
import { goalLine, statusStats } from '../texts';

interface StatusCardProps {
  coaching: NutritionCoaching;
  /**
   * While true, the button is disabled and reads "Updating…", so a second press can't start
   * another check-in.
   */
  isCheckingIn: boolean;
  onCheckIn(): void;
  /** Leads to where somebody says what they weigh. */
  onWeighIn(): void;
}

/**
 * A `tdee_confidence` below this brings up the hint to log and weigh in; exactly 0.5 no longer
 * does.
 */
const SURE = 0.5;

/** What the coach knows of somebody, and the button that lets it set the targets. */
export function StatusCard({ coaching, isCheckingIn, onCheckIn, onWeighIn }: StatusCardProps) {
  // Zero or less means that a check-in is due and shows the button; 3 shows "next in 3d" instead.
  const daysLeft = daysToCheckIn(coaching);
  const heightCm = useProfileStore((profile) => profile.heightCm);
  // Only a maintain goal can be held: with any other goal the sentence stays away, however light
  // the trend weight is.
  const isHeld = coaching.goal_type === 'maintain' && isLight({ weightKg: coaching.trend_weight_kg, heightCm });
  return (
    <View style={styles.card}>
      <AppText type="head" role="heading" aria-level={2}>
        {goalLine(coaching)}
      </AppText>
      <StatRow stats={statusStats(coaching)} />
      {isHeld && (
        <AppText type="small" color="soft">
          Your weight is at the lower end of what is healthy for your height, so your calories hold it.
        </AppText>
      )}
      {coaching.tdee_confidence < SURE && (
        <Touchable role="link" onPress={onWeighIn} style={styles.hint}>
          <AppText type="small" color="soft">
            {'Log meals daily and weigh in from '}
            <AppText type="small" color="accent">
              My Progress › Body
            </AppText>
            {` — the coach gets smarter with data (${countOf(coaching.weigh_ins, 'weigh-in')} so far).`}
          </AppText>
        </Touchable>
      )}
      {daysLeft > 0 ? (
        <CheckedIn daysLeft={daysLeft} />
      ) : (
        <Button
          label={isCheckingIn ? 'Updating…' : 'Check in & update targets'}
          disabled={isCheckingIn}
          stretch
          onPress={onCheckIn}
        />
      )}
    </View>
  );
}

/** Stands in the button's place. It is there to be read, so it isn't as dim as a button that is off. */
const CheckedIn = ({ daysLeft }: { daysLeft: number }) => (
  <View role="button" aria-disabled style={styles.checkedIn}>
    <AppText type="actionMedium" color="soft">
      {`Checked in ✓ · next in ${daysLeft}d`}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  card: { gap: space.l, padding: space.l, ...surface.raised },
  hint: { minHeight: size.touch, justifyContent: 'center', borderRadius: radius.inner },
  checkedIn: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: size.buttonMedium,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
});
