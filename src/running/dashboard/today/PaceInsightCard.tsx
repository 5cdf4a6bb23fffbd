import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';

import type { PaceInsight } from '../../plan';
import { useRunningStore } from '../../store';
import { SegmentCard } from '../../widgets/SegmentCard';
import { insightText } from './todayTexts';

/** The plan offers other paces; it changes nothing by itself. */
export function PaceInsightCard({ insight }: { insight: PaceInsight }) {
  const [isBusy, setIsBusy] = useState(false);
  const { title, text, isAhead } = insightText(insight);
  const answer = async (accept: boolean) => {
    setIsBusy(true);
    try {
      await useRunningStore.getState().applyPaceInsight(accept);
    } catch (error) {
      logFailure('The answer to the pace insight failed', error);
    }
    setIsBusy(false);
  };
  return (
    <SegmentCard>
      <View style={styles.head}>
        <Icon name={isAhead ? 'trending-up' : 'shield-half-full'} color={isAhead ? 'accent' : 'warn'} />
        <AppText type="head" role="heading" aria-level={2} style={styles.title}>
          {title}
        </AppText>
      </View>
      <AppText color="soft">{text}</AppText>
      <View style={styles.actions}>
        <Button label="Not now" kind="quiet" disabled={isBusy} onPress={() => void answer(false)} />
        <Button
          label={isBusy ? 'Updating…' : 'Update paces'}
          kind="tonal"
          disabled={isBusy}
          onPress={() => void answer(true)}
        />
      </View>
    </SegmentCard>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  title: { flex: 1 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
});
