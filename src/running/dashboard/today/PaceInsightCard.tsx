/*
 * Presents a pace insight and sends the user's answer to the running store. Both buttons take the
 * same path and differ in the flag they pass, so turning the offer down is a request too and not
 * just a way to hide the card. The card doesn't close itself: it is shown for as long as its
 * parent renders it.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { Icon } from '@/shell/widgets/Icon';

import type { PaceInsight } from '../../plan';
import { useRunningStore } from '../../store';
import { insightText } from './todayTexts';

/** The plan offers other paces; it changes nothing by itself. */
export function PaceInsightCard({ insight }: { insight: PaceInsight }) {
  // One busy state serves both buttons, so while one answer is being sent the other can't be
  // given.
  const { isBusy, run } = useWork({ alert: 'Error' });
  const { title, text, isAhead } = insightText(insight);
  // The action is read from the store at the moment of the press; a subscription would add
  // nothing, since the card shows none of the store's data. If the request fails, useWork shows
  // the message and the buttons can be pressed again.
  const answer = (accept: boolean) =>
    void run(() => useRunningStore.getState().applyPaceInsight(accept), 'Could not update your paces.');
  return (
    <Card>
      <View style={styles.head}>
        <Icon name={isAhead ? 'trending-up' : 'shield-half-full'} color={isAhead ? 'accent' : 'warn'} />
        <AppText type="head" role="heading" aria-level={2} style={styles.title}>
          {title}
        </AppText>
      </View>
      <AppText color="soft">{text}</AppText>
      <View style={styles.actions}>
        <Button label="Not now" kind="quiet" disabled={isBusy} onPress={() => answer(false)} />
        <Button
          label={isBusy ? 'Updating…' : 'Update paces'}
          kind="tonal"
          disabled={isBusy}
          onPress={() => answer(true)}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  title: { flex: 1 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
});
