/** What a push message can be switched off for, and what holds until somebody chooses. */
export const PUSH_DEFAULTS = {
  comments: true,
  likes: true,
  follows: true,
  coaching: true,
  workoutMentions: true,
  messages: true,
  newPosts: false,
  activityComplete: true,
};
export type PushPreferences = typeof PUSH_DEFAULTS;
export type PushCategory = keyof PushPreferences;

interface Kind {
  /** The switch that its push message hangs on; null for what always comes. */
  category: PushCategory | null;
  /** Where a tap leads: to the comment, to who asks to follow, or to what it is about. */
  place: 'comment' | 'requests' | 'target';
}

/** Every kind of notification. */
export const NOTIFICATION_KINDS = {
  activity_complete: { category: 'activityComplete', place: 'target' },
  coach_accepted: { category: 'coaching', place: 'target' },
  coach_plan: { category: 'coaching', place: 'target' },
  coach_request: { category: 'coaching', place: 'target' },
  coach_session: { category: 'coaching', place: 'target' },
  coach_session_cancelled: { category: 'coaching', place: 'target' },
  coach_session_moved: { category: 'coaching', place: 'target' },
  comment: { category: 'comments', place: 'target' },
  comment_like: { category: 'likes', place: 'comment' },
  comment_mention: { category: 'comments', place: 'comment' },
  comment_reply: { category: 'comments', place: 'comment' },
  exercise_like: { category: 'likes', place: 'target' },
  feed_news: { category: 'newPosts', place: 'target' },
  follow: { category: 'follows', place: 'target' },
  follow_accepted: { category: 'follows', place: 'target' },
  follow_request: { category: 'follows', place: 'requests' },
  kudos: { category: 'likes', place: 'target' },
  level_up: { category: null, place: 'target' },
  message: { category: 'messages', place: 'target' },
  promotion: { category: null, place: 'target' },
  workout_mention: { category: 'workoutMentions', place: 'target' },
} satisfies Record<string, Kind>;
export type NotificationKind = keyof typeof NOTIFICATION_KINDS;

/** A server that is newer than the app may send kinds that the app doesn't know. */
export function kindOf(type: string): Kind {
  if (type in NOTIFICATION_KINDS) return NOTIFICATION_KINDS[type as NotificationKind];
  return { category: type.startsWith('coach_') ? 'coaching' : null, place: 'target' };
}

const encode = encodeURIComponent;

export const exerciseRoute = (exerciseId: string, commentId = ''): string =>
  `/player/single?exerciseId=${encode(exerciseId)}${commentId && `&commentId=${encode(commentId)}`}`;

interface Target {
  targetType: string;
  targetId: string;
  commentId?: string;
  /** Whose workout it is. */
  username?: string;
}

/** The address of what a notification is about, but for posts; null where there is none. */
export function targetRoute({ targetType, targetId, commentId, username }: Target): string | null {
  if (targetType === 'coach_link') return '/(tabs)/profile/coaching';
  if (!targetId) return null;
  switch (targetType) {
    case 'exercise':
      return exerciseRoute(targetId, commentId);
    case 'conversation':
      return `/messages/${encode(targetId)}`;
    case 'workout':
      return username?.trim() ? `/users/${encode(username)}?sharedWorkoutId=${encode(targetId)}` : null;
    case 'run':
      return `/running?shareRunId=${encode(targetId)}`;
    default:
      return null;
  }
}
