import { getFullUrl } from '../address';

/** The signed-in user, as the account's own screens show and edit them. */
export interface ViewerProfile {
  avatarUrl: string | null;
  /** Null until the profile is loaded. */
  username: string | null;
  id: number | null;
  email: string | null;
  firstName: string;
  lastName: string;
  gender: string;
  /** Decimal text, in kilograms whatever the unit system. */
  weightKg: string | null;
  heightCm: number | null;
  /** YYYY-MM-DD */
  dateOfBirth: string | null;
  country: string;
  /** "metric" or "imperial" */
  unitSystem: string;
  activityLevel: string;
  fitnessGoal: string;
  /** One or several sports, joined by commas. */
  primarySport: string;
  bodyFatPercent: number | null;
  experienceLevel: string;
  trainingDaysPerWeek: number | null;
  nutritionTracking: boolean;
  readinessModulation: boolean;
  defaultWorkoutRestSec: number;
  onboardingCompleted: boolean;
  followersCount: number;
  followingCount: number;
  isPrivate: boolean;
  shareAchievements: boolean;
  followRequestsCount: number;
  level: number;
}

/** The server's answer: its keys come in camelCase, some also in snake_case. */
export type ProfileAnswer = Record<string, unknown>;

/** Gives the first of the keys that holds anything. */
const reader =
  (answer: ProfileAnswer) =>
  <Value>(...keys: string[]): Value | null =>
    (keys.map((key) => answer[key]).find((value) => value !== null && value !== undefined) as Value | undefined) ??
    null;

function toNumber(value: unknown, fallback: number): number {
  const number = Number(value ?? fallback);
  return Number.isFinite(number) ? number : fallback;
}

export const avatarOf = (answer: ProfileAnswer): string | null =>
  getFullUrl((answer.avatarUrl || answer.avatar_url) as string | null | undefined);

export function profileFromAnswer(answer: ProfileAnswer): ViewerProfile {
  const read = reader(answer);
  const weight = read<number | string>('weightKg');
  return {
    avatarUrl: avatarOf(answer),
    username: read('username'),
    id: read('id'),
    email: read('email'),
    firstName: read('firstName') ?? '',
    lastName: read('lastName') ?? '',
    gender: read('gender') ?? '',
    weightKg: weight === null ? null : String(weight),
    heightCm: read('heightCm'),
    dateOfBirth: read('dateOfBirth', 'date_of_birth'),
    country: read('country') ?? '',
    unitSystem: read('unitSystem') ?? 'metric',
    activityLevel: read('activityLevel', 'activity_level') ?? '',
    fitnessGoal: read('fitnessGoal', 'fitness_goal') ?? '',
    primarySport: read('primarySport', 'primary_sport') ?? '',
    bodyFatPercent: read('bodyFatPercent', 'body_fat_percent'),
    experienceLevel: read('experienceLevel', 'experience_level') ?? '',
    trainingDaysPerWeek: read('trainingDaysPerWeek', 'training_days_per_week'),
    // Only a plain "no" switches these off.
    nutritionTracking: read('nutritionTracking', 'nutrition_tracking') !== false,
    readinessModulation: read('readinessModulation', 'readiness_modulation') !== false,
    shareAchievements: read('shareAchievements', 'share_achievements') !== false,
    defaultWorkoutRestSec: toNumber(read('defaultWorkoutRestSec', 'default_workout_rest_sec'), 60),
    onboardingCompleted: Boolean(read('onboardingCompleted')),
    followersCount: toNumber(read('followersCount', 'followers_count', 'followerCount'), 0),
    followingCount: toNumber(read('followingCount', 'following_count'), 0),
    isPrivate: Boolean(read('isPrivate', 'is_private')),
    followRequestsCount: toNumber(read('followRequestsCount', 'follow_requests_count'), 0),
    level: toNumber(read('level'), 0),
  };
}

export const EMPTY_PROFILE: ViewerProfile = profileFromAnswer({});
