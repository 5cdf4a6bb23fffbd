/*
 * Draws the outcome of a trainer search: a failure with a retry, a note that nobody matches, or a
 * row for each trainer. The two flags are tested before the list, so a failure hides whatever the
 * list still holds. It keeps no state; a tap goes back through onRetry or onConnect, and
 * connecting returns as a prop to lock the buttons.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Pill } from '@/shell/widgets/signs/Pill';

import type { CoachSearchResult } from '../records';
import { Person } from './Person';

export interface TrainerResultsProps {
  /** As it stands in the field. */
  typed: string;
  trainers: readonly CoachSearchResult[];
  /**
   * Needed beside the list: when trainers is empty and neither flag is set, nothing is drawn at
   * all.
   */
  foundNobody: boolean;
  hasFailed: boolean;
  onRetry(): void;
  /** The user name of the trainer who is being asked. */
  connecting: string | null;
  onConnect(username: string): void;
}

export function TrainerResults(props: TrainerResultsProps) {
  const { typed, trainers, foundNobody, hasFailed, onRetry, connecting, onConnect } = props;
  if (hasFailed) {
    return (
      <View role="alert" accessibilityLiveRegion="assertive" style={styles.failed}>
        <AppText color="soft" style={styles.reason}>
          Trainers can&apos;t be searched right now
        </AppText>
        <Button size="small" kind="quiet" label="Try again" name="Search trainers again" onPress={onRetry} />
      </View>
    );
  }
  if (foundNobody) {
    return (
      <View style={styles.nobody}>
        <AppText align="center">No trainers found matching &quot;@{typed}&quot;</AppText>
        <AppText type="small" color="muted" align="center">
          They need to enable coach mode first
        </AppText>
      </View>
    );
  }
  // Whatever status is neither active nor pending gets the button. While connecting is "ana", the
  // button in ana's row is busy and the buttons of all rows are disabled, so a second request
  // can't be started from here.
  return trainers.map(({ id, username, displayName, avatarUrl, connectionStatus }) => (
    <Person key={id} username={username} name={displayName} avatarUrl={avatarUrl}>
      {connectionStatus === 'active' ? (
        <Pill icon="check" label="Connected" />
      ) : connectionStatus === 'pending' ? (
        <Pill icon="clock-outline" label="Pending" color="soft" />
      ) : (
        <Button
          kind="tonal"
          size="small"
          label="Request"
          name={`Request ${displayName}`}
          busy={connecting === username}
          disabled={connecting !== null}
          onPress={() => onConnect(username)}
        />
      )}
    </Person>
  ));
}

const styles = StyleSheet.create({
  nobody: { gap: 2, paddingVertical: space.s },
  failed: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  reason: { flex: 1 },
});
