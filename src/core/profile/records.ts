/*
 * Turns the server's loosely shaped answer about the signed-in user into a record with a value for
 * each field. `profileFromAnswer` reads the fields through `read` and puts a default where one is
 * missing; `EMPTY_PROFILE` is the same function run on an empty answer, so the defaults stand in
 * one place.
 */
import { getFullUrl } from '../api/address';
import { read } from '../api/fields';

/** The signed-in user, as the account's own screens show and edit them. */
export interface ViewerProfile {
  /**
   * A full address; after an upload the store adds a time to it.
   */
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
  /**
   * On unless the server says otherwise; when off, the navigation bar hides its nutrition tab.
   */
  nutritionTracking: boolean;
  readinessModulation: boolean;
  /**
   * 60 when missing; 0 is a valid choice and stays 0.
   */
  defaultWorkoutRestSec: number;
  onboardingCompleted: boolean;
  /**
   * Read from `followersCount`, or from `followerCount` when that is missing: 3 and 12 give 3.
   */
  followersCount: number;
  followingCount: number;
  isPrivate: boolean;
  shareAchievements: boolean;
  followRequestsCount: number;
  level: number;
}

export type ProfileAnswer = Record<string, unknown>;

/** An empty address is none. */
export function avatarOf(answer: ProfileAnswer): string | null {
  // `||` and not `??`, because an empty `avatarUrl` must also give way to `avatar_url`.
  const { text } = read(answer);
  return getFullUrl(text('avatarUrl') || text('avatar_url'));
}

/**
 * Fields that the answer lacks come out as defaults, not as gaps. Spreading the result of a
 * partial answer over a loaded profile therefore resets them, which is why `updateProfile` puts
 * the present level back.
 */
export function profileFromAnswer(answer: ProfileAnswer): ViewerProfile {
  const { value, text, number, flag } = read(answer);
  return {
    avatarUrl: avatarOf(answer),
    username: text('username', null),
    id: number('id', null),
    email: text('email', null),
    firstName: text('firstName'),
    lastName: text('lastName'),
    gender: text('gender'),
    weightKg: text('weightKg', null),
    heightCm: number('heightCm', null),
    dateOfBirth: text('dateOfBirth', null),
    country: text('country'),
    unitSystem: text('unitSystem', 'metric'),
    activityLevel: text('activityLevel'),
    fitnessGoal: text('fitnessGoal'),
    primarySport: text('primarySport'),
    bodyFatPercent: number('bodyFatPercent', null),
    experienceLevel: text('experienceLevel'),
    trainingDaysPerWeek: number('trainingDaysPerWeek', null),
    nutritionTracking: flag('nutritionTracking', true),
    readinessModulation: flag('readinessModulation', true),
    shareAchievements: flag('shareAchievements', true),
    defaultWorkoutRestSec: number('defaultWorkoutRestSec', 60),
    onboardingCompleted: Boolean(value('onboardingCompleted')),
    followersCount: number('followersCount', null) ?? number('followerCount'),
    followingCount: number('followingCount'),
    isPrivate: Boolean(value('isPrivate')),
    followRequestsCount: number('followRequestsCount'),
    level: number('level'),
  };
}

export const EMPTY_PROFILE: ViewerProfile = profileFromAnswer({});
