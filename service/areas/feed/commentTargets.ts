/*
 * Finds the exercise or post that a comment is about and refuses whoever may not see it.
 * `findTarget` reduces both kinds to an owner and a visibility check, which `targetFor` runs for
 * the visitor. A missing target and a hidden one end in the same 404, so the answer doesn't tell
 * which it was.
 */
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { canSeeExercise, exercises } from '../exercises/records';
import { canSeeContent, people, type Person } from '../people/records';
import type { Comment } from './comments';
import { posts } from './posts';

/** What a comment is about. */
export interface CommentTarget {
  ownerId: number;
  isSeenBy(visitor: Person | null): boolean;
}

function findTarget(data: Data, { targetId, targetType }: Pick<Comment, 'targetId' | 'targetType'>) {
  if (targetType === 'exercise') {
    const exercise = data.table(exercises).get(targetId);
    if (!exercise || exercise.removed) return undefined;
    return { ownerId: exercise.ownerId, isSeenBy: (visitor: Person | null) => canSeeExercise(data, visitor, exercise) };
  }
  const post = data.table(posts).get(targetId);
  // A post that isn't published, or whose author isn't found, counts as no target.
  const author = post?.published && data.table(people).get(post.authorId);
  return author
    ? { ownerId: author.id, isSeenBy: (visitor: Person | null) => canSeeContent(data, visitor, author) }
    : undefined;
}

/** Whoever may not see something doesn't read what is said of it either. */
export function targetFor(
  data: Data,
  visitor: Person | null,
  about: Pick<Comment, 'targetId' | 'targetType'>,
): CommentTarget {
  const target = findTarget(data, about);
  if (!target?.isSeenBy(visitor)) throw new Refusal(404, 'There is nothing to comment on any more.');
  return target;
}
