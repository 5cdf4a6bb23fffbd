import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import type { NutritionCoaching } from '../../coachRecords';
import { StatRow } from '../../widgets/StatRow';
import { daysToCheckIn } from '../checkIn';
import { goalLine, statusStats } from '../texts';

interface StatusCardProps {
  coaching: NutritionCoaching;
  isCheckingIn: boolean;
  onCheckIn(): void;
}

const SURE = 0.5;

/** What the coach knows of somebody, and the button that lets it set the targets. */
export function StatusCard({ coaching, isCheckingIn, onCheckIn }: StatusCardProps) {
  const daysLeft = daysToCheckIn(coaching);
  return (
    <View style={styles.card}>
      <AppText type="head" role="heading" aria-level={2}>
        {goalLine(coaching)}
      </AppText>
      <StatRow stats={statusStats(coaching)} />
      {coaching.tdee_confidence < SURE && (
        <AppText type="small" color="soft">
          {`Log meals daily and weigh in from My Progress › Body — the coach gets smarter with data (${countOf(coaching.weigh_ins, 'weigh-in')} so far).`}
        </AppText>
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
  checkedIn: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: size.buttonMedium,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
});
