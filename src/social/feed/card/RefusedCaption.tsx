/*
 * Finds the last failed caption change that was meant for this post and shows its text in a
 * notice, together with its queue entry. Failures of other posts are passed over, and without a
 * match nothing is drawn.
 */
import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { queueCaption } from '../actions/postChanges';
import type { ActivityPostCard } from '../records';

/** Stands on an own post whose new caption the server didn't take. */
export function RefusedCaption({ post: { id } }: { post: ActivityPostCard }) {
  const refused = useFailedActions(queueCaption.kind).map((entry) => ({
    entry,
    ...(entry.payload as Parameters<typeof queueCaption>[0]),
  }));
  const latest = refused.findLast(({ postId }) => postId === id);
  return latest && <FailedNotice text={`The caption “${latest.caption}” isn’t saved.`} entry={latest.entry} />;
}
