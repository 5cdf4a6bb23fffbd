/*
 * Keeps the likes of posts and of comments in one table, a row for each person and target. The
 * kind is part of every search, so a post and a comment with equal ids don't share their likes.
 */
import type { Data } from '../../data';
import { defineTable } from '../../table';

export type LikedKind = 'post' | 'comment';

interface Like {
  id: string;
  kind: LikedKind;
  targetId: string;
  personId: number;
}

const likes = defineTable<Like>('likes', String);

/** The first one first. */
export const likesOn = (data: Data, kind: LikedKind, targetId: string) =>
  data.table(likes).filter((like) => like.kind === kind && like.targetId === targetId);

/** However often it is sent, it counts once. */
export function setLike(data: Data, kind: LikedKind, targetId: string, personId: number, isLiked: boolean): void {
  // With the person's own row known, a repeated like or a repeated removal meets neither condition
  // and changes nothing.
  const own = likesOn(data, kind, targetId).find((like) => like.personId === personId);
  if (isLiked && !own) data.table(likes).insert({ kind, targetId, personId });
  if (!isLiked && own) data.table(likes).remove(own.id);
}

export function removeLikesOn(data: Data, kind: LikedKind, targetId: string): void {
  for (const { id } of likesOn(data, kind, targetId)) data.table(likes).remove(id);
}
