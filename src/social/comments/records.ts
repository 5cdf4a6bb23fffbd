import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import { useProfileStore } from '@/core/profile/store';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';

/** An exercise, in a clip or in its player, or a post of the feed. */
export type CommentTargetType = 'exercise' | 'run_post';

export interface CommentTarget {
  targetType: CommentTargetType;
  targetId: string;
}

export interface Comment extends CommentTarget {
  id: string;
  /** The viewer's own comments keep the name that their phone gave them. */
  clientId: string | null;
  /** The comment that a reply belongs to; null for a comment. Nobody replies to replies. */
  parentId: string | null;
  author: { id: number; username: string; avatarUrl: string | null };
  body: string;
  status: string;
  replyCount: number;
  likeCount: number;
  likedByMe: boolean;
  viewerCanEdit: boolean;
  viewerCanDelete: boolean;
  editedAt: string | null;
  deletedAt: string | null;
  createdAt: string;
  updatedAt: string;
}

/** Written on this phone, and not yet known to be on the server. */
export interface PendingComment extends Comment {
  pending: true;
  pendingEntryId: string;
  /** Why the server didn't take it; it then waits for the person to decide. */
  failure: string | null;
}

export const isPending = (comment: Comment): comment is PendingComment => 'pending' in comment;

export function normalizeComment(answer: unknown): Comment {
  const { text, number, flag, value } = read(answer);
  const author = read(value('author'));
  return {
    id: text('id'),
    clientId: text('clientId', null),
    targetType: text('targetType') === 'run_post' ? 'run_post' : 'exercise',
    targetId: text('targetId'),
    parentId: text('parentId', null),
    author: {
      id: author.number('id'),
      username: author.text('username') || 'unknown',
      avatarUrl: getFullUrl(author.text('avatarUrl')),
    },
    body: text('body'),
    status: text('status') || 'active',
    replyCount: number('replyCount'),
    likeCount: number('likeCount'),
    likedByMe: flag('likedByMe'),
    viewerCanEdit: flag('viewerCanEdit'),
    viewerCanDelete: flag('viewerCanDelete'),
    editedAt: text('editedAt', null),
    deletedAt: text('deletedAt', null),
    createdAt: text('createdAt'),
    updatedAt: text('updatedAt'),
  };
}

/** A comment or a reply as its author sent it. */
export interface CommentDraft extends CommentTarget {
  /** The phone's own name for it, by which the server knows a repeated create. */
  clientId: string;
  /** Earlier versions have queued comments without it. */
  parentId?: string | null;
  body: string;
}

function meCommentAuthor(): Comment['author'] {
  const { username, avatarUrl } = useProfileStore.getState();
  return { id: 0, username: username || 'you', avatarUrl };
}

/** Stands for a comment that the server doesn't have yet. */
export function makeOptimisticComment(
  { clientId, targetType, targetId, parentId = null, body }: CommentDraft,
  entry: OutboxEntry,
): PendingComment {
  const createdAt = new Date(entry.createdAt).toISOString();
  return {
    id: clientId,
    clientId,
    targetType,
    targetId,
    parentId,
    author: meCommentAuthor(),
    body,
    status: 'active',
    replyCount: 0,
    likeCount: 0,
    likedByMe: false,
    viewerCanEdit: true,
    viewerCanDelete: true,
    editedAt: null,
    deletedAt: null,
    createdAt,
    updatedAt: createdAt,
    pending: true,
    pendingEntryId: entry.id,
    failure: isGivenUp(entry) ? entry.lastError : null,
  };
}
