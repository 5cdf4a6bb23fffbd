import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import type { NutritionCoaching } from '../../records';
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
  const label = daysLeft > 0 ? `Checked in ✓ · next in ${daysLeft}d` : 'Check in & update targets';
  return (
    <View style={styles.card}>
      <AppText type="head" role="heading" aria-level={2}>
        {goalLine(coaching)}
      </AppText>
      <StatRow stats={statusStats(coaching)} />
      {coaching.tdee_confidence < SURE && (
        <AppText type="small" color="soft">
          {`Log meals daily and weigh in from My Progress › Body — the coach gets smarter with data (${coaching.weigh_ins} weigh-ins so far).`}
        </AppText>
      )}
      <Button
        label={isCheckingIn ? 'Updating…' : label}
        kind={daysLeft > 0 ? 'quiet' : 'solid'}
        disabled={isCheckingIn || daysLeft > 0}
        stretch
        onPress={onCheckIn}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.l, padding: space.l, borderRadius: radius.card, backgroundColor: color.raised },
});
