import { extractNext, extractResults, loadedBelow, type PagedResponse } from '@/core/api/paging';
import { mergeById, normalizeExercise, type Exercise } from '@/exercises/records';
import type { ListAnswer } from '@/exercises/store';
import type { Workout } from '@/workouts/records';

import { normalizePublicWorkout, type PublicProfile } from './records';

/** What is known of one person and of what they share. */
export interface ShownProfile {
  user: PublicProfile | null;
  /** 'gone' when the server says that there is nobody of that name, or not for this viewer. */
  userAnswer: ListAnswer | 'gone';
  isLoadingUser: boolean;

  workouts: readonly Workout[];
  /** Where the list goes on; null at its end. */
  workoutsNextPage: string | null;
  /** Whether an empty list means that there are none. */
  workoutsAnswer: ListAnswer;
  isLoadingWorkouts: boolean;
  isLoadingMoreWorkouts: boolean;
  /** With their exercises, by their ids. */
  workoutDetails: Readonly<Record<string, Workout>>;

  exercises: readonly Exercise[];
  exercisesNextPage: string | null;
  exercisesAnswer: ListAnswer;
  isLoadingExercises: boolean;
  isLoadingMoreExercises: boolean;
}

/** By user name. A map, since any word can be a user name, and objects have some of their own. */
export type ShownProfiles = ReadonlyMap<string, ShownProfile>;

/** Addresses spell a name in other letters than its owner. */
class ProfilesByName extends Map<string, ShownProfile> {
  override get(username: string) {
    return super.get(username.toLowerCase());
  }
  override set(username: string, profile: ShownProfile) {
    return super.set(username.toLowerCase(), profile);
  }
}

const noContent = {
  workouts: [],
  workoutsNextPage: null,
  workoutsAnswer: 'none',
  workoutDetails: {},
  exercises: [],
  exercisesNextPage: null,
  exercisesAnswer: 'none',
} satisfies Partial<ShownProfile>;

export const unknownProfile: ShownProfile = {
  ...noContent,
  user: null,
  userAnswer: 'none',
  isLoadingUser: false,
  isLoadingWorkouts: false,
  isLoadingMoreWorkouts: false,
  isLoadingExercises: false,
  isLoadingMoreExercises: false,
};

export function changeProfile(
  profiles: ShownProfiles,
  username: string,
  change: (profile: ShownProfile) => Partial<ShownProfile>,
): ShownProfiles {
  const profile = profiles.get(username) ?? unknownProfile;
  return new ProfilesByName(profiles).set(username, { ...profile, ...change(profile) });
}

/** What is closed to the viewer doesn't stay. */
export const withUser = (user: PublicProfile): Partial<ShownProfile> => ({
  ...(user.viewerCanViewContent ? {} : noContent),
  user,
  userAnswer: 'known',
});

export const withoutUser: Partial<ShownProfile> = { ...noContent, user: null, userAnswer: 'gone' };

/** The two lists of a profile, and the names of what belongs to each. */
export const lists = {
  workouts: {
    nextPage: 'workoutsNextPage',
    answer: 'workoutsAnswer',
    isLoading: 'isLoadingWorkouts',
    isLoadingMore: 'isLoadingMoreWorkouts',
    toItem: normalizePublicWorkout,
  },
  exercises: {
    nextPage: 'exercisesNextPage',
    answer: 'exercisesAnswer',
    isLoading: 'isLoadingExercises',
    isLoadingMore: 'isLoadingMoreExercises',
    toItem: normalizeExercise,
  },
} as const;
export type ListName = keyof typeof lists;

type Page = PagedResponse<object>;
const itemsOf = (list: ListName, page: Page): { id: string }[] => {
  const toItem: (answer: object) => { id: string } = lists[list].toItem;
  return extractResults(page).map((answer) => toItem(answer));
};

/** Pages that were loaded below the first one stay, for those who have scrolled there. */
export const withFirstPage =
  (list: ListName, page: Page) =>
  (profile: ShownProfile): Partial<ShownProfile> => {
    const { nextPage, answer } = lists[list];
    const items = itemsOf(list, page);
    const next = extractNext(page);
    const below = next ? loadedBelow<{ id: string }>(items, profile[list]) : [];
    return {
      [list]: [...items, ...below],
      [nextPage]: below.length > 0 ? profile[nextPage] : next,
      [answer]: 'known',
    };
  };

export const withNextPage =
  (list: ListName, address: string, page: Page) =>
  (profile: ShownProfile): Partial<ShownProfile> => {
    const { nextPage } = lists[list];
    // Otherwise the list has begun anew meanwhile, and goes on elsewhere.
    if (profile[nextPage] !== address) return {};
    return {
      [list]: mergeById<{ id: string }>(profile[list], itemsOf(list, page)),
      [nextPage]: extractNext(page),
    };
  };

/** What was there stays after a load that nobody answered. */
export const withoutAnswer = <Answer extends string>(answer: Answer): Answer | 'failed' =>
  answer === 'known' ? answer : 'failed';
