/*
 * Checks how raw server answers become a profile. A row names just the fields that should differ
 * from `EMPTY_PROFILE`; as the whole object is compared, a field that changes unasked fails too.
 */
import { BASE_URL } from '../api/address';
import { EMPTY_PROFILE, profileFromAnswer, type ViewerProfile } from './records';

// Null counts as missing, so the other spelling or the default is used, while 0 and false are
// kept. The text "false" is no flag and gives the default true. With both spellings filled,
// camelCase wins. An empty `avatarUrl` gives way to `avatar_url`.
it.each<[object, Partial<ViewerProfile>]>([
  [{ weightKg: 72.5 }, { weightKg: '72.5' }],
  [{ weightKg: 0 }, { weightKg: '0' }],
  [{ weightKg: '80.00' }, { weightKg: '80.00' }],
  [{ nutrition_tracking: false }, { nutritionTracking: false }],
  [{ nutritionTracking: null, nutrition_tracking: false }, { nutritionTracking: false }],
  [
    { nutritionTracking: 'false', shareAchievements: null },
    { nutritionTracking: true, shareAchievements: true },
  ],
  [{ activityLevel: 'light', activity_level: 'moderate' }, { activityLevel: 'light' }],
  [{ fitness_goal: 'maintain' }, { fitnessGoal: 'maintain' }],
  [{ first_name: 'Ana' }, { firstName: 'Ana' }],
  [{ defaultWorkoutRestSec: '90' }, { defaultWorkoutRestSec: 90 }],
  [{ defaultWorkoutRestSec: 0 }, { defaultWorkoutRestSec: 0 }],
  [{ followerCount: 12 }, { followersCount: 12 }],
  [{ followers_count: 3, followerCount: 12 }, { followersCount: 3 }],
  [
    { is_private: 1, onboardingCompleted: true },
    { isPrivate: true, onboardingCompleted: true },
  ],
  [{ avatarUrl: '', avatar_url: '/media/a.jpg' }, { avatarUrl: `${BASE_URL}/media/a.jpg` }],
])('reads %j', (answer, expected) => {
  expect(profileFromAnswer(answer as Record<string, unknown>)).toEqual({ ...EMPTY_PROFILE, ...expected });
});

// A null username is how screens can tell this state from a loaded profile.
it('has nothing but defaults before the profile is loaded', () => {
  expect(EMPTY_PROFILE).toMatchObject({
    username: null,
    avatarUrl: null,
    unitSystem: 'metric',
    defaultWorkoutRestSec: 60,
    readinessModulation: true,
    isPrivate: false,
    level: 0,
  });
});
