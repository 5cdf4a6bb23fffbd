/*
 * Shows a pulsing block while an answer is awaited, and a card with a button to try again once the
 * request has failed. It keeps no state: the owner tells it which of the two applies and takes it
 * away when the answer is there.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

export interface WaitingProps {
  /** "Your clients" */
  what: string;
  /**
   * Of the placeholder only; the card after a failure is as high as its content.
   */
  height: number;
  /** It was asked for in vain. */
  hasFailed: boolean;
  /**
   * The owner has to take back `hasFailed` for the placeholder to return.
   */
  onRetry(): void;
}

/** Stands where nobody knows yet whether there is something. */
export function Waiting({ what, height, hasFailed, onRetry }: WaitingProps) {
  if (!hasFailed) {
    return (
      <SkeletonPulse>
        <SkeletonBlock width="100%" height={height} radius={radius.card} />
      </SkeletonPulse>
    );
  }
  return (
    <View style={styles.card}>
      <AppText color="soft" style={styles.text}>
        {what} can&apos;t be loaded
      </AppText>
      <Button size="small" kind="quiet" label="Try again" name={`Try again: ${what}`} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    ...surface.card,
  },
  text: { flex: 1 },
});
