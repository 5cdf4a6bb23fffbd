import { alsoChanges } from '@/core/queue/defineAction';
import { useProfileStore } from '@/core/profile/store';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { waitingActions } from '@/core/queue/state';
import { queueComment, queueDelete, queueReply, type CommentDelete, type Said } from '@/social/comments/actions';
import type { CommentTarget } from '@/social/comments/records';

import { changeCard, type Feed } from '../feed';
import type { ActivityPostCard } from '../records';

type Commented = CommentTarget & Partial<Pick<CommentDelete, 'count' | 'gone' | 'newest'>> & { body?: string };

/** By how many comments there are more, as long as the server hasn't heard of it. */
function stepOf(entry: OutboxEntry): number {
  if (isGivenUp(entry)) return 0;
  if (entry.kind === queueDelete.kind) return -((entry.payload as Commented).count ?? 1);
  return entry.kind === queueComment.kind || entry.kind === queueReply.kind ? 1 : 0;
}

const withCount = (feed: Feed, postId: string, count: (before: number) => number): Feed =>
  changeCard(feed, postId, (card) => ({ ...card, commentCount: Math.max(0, count(card.commentCount)) }));

/** The comment that a card shows after a change. */
function latestAfter({ latestComment }: ActivityPostCard, comment: Commented, step: number): Said | null {
  const { body, gone = [], newest = null } = comment;
  if (step > 0) return body ? { username: useProfileStore.getState().username ?? 'you', body } : latestComment;
  const isShown = ({ username, body: said }: Said) =>
    username === latestComment?.username && said === latestComment.body;
  return gone.some(isShown) ? newest : latestComment;
}

const shown = {
  change(feed: Feed, comment: Commented, entry: OutboxEntry): Feed {
    const step = stepOf(entry);
    if (comment.targetType !== 'run_post' || step === 0) return feed;
    return changeCard(
      withCount(feed, comment.targetId, (before) => before + step),
      comment.targetId,
      (card) => ({
        ...card,
        latestComment: latestAfter(card, comment, step),
      }),
    );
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
