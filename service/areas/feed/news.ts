/*
 * Tells people what others did with their posts and comments. Nobody hears of what they did
 * themselves. Likes go through notifyOnce because they can be taken back and given again, while a
 * new comment goes through notify, after a check that the same person isn't told twice of it.
 */
import type { NotificationKind } from '../../../src/core/contract/notifications';
import type { Data } from '../../data';
import { notify, notifyOnce, type Notification } from '../notifications/records';
import { findPerson, type Person } from '../people/records';
import { runs } from '../running/records';
import type { CommentTarget } from './commentTargets';
import { comments, type Comment } from './comments';
import { kindOf, type Post } from './posts';

const SHORT = 120;
/**
 * The ellipsis counts too: a text of 121 characters is cut to 119 and gets one more, so the result
 * is never longer than 120. Spaces before the cut go, so it doesn't end in " …".
 */
const shortened = (text: string) => (text.length > SHORT ? `${text.slice(0, SHORT - 1).trimEnd()}…` : text);

/** Where the app goes from there: to the post, and to the comment when there is one. */
const toPost = (postId: string, commentId?: string) => ({
  route: '/(tabs)/feed',
  post_id: postId,
  ...(commentId && { comment_id: commentId }),
});

export function tellOfKudos(data: Data, by: Person, post: Readonly<Post>): void {
  if (post.authorId === by.id) return;
  const run = post.runId === null ? undefined : data.table(runs).get(post.runId);
  // A run that is no longer in the table is called a run. The table is keyed by what kindOf gives,
  // so a new kind needs a word here.
  const what = { run: run?.runType === 'walk' ? 'walk' : 'run', text: 'post', achievement: 'achievement' }[
    kindOf(post)
  ];
  notifyOnce(data, {
    personId: post.authorId,
    type: 'kudos',
    actorId: by.id,
    targetType: 'run_post',
    targetId: post.id,
    title: `${by.username} gave kudos to your ${what}`,
    body: shortened(post.published?.caption ?? ''),
    data: toPost(post.id),
  });
}

type About = Pick<Notification, 'data' | 'targetId' | 'targetType'>;

const aboutComment = ({ id, targetId, targetType }: Readonly<Comment>): About => ({
  targetType,
  targetId,
  data: { target_type: targetType, target_id: targetId, comment_id: id },
});

export function tellOfCommentLike(data: Data, by: Person, comment: Readonly<Comment>): void {
  if (comment.authorId === by.id) return;
  notifyOnce(data, {
    ...aboutComment(comment),
    personId: comment.authorId,
    type: 'comment_like',
    actorId: by.id,
    title: `${by.username} liked your comment`,
    body: shortened(comment.body),
  });
}

/** Each hears of it once: as the one who is answered, else as one who is named, else as the one whose post it is. */
export function tellOfComment(data: Data, by: Person, comment: Readonly<Comment>, target: CommentTarget): void {
  const told = new Set([by.id]);
  const tell = (personId: number, type: NotificationKind, does: string, about = aboutComment(comment)) => {
    if (told.has(personId)) return;
    told.add(personId);
    const title = `${by.username} ${does}`;
    notify(data, { ...about, personId, type, actorId: by.id, title, body: shortened(comment.body) });
  };

  const parent = comment.parentId === null ? undefined : data.table(comments).get(comment.parentId);
  if (parent) tell(parent.authorId, 'comment_reply', 'replied to your comment');
  for (const [, username] of comment.body.matchAll(/@([a-z0-9_]+)/gi)) {
    const named = findPerson(data, username!.toLowerCase());
    // Somebody who can't see the post or exercise isn't told that they were named there.
    if (named && target.isSeenBy(named)) tell(named.id, 'comment_mention', 'mentioned you in a comment');
  }
  const { id, targetId, targetType } = comment;
  if (targetType === 'run_post') {
    // Replaces the data of aboutComment, so that the owner gets a route into the feed instead of
    // the bare target.
    tell(target.ownerId, 'comment', 'commented on your post', { ...aboutComment(comment), data: toPost(targetId, id) });
  } else {
    // Whatever isn't a run_post is taken for an exercise, with targetId as the exercise's id.
    const route = `/player/single?exerciseId=${targetId}&commentId=${id}`;
    tell(target.ownerId, 'comment', 'commented on your exercise', { ...aboutComment(comment), data: { route } });
  }
}
