import type { Data } from '../../data';
import type { Notification } from '../notifications/records';
import type { PushCategory } from './preferences';
import { pushTo } from './sending';

const CATEGORIES: Record<string, PushCategory> = {
  activity_complete: 'activityComplete',
  comment: 'comments',
  comment_like: 'likes',
  comment_mention: 'comments',
  comment_reply: 'comments',
  exercise_like: 'likes',
  feed_news: 'newPosts',
  follow: 'follows',
  follow_accepted: 'follows',
  follow_request: 'follows',
  kudos: 'likes',
  message: 'messages',
  workout_mention: 'workoutMentions',
};
const categoryOf = (type: string) => (type.startsWith('coach_') ? 'coaching' : CATEGORIES[type]);

const encode = encodeURIComponent;

/** A phone only follows a route, so it must be told where things are that the app's own list finds by their kind. */
function placeOf({ data, targetId, targetType }: Readonly<Notification>): Record<string, string> {
  const textIn = (name: string) => (typeof data[name] === 'string' ? data[name] : '');
  const [commentId, route] = [textIn('comment_id'), textIn('route')];
  if (route) return { route, post_id: textIn('post_id'), comment_id: commentId };
  switch (targetType) {
    case 'run_post':
      return { route: '/(tabs)/feed', post_id: targetId, comment_id: commentId };
    case 'exercise':
      return {
        route: `/player/single?exerciseId=${encode(targetId)}${commentId && `&commentId=${encode(commentId)}`}`,
      };
    case 'coach_link':
      return { route: '/(tabs)/profile/coaching' };
    case 'conversation':
      return { route: `/messages/${encode(targetId)}` };
    case 'workout':
      return { route: `/users/${encode(textIn('username'))}?sharedWorkoutId=${encode(targetId)}` };
    case 'run':
      return { route: `/running?shareRunId=${encode(targetId)}` };
    default:
      return {};
  }
}

/** What people are told in the app's list reaches their phones too. */
export function pushNews(data: Data, news: Readonly<Notification>): void {
  const { body, personId, title, type } = news;
  const filled = Object.entries({ type, ...placeOf(news) }).filter(([, value]) => value !== '');
  const push = { data: Object.fromEntries(filled), notification: { title, body } };
  pushTo(data, personId, categoryOf(type), () => push);
}
