/*
 * Sums up a finished race: distance, time, how it went against the target and what recovery means
 * now. The wording comes from todayTexts, and a button leads on to the setup wizard for the next
 * goal.
 */
import { useRouter } from 'expo-router';

import { formatDuration } from '@/core/format';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { FactRow } from '@/shell/widgets/rows/FactRow';

import { formatKm } from '../../format';
import type { RaceResult } from '../../plan';
import { recoveryText, targetText } from './todayTexts';

export function RaceResultCard({ result }: { result: RaceResult }) {
  const router = useRouter();
  // Can be empty, in which case the line is left out. Otherwise isMet decides between the good and
  // the warning colour.
  const target = targetText(result);
  return (
    <Card>
      <FactRow icon="flag-checkered">Race complete · {formatKm(result.distanceKm)}</FactRow>
      <AppText type="figureL" color="accent">
        {formatDuration(result.timeS)}
      </AppText>
      {target && <AppText color={target.isMet ? 'good' : 'warn'}>{target.text}</AppText>}
      <AppText type="small" color="soft">
        {recoveryText(result)}
      </AppText>
      <Button label="Plan your next goal" stretch onPress={() => router.push('/running/setup-wizard')} />
    </Card>
  );
}
