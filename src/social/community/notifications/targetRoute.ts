import { read } from '@/core/fields';

import type { NotificationItem } from './records';

/** What a push message carries as well. */
type NotificationTarget = Pick<NotificationItem, 'type' | 'data'> &
  Partial<Pick<NotificationItem, 'targetType' | 'targetId'>>;

const COMMENT_TYPES = ['comment_reply', 'comment_like', 'comment_mention'];

const encode = encodeURIComponent;

function postRoute(postId: string, commentId: string): string {
  return `/activity/${encode(postId)}${commentId && `?commentId=${encode(commentId)}`}`;
}

function exerciseRoute(exerciseId: string, commentId = ''): string {
  return `/player/single?exerciseId=${encode(exerciseId)}${commentId && `&commentId=${encode(commentId)}`}`;
}

/**
 * Where a tap on a notification leads, in the list and on the phone's own; null when it leads nowhere. The most exact
 * place comes first: a comment, then the route that the server names, then what the notification is about.
 */
export function notificationTargetRoute(notification: NotificationTarget): string | null {
  const { type, data, targetType = '', targetId = '' } = notification;
  /** Ids in `data` are texts: a number there is something else. */
  const textIn = (name: string) => {
    const found = read(data).value(name);
    return typeof found === 'string' ? found : '';
  };
  const commentId = textIn('commentId');

  const commentedId = textIn('targetId');
  if (COMMENT_TYPES.includes(type) && commentedId) {
    const kind = textIn('targetType') || targetType;
    return kind === 'run_post' ? postRoute(commentedId, commentId) : exerciseRoute(commentedId, commentId);
  }

  // Who asks to follow is let in on that screen, not on their own page, which the server may name.
  if (type === 'follow_request') return '/(tabs)/profile/privacy';

  const route = textIn('route').trim();
  if (route === '/(tabs)/feed') {
    const postId = textIn('postId');
    return postId ? postRoute(postId, commentId) : '/(tabs)/workouts/live_feed?segment=activity';
  }
  if (route.startsWith('/')) return route;

  if (targetType === 'coach_link') return '/(tabs)/profile/coaching';
  if (!targetId) return null;
  if (targetType === 'exercise') return exerciseRoute(targetId);
  if (targetType === 'conversation') return `/messages/${encode(targetId)}`;
  if (targetType === 'workout') {
    const username = textIn('username');
    return username.trim() ? `/users/${encode(username)}?sharedWorkoutId=${encode(targetId)}` : null;
  }
  return targetType === 'run' && type === 'activity_complete' ? `/running?shareRunId=${encode(targetId)}` : null;
}
