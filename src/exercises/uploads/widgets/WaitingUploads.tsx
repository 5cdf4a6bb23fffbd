/*
 * Shows the videos that are still entries of the offline queue and not yet upload jobs. The hook
 * picks them by kind from the whole outbox, and other widgets use it to count them or to find one
 * exercise's video. An entry that was given up gets a failure notice, any other a card with a way
 * to cancel it.
 */
import { StyleSheet, View } from 'react-native';

import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { useSocialOutbox } from '@/core/queue/state';
import { discardFailedAction } from '@/core/queue/store';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';
import { Icon } from '@/shell/widgets/Icon';

import { askToCancel } from '../askToCancel';
import { EARLY_VIDEO, type EarlyVideo, type NewExerciseUpload } from '../records';
import { shareLater } from '../shareVideo';

/**
 * Covers both kinds of entry: `exerciseId` is there only for a video whose exercise the server has
 * yet to make.
 */
type Waiting = OutboxEntry<NewExerciseUpload & Partial<EarlyVideo>>;

/** The videos that wait for reception, or that the server didn't want. */
export function useWaitingUploads(): readonly Waiting[] {
  // Selects the stored array itself and filters afterwards, since a filter inside the selector
  // would return a new array each time.
  const entries = useSocialOutbox((outbox) => outbox.entries);
  // The cast rests on the kind alone; no payload is checked here.
  return entries.filter(({ kind }) => [shareLater.kind, EARLY_VIDEO].includes(kind)) as readonly Waiting[];
}

/**
 * Canceling here drops the queue entry and touches no job. Without entries nothing is rendered,
 * not even the spacing.
 */
export function WaitingUploads() {
  return useWaitingUploads().map((entry) => (
    <View key={entry.id} style={styles.place}>
      {isGivenUp(entry) ? (
        <FailedNotice text={`“${entry.payload.name}” could not be uploaded.`} entry={entry} />
      ) : (
        <Card>
          <View style={styles.row}>
            <Icon name="clock-outline" size={size.iconMedium} color="soft" />
            <View style={styles.texts}>
              <AppText type="bodyStrong" numberOfLines={1}>
                {entry.payload.name}
              </AppText>
              <AppText type="caption" color="muted">
                Goes out when there is reception
              </AppText>
            </View>
            <Button
              kind="quiet"
              label="Cancel"
              onPress={() => askToCancel(entry.payload, () => discardFailedAction(entry.id))}
            />
          </View>
        </Card>
      )}
    </View>
  ));
}

const styles = StyleSheet.create({
  place: { paddingBottom: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
});
