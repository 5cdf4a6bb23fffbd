import { StyleSheet, View } from 'react-native';

import { radius, space } from '../../theme';
import { NotLoaded } from './NotLoaded';
import { SkeletonBlock } from './SkeletonBlock';
import { SkeletonPulse } from './SkeletonPulse';

export interface UnknownProps {
  /** As the beginning of a sentence: "Your meals". */
  what: string;
  /** The heights of what is to come. */
  heights: readonly number[];
  /** No answer has come. */
  hasFailed: boolean;
  onRetry(): void;
}

/** Stands where nobody knows yet whether there is something. */
export function Unknown({ what, heights, hasFailed, onRetry }: UnknownProps) {
  if (hasFailed) return <NotLoaded what={what} onRetry={onRetry} />;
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
