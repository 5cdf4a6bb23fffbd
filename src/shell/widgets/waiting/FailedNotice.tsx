import { StyleSheet, View } from 'react-native';

import { discardFailedAction, tryActionAgain } from '@/core/queue/store';
import type { OutboxEntry } from '@/core/queue/records';

import { appAlert } from '../../dialog/appAlert';
import { color, radius, space } from '../../theme';
import { AppText } from '../AppText';
import { Button } from '../Button';

export interface FailedNoticeProps {
  /** Says what is not saved: "“Legs” is not in your history yet." */
  text: string;
  entry: OutboxEntry;
  /** For a deletion: the label that leaves things as they are. Nothing is lost by that, so nobody is asked. */
  keepLabel?: string;
}

/** Stands where something belongs that the person made and the server didn't take. */
export function FailedNotice({ text, entry, keepLabel }: FailedNoticeProps) {
  const drop = () => void discardFailedAction(entry.id);
  const discard = () =>
    appAlert('Discard this?', 'It exists only on this phone.', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Discard', style: 'destructive', onPress: drop },
    ]);
  return (
    <View role="alert" accessibilityLiveRegion="assertive" style={styles.box}>
      <AppText type="bodyStrong">{text}</AppText>
      <AppText type="small" color="bad">
        {entry.lastError}
      </AppText>
      <View style={styles.actions}>
        <Button size="small" kind="text" label={keepLabel ?? 'Discard'} onPress={keepLabel ? drop : discard} />
        <Button size="small" kind="quiet" label="Try again" onPress={() => void tryActionAgain(entry.id)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: space.xs, padding: space.l, borderRadius: radius.card, backgroundColor: color.badGround },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s, marginTop: space.xs },
});
