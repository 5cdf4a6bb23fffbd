import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { radius, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { SkeletonBlock } from '@/shell/widgets/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/SkeletonPulse';

import { useRunningStore } from '../store';

export interface UnknownProps {
  /** "Your plan". */
  what: string;
  /** The heights of what is to come. */
  heights: readonly number[];
  onRetry(): void;
}

/** Stands where nobody knows yet whether there is something. */
export function Unknown({ what, heights, onRetry }: UnknownProps) {
  const isOnline = useIsOnline();
  // All of the dashboard loads at the same time.
  const isLoading = useRunningStore((store) => store.isLoading);
  if (!isLoading) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title={`${what} can't be loaded`}
        message={isOnline ? undefined : 'Once you are online again, it shows up here.'}
        actions={[{ label: 'Try again', onPress: onRetry }]}
      />
    );
  }
  return (
    <View role="progressbar" aria-label="Loading" style={styles.blocks}>
      {heights.map((height, index) => (
        <SkeletonPulse key={index} index={index}>
          <SkeletonBlock width="100%" height={height} radius={radius.card} />
        </SkeletonPulse>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ blocks: { gap: space.s } });
