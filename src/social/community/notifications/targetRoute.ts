import { exerciseRoute, kindOf, targetRoute } from '@/core/contract/notifications';
import { read } from '@/core/api/fields';

import type { NotificationItem } from './records';

/** What a push message carries as well. */
type NotificationTarget = Pick<NotificationItem, 'type' | 'data'> &
  Partial<Pick<NotificationItem, 'targetType' | 'targetId'>>;

const encode = encodeURIComponent;

function postRoute(postId: string, commentId: string): string {
  return `/activity/${encode(postId)}${commentId && `?commentId=${encode(commentId)}`}`;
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
  const { place } = kindOf(type);

  const commentedId = textIn('targetId');
  if (place === 'comment' && commentedId) {
    const kind = textIn('targetType') || targetType;
    return kind === 'run_post' ? postRoute(commentedId, commentId) : exerciseRoute(commentedId, commentId);
  }

  // Who asks to follow is let in on that screen, not on their own page, which the server may name.
  if (place === 'requests') return '/(tabs)/profile/privacy';

  const route = textIn('route').trim();
  if (route === '/(tabs)/feed') {
    const postId = textIn('postId');
    return postId ? postRoute(postId, commentId) : '/(tabs)/workouts/live_feed?segment=activity';
  }
  if (route.startsWith('/')) return route;

  if (targetType === 'run' && type !== 'activity_complete') return null;
  return targetRoute({ targetType, targetId, username: textIn('username') });
}
