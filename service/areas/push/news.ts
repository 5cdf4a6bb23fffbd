import { kindOf, targetRoute } from '../../../src/core/contract/notifications';
import type { Data } from '../../data';
import type { Notification } from '../notifications/records';
import { pushTo } from './sending';

/** A phone only follows a route, so it must be told where things are that the app's own list finds by their kind. */
function placeOf({ data, targetId, targetType }: Readonly<Notification>): Record<string, string> {
  const textIn = (name: string) => (typeof data[name] === 'string' ? data[name] : '');
  const [commentId, route] = [textIn('comment_id'), textIn('route')];
  if (route) return { route, post_id: textIn('post_id'), comment_id: commentId };
  if (targetType === 'run_post') return { route: '/(tabs)/feed', post_id: targetId, comment_id: commentId };
  return { route: targetRoute({ targetType, targetId, commentId, username: textIn('username') }) ?? '' };
}

/** What people are told in the app's list reaches their phones too. */
export function pushNews(data: Data, news: Readonly<Notification>): void {
  const { body, personId, title, type } = news;
  const filled = Object.entries<string>({ type, ...placeOf(news) }).filter(([, value]) => value !== '');
  const push = { data: Object.fromEntries(filled), notification: { title, body } };
  pushTo(data, personId, kindOf(type).category, () => push);
}
