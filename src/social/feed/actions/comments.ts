import { alsoChanges } from '@/core/queue/defineAction';
import { useProfileStore } from '@/core/profile/store';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { waitingActions } from '@/core/queue/state';
import { queueComment, queueDelete, queueReply } from '@/social/comments/actions';
import type { CommentTarget } from '@/social/comments/records';

import { changeCard, type Feed } from '../feed';

const steps = new Map([
  [queueComment.kind, 1],
  [queueReply.kind, 1],
  [queueDelete.kind, -1],
]);

const stepOf = (entry: OutboxEntry) => (isGivenUp(entry) ? 0 : (steps.get(entry.kind) ?? 0));

const withCount = (feed: Feed, postId: string, count: (before: number) => number): Feed =>
  changeCard(feed, postId, (card) => ({ ...card, commentCount: Math.max(0, count(card.commentCount)) }));

type Commented = CommentTarget & { body?: string };

const shown = {
  change(feed: Feed, { targetType, targetId, body }: Commented, entry: OutboxEntry): Feed {
    const step = stepOf(entry);
    if (targetType !== 'run_post' || step === 0) return feed;
    const counted = withCount(feed, targetId, (before) => before + step);
    if (step < 0 || !body) return counted;
    const latestComment = { username: useProfileStore.getState().username ?? 'you', body };
    return changeCard(counted, targetId, (card) => ({ ...card, latestComment }));
  },
};

/** Comments that wait for the server show on the cards as well. */
export const commentActions = [queueComment, queueReply, queueDelete].map((action) =>
  alsoChanges<Feed, Commented, unknown>(action, shown),
);

/** `count` is what the person sees; what waits of it comes on top of what the server has. */
export function withCommentCount(feed: Feed, postId: string, count: number): Feed {
  const waiting = waitingActions()
    .filter(({ payload }) => (payload as Partial<CommentTarget> | null)?.targetId === postId)
    .reduce((sum, entry) => sum + stepOf(entry), 0);
  return withCount(feed, postId, () => count - waiting);
}
