import type { Comment } from './records';
import { hiddenReplies, type CommentThread } from './threads';

/** The list draws each by itself, so that a hundred replies cost no more than those in sight. */
export type ThreadRow = { id: string } & (
  | { kind: 'comment' | 'reply'; comment: Comment }
  | { kind: 'more'; parentId: string; hidden: number; isLoading: boolean }
);

/** Comments with their replies below them, and above those a way to the ones that aren't loaded. */
export const rowsOf = (thread: Pick<CommentThread, 'items' | 'replies' | 'repliesLoading'>): ThreadRow[] =>
  thread.items.flatMap((comment) => {
    const { id } = comment;
    const hidden = hiddenReplies(thread, comment);
    const isLoading = thread.repliesLoading[id] ?? false;
    return [
      { id, kind: 'comment' as const, comment },
      ...(hidden > 0 ? [{ id: `more:${id}`, kind: 'more' as const, parentId: id, hidden, isLoading }] : []),
      ...(thread.replies[id] ?? []).map((reply) => ({ id: reply.id, kind: 'reply' as const, comment: reply })),
    ];
  });
