/*
 * Checks two pure functions by tables: where a notification leads, and how its age is written.
 * Neither needs a server or the store.
 */
import { notificationTimeAgo } from './notificationTimeAgo';
import { notificationTargetRoute } from './targetRoute';

/**
 * Blank fields, so that each row names only what decides its route.
 */
const about = (fields: object) => ({ type: '', targetType: '', targetId: '', data: {}, ...fields });
const feed = '/(tabs)/feed';

// The rows follow the order in which the function decides, and some carry a rival that must lose,
// such as `route: '/notes'` beside a comment. Ids given as numbers in `data` do not count: with
// `targetId: 9` the outer '1' is used.
test.each([
  // A comment comes before everything else.
  [
    '/activity/42?commentId=7',
    { type: 'comment_like', data: { target_type: 'run_post', target_id: '42', comment_id: '7' } },
  ],
  ['/activity/42', { type: 'comment_mention', targetType: 'run_post', data: { targetId: '42', route: '/notes' } }],
  [
    '/player/single?exerciseId=9&commentId=3',
    { type: 'comment_reply', targetType: 'exercise', data: { targetId: '9', commentId: '3' } },
  ],
  [
    '/player/single?exerciseId=1',
    { type: 'comment_reply', targetType: 'exercise', targetId: '1', data: { targetId: 9 } },
  ],
  ['/(tabs)/profile/privacy', { type: 'follow_request', data: { route: '/users/zoe' } }],
  // Then the route that the server names.
  ['/wellness', { data: { route: ' /wellness ' } }],
  ['/notes', { targetType: 'conversation', targetId: '5', data: { route: '/notes' } }],
  ['/activity/15?commentId=a%20b', { data: { route: feed, post_id: '15', comment_id: 'a b' } }],
  ['/(tabs)/workouts/live_feed?segment=activity', { data: { route: feed, post_id: 15 } }],
  [null, { data: { route: 'wellness' } }],
  // Then what it is about.
  ['/messages/..%2Fme', { targetType: 'conversation', targetId: '../me' }],
  ['/users/ana%20b?sharedWorkoutId=5', { targetType: 'workout', targetId: '5', data: { username: 'ana b' } }],
  [null, { targetType: 'workout', targetId: '5', data: { username: ' ' } }],
  ['/(tabs)/profile/coaching', { targetType: 'coach_link' }],
  ['/running?shareRunId=5', { type: 'activity_complete', targetType: 'run', targetId: '5' }],
  [null, { type: 'activity_complete', targetType: 'workout_session', targetId: '5' }],
])('%s from %j', (route, fields) => {
  expect(notificationTargetRoute(about(fields))).toBe(route);
});

const MINUTE = 60;
const DAY = 24 * 60 * MINUTE;
// Pairs stand on both sides of a limit: one second short of 7 days is still '6d', and 35 days make
// 5 weeks, which is past the last 'w' and gives the date.
test.each([
  [-60, 'now'],
  [59, 'now'],
  [DAY - 1, '23h'],
  [7 * DAY - 1, '6d'],
  [7 * DAY, '1w'],
  [35 * DAY - 1, '4w'],
  [35 * DAY, 'Jun 1'],
])('what came %i seconds ago is %s old', (seconds, age) => {
  // Months count from 0, so 5 is June.
  const time = new Date(2026, 5, 1, 12);
  expect(notificationTimeAgo(time.toISOString(), time.getTime() + seconds * 1000)).toBe(age);
});
// These parse to NaN, which fails both week comparisons and so falls through to `formatRelative`.
test.each(['', undefined, 'soon'])('the time %j has no age', (time) => expect(notificationTimeAgo(time)).toBe(''));
