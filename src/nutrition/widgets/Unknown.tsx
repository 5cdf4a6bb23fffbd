import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { radius, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { SkeletonBlock } from '@/shell/widgets/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/SkeletonPulse';

interface UnknownProps {
  /** What it is, in the plural: "Your meals". */
  what: string;
  /** The heights of what is to come. */
  heights: readonly number[];
  /** No answer has come. */
  hasFailed: boolean;
  onRetry(): void;
}

/** Stands where nobody knows yet whether there is something. */
export function Unknown({ what, heights, hasFailed, onRetry }: UnknownProps) {
  const isOnline = useIsOnline();
  if (hasFailed) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title={`${what} can't be loaded`}
        message={isOnline ? undefined : 'Once you are online again, they show up here.'}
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
