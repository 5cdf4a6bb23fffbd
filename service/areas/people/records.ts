import type { FitnessGoal } from '../../../src/core/contract/goals';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

export const NAV_TABS = ['feed', 'running', 'progress', 'workouts', 'explore', 'nutrition', 'notes'] as const;
export const NAV_KEYS = [...NAV_TABS, 'home', 'messages', 'profile'] as const;

/** What people say about themselves and how they set the app up. Its owner reads and changes it at /api/me/. */
export interface Profile {
  firstName: string;
  lastName: string;
  gender: '' | 'female' | 'male' | 'non_binary' | 'other';
  dateOfBirth: string | null;
  country: string;
  unitSystem: 'metric' | 'imperial';
  weightKg: number | null;
  heightCm: number | null;
  bodyFatPercent: number | null;
  activityLevel: '' | 'sedentary' | 'light' | 'moderate' | 'very_active';
  fitnessGoal: '' | FitnessGoal;
  /** Sports joined by commas. */
  primarySport: string;
  experienceLevel: '' | 'beginner' | 'intermediate' | 'advanced' | 'elite';
  trainingDaysPerWeek: number | null;
  defaultWorkoutRestSec: number;
  nutritionTracking: boolean;
  readinessModulation: boolean;
  shareAchievements: boolean;
  isPrivate: boolean;
  navigationTabs: (typeof NAV_TABS)[number][] | null;
  navLayout: (typeof NAV_KEYS)[number][] | null;
  homePanels: { order: string[]; hidden: string[] } | null;
}

export interface Person extends Profile {
  id: number;
  username: string;
  email: string;
  /** Null for those of the demo community whom nobody signs in as. */
  passwordHash: string | null;
  /** Signs in with the password that the service was started with. */
  isDemoAccount: boolean;
  avatarUrl: string | null;
  city: string;
  level: number;
  onboardingCompleted: boolean;
}

export interface Follow {
  id: string;
  followerId: number;
  followedId: number;
  /** A private account decides who follows it. */
  accepted: boolean;
}

export const follows = defineTable<Follow>('follows', String);

/** What a new account starts with. */
export const NEW_PERSON: Omit<Person, 'id' | 'username' | 'email' | 'passwordHash'> = {
  isDemoAccount: false,
  avatarUrl: null,
  city: '',
  level: 1,
  onboardingCompleted: false,
  firstName: '',
  lastName: '',
  gender: '',
  dateOfBirth: null,
  country: '',
  unitSystem: 'metric',
  weightKg: null,
  heightCm: null,
  bodyFatPercent: null,
  activityLevel: '',
  fitnessGoal: '',
  primarySport: '',
  experienceLevel: '',
  trainingDaysPerWeek: null,
  defaultWorkoutRestSec: 60,
  nutritionTracking: true,
  readinessModulation: true,
  shareAchievements: true,
  isPrivate: false,
  navigationTabs: null,
  navLayout: null,
  homePanels: null,
};

export const people = defineTable<Person>('people', Number, NEW_PERSON);

export function findPerson(data: Data, username: string): Person | undefined {
  return data.table(people).find((person) => person.username === username);
}

/** Addresses may spell a name in other letters than its owner. */
export function personNamed(data: Data, username: string): Person {
  const name = username.toLowerCase();
  const person = findPerson(data, username) ?? data.table(people).find((one) => one.username.toLowerCase() === name);
  if (!person) throw new Refusal(404, 'This account does not exist.');
  return person;
}

export const displayName = (person: Person) => `${person.firstName} ${person.lastName}`.trim();

export function followCounts(data: Data, person: Person) {
  const about = data.table(follows).all();
  return {
    followersCount: about.filter((follow) => follow.followedId === person.id && follow.accepted).length,
    followingCount: about.filter((follow) => follow.followerId === person.id && follow.accepted).length,
    followRequestsCount: about.filter((follow) => follow.followedId === person.id && !follow.accepted).length,
  };
}

/** A private account shows what it does only to those whom it accepted. */
export function canSeeContent(data: Data, visitor: Person | null, person: Person): boolean {
  if (!person.isPrivate || visitor?.id === person.id) return true;
  const isAccepted = (follow: Follow) =>
    follow.accepted && follow.followerId === visitor?.id && follow.followedId === person.id;
  return data.table(follows).find(isAccepted) !== undefined;
}

/** The account of that name, when the visitor may see what it does. */
export function profileFor(data: Data, visitor: Person | null, username: string): Person {
  const person = personNamed(data, username);
  if (!canSeeContent(data, visitor, person)) throw new Refusal(403, 'This account is private.');
  return person;
}
