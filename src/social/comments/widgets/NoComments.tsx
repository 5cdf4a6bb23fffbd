/*
 * Fills the place of comments that the list can't show, choosing by the state of the thread
 * between placeholders, a notice of deletion, a failure with a retry, and an invitation to write.
 * The sheet uses it both as the empty list and as the footer below comments that the viewer has
 * just written.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import type { CommentThread } from '../threads';

const MOST_PLACEHOLDERS = 6;

interface NoCommentsProps {
  thread: CommentThread;
  /** How many there should be. */
  expected: number;
  /** The viewer has written one, which stands above. */
  hasOwn: boolean;
  onTryAgain(): void;
}

/** Stands for the comments that the list doesn't have: they are on their way, can't be had, or nobody has written any. */
export function NoComments({ thread: { refreshing, answer }, expected, hasOwn, onTryAgain }: NoCommentsProps) {
  // Checked first, so a retry shows placeholders again rather than the old failure.
  if (refreshing || answer === 'none') {
    // At least one and at most six: 0 expected gives 1, 3 gives 3, and 40 gives 6.
    const count = Math.min(Math.max(expected, 1), MOST_PLACEHOLDERS);
    return (
      <View role="progressbar" aria-label="Loading comments" style={styles.placeholders}>
        {Array.from({ length: count }, (_, index) => (
          <SkeletonPulse key={index} index={index} style={styles.row}>
            <SkeletonBlock width={34} height={34} radius={radius.pill} style={styles.block} />
            <SkeletonBlock width={index % 2 ? '52%' : '74%'} height={62} radius={radius.card} style={styles.block} />
          </SkeletonPulse>
        ))}
      </View>
    );
  }
  if (answer === 'gone') {
    return (
      <EmptyState icon="comment-alert-outline" title="This was deleted" message="Nobody can comment on it any more." />
    );
  }
  // Writing still works in this state, which the message says unless the viewer has already done
  // so.
  if (answer === 'failed') {
    return (
      <EmptyState
        icon="comment-alert-outline"
        title="The comments could not be loaded"
        message={hasOwn ? undefined : 'You can write one all the same: it will be sent.'}
        actions={[{ label: 'Try again', onPress: onTryAgain }]}
      />
    );
  }
  // Left for an answer that did arrive, fresh or kept. The sheet shows no footer in those cases,
  // so this appears only when there are no rows.
  return <EmptyState icon="comment-outline" title="No comments yet" message="Be the first to say something." />;
}

const styles = StyleSheet.create({
  placeholders: { flex: 1, gap: 30 },
  row: { flexDirection: 'row', gap: space.m },
  block: { backgroundColor: color.control },
});
