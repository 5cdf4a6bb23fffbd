import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const ROUTES = join(__dirname, '../routes');

/** A route leaves this list in the change that builds its screen. */
const WITHOUT_SCREEN = [
  '(drawer)/feedback',
  '(drawer)/notes/index',
  '(drawer)/settings/cache',
  '(tabs)/explore',
  '(tabs)/feedback',
  '(tabs)/home',
  '(tabs)/messages-tab',
  '(tabs)/notes/index',
  '(tabs)/nutrition/goals',
  '(tabs)/nutrition/index',
  '(tabs)/profile/appsettings',
  '(tabs)/profile/coaching',
  '(tabs)/profile/coaching_plan',
  '(tabs)/profile/device-sync',
  '(tabs)/profile/edit',
  '(tabs)/profile/faq',
  '(tabs)/profile/fitness',
  '(tabs)/profile/help',
  '(tabs)/profile/index',
  '(tabs)/profile/my_plan',
  '(tabs)/profile/my_sessions',
  '(tabs)/profile/privacy',
  '(tabs)/profile/sessions',
  '(tabs)/progress',
  '(tabs)/running',
  '(tabs)/settings/cache',
  '(tabs)/workouts/live_feed',
  '(tabs)/workouts/live_feed_tab',
  'activity/[postId]',
  'auth/onboarding',
  'auth/tutorial',
  'coaching/[id]/live',
  'coaching/progress/[exerciseId]',
  'coaching/progress/index',
  'compose/post',
  'leagues/index',
  'messages/[id]',
  'messages/index',
  'messages/security',
  'notifications',
  'nutrition/coach',
  'nutrition/coach-setup',
  'nutrition/food-search',
  'nutrition/history',
  'nutrition/recipe-editor',
  'running/goal-setup',
  'running/index',
  'running/live',
  'running/log',
  'running/run-detail',
  'running/session',
  'running/setup-wizard',
  'running/treadmill',
  'settings/message-recovery/link/[id]',
  'strava-connected',
  'users/[username]',
  'users/[username]/followers',
  'users/[username]/following',
  'wellness/index',
];

test('the routes without a screen of their own are these', () => {
  // The search is for plain text, so the word with its opening bracket counts wherever it stands
  // in a file, even in a comment.
  const routes = readdirSync(ROUTES, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.tsx') && readFileSync(join(ROUTES, file), 'utf8').includes('placeholder('))
    .map((file) => file.replace(/\.tsx$/, ''));
  // The list has to be in the order of a plain `sort()`, by character code: "(" comes before "[",
  // and "[" before small letters, so 'coaching/[id]/live' stands before 'coaching/progress/index'.
  expect(routes.sort()).toEqual(WITHOUT_SCREEN);
});
