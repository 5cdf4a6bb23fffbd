import type { Data } from '../../data';
import { defineTable } from '../../table';
import { removeLikesOn } from './likes';

export interface Comment {
  id: string;
  targetType: 'exercise' | 'run_post';
  targetId: string;
  /** Null for a comment, the comment's id for a reply to it. Nobody replies to replies. */
  parentId: string | null;
  authorId: number;
  body: string;
  /** The phone's own name for it, by which a repeated create is known. */
  clientId: string | null;
  createdAt: string;
  /** A deleted comment has no text any more. It stays so that a create that comes late doesn't bring it back. */
  deletedAt: string | null;
}

export const NEW_COMMENT: Pick<Comment, 'parentId' | 'clientId' | 'deletedAt'> = {
  parentId: null,
  clientId: null,
  deletedAt: null,
};

export const comments = defineTable<Comment>('comments', String, NEW_COMMENT);

/** With the replies, oldest first. */
export const commentsOn = (data: Data, targetType: Comment['targetType'], targetId: string) =>
  data
    .table(comments)
    .filter((one) => one.targetType === targetType && one.targetId === targetId && one.deletedAt === null)
    .sort((a, b) => a.createdAt.localeCompare(b.createdAt));

/** The replies go with it. */
export function deleteComment(data: Data, { id, targetType, targetId }: Readonly<Comment>, deletedAt: string): void {
  for (const one of commentsOn(data, targetType, targetId)) {
    if (one.id !== id && one.parentId !== id) continue;
    data.table(comments).update(one.id, { deletedAt, body: '' });
    removeLikesOn(data, 'comment', one.id);
  }
}

/** For when there is nothing left to comment on. */
export function removeCommentsOn(data: Data, targetType: Comment['targetType'], targetId: string): void {
  const table = data.table(comments);
  for (const { id } of table.filter((one) => one.targetType === targetType && one.targetId === targetId)) {
    table.remove(id);
    removeLikesOn(data, 'comment', id);
  }
}
