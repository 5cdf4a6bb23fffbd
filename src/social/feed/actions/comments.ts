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

/** How a card shows the post after a comment on it, or after its deletion. */
function afterComment(card: ActivityPostCard, comment: Commented, entry: OutboxEntry): ActivityPostCard {
  const step = stepOf(entry);
  if (comment.targetType !== 'run_post' || step === 0) return card;
  const { body, gone = [], newest = null } = comment;
  const { latestComment } = card;
  const isLatest = ({ username, body: said }: Said) =>
    username === latestComment?.username && said === latestComment.body;
  const own = step > 0 && body ? { username: useProfileStore.getState().username ?? 'you', body } : null;
  // The server may have counted it already, though its answer to the comment is still on its way.
  if (own && isLatest(own)) return card;
  return {
    ...card,
    commentCount: Math.max(0, card.commentCount + step),
    latestComment: own ?? (gone.some(isLatest) ? newest : latestComment),
  };
}

const shown = {
  change: (feed: Feed, comment: Commented, entry: OutboxEntry): Feed =>
    changeCard(feed, comment.targetId, (card) => afterComment(card, comment, entry)),
};

/** Comments that wait for the server show on the cards as well. */
export const commentActions = [queueComment, queueReply, queueDelete].map((action) =>
  alsoChanges<Feed, Commented, unknown>(action, shown),
);

/** `count` is what the person sees now; what waits of it comes on top of what the server has. */
export function withCommentCount(postId: string, count: number): (feed: Feed) => Feed {
  const waiting = waitingActions().filter(
    ({ payload }) => (payload as Partial<CommentTarget> | null)?.targetId === postId,
  );
  return (feed) =>
    changeCard(feed, postId, (card) => {
      const seen = waiting.reduce((before, entry) => afterComment(before, entry.payload as Commented, entry), card);
      return { ...card, commentCount: Math.max(0, card.commentCount + count - seen.commentCount) };
    });
}
