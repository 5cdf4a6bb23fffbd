import { idOf, pageOf, withFirstPage, withNextPage, type GrowingList } from '@/core/edits/growingList';
import { normalizeExercise, type Exercise } from '@/exercises/records';
import type { ListAnswer } from '@/exercises/library';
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
  hasFailedMoreWorkouts: boolean;
  /** With their exercises, by their ids. */
  workoutDetails: Readonly<Record<string, Workout>>;

  exercises: readonly Exercise[];
  exercisesNextPage: string | null;
  exercisesAnswer: ListAnswer;
  isLoadingExercises: boolean;
  isLoadingMoreExercises: boolean;
  hasFailedMoreExercises: boolean;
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
  hasFailedMoreWorkouts: false,
  isLoadingExercises: false,
  isLoadingMoreExercises: false,
  hasFailedMoreExercises: false,
};

export function changeProfile(
  profiles: ShownProfiles,
  username: string,
  change: (profile: ShownProfile) => Partial<ShownProfile>,
): ShownProfiles {
  const profile = profiles.get(username) ?? unknownProfile;
  return new ProfilesByName(profiles).set(username, { ...profile, ...change(profile) });
}

/** On the page of whoever shares it. */
export const changeExercise = (
  profiles: ShownProfiles,
  exerciseId: string,
  change: (exercise: Exercise) => Exercise,
): ShownProfiles =>
  [...profiles.keys()].reduce(
    (all, username) =>
      changeProfile(all, username, ({ exercises }) => ({
        exercises: exercises.map((exercise) => (exercise.id === exerciseId ? change(exercise) : exercise)),
      })),
    profiles,
  );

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
    hasFailedMore: 'hasFailedMoreWorkouts',
    toItem: normalizePublicWorkout,
  },
  exercises: {
    nextPage: 'exercisesNextPage',
    answer: 'exercisesAnswer',
    isLoading: 'isLoadingExercises',
    isLoadingMore: 'isLoadingMoreExercises',
    hasFailedMore: 'hasFailedMoreExercises',
    toItem: normalizeExercise,
  },
} as const;
export type ListName = keyof typeof lists;

interface Shared {
  id: string;
}
const pageOfList = (name: ListName, answer: object) => {
  const toItem: (record: object) => Shared = lists[name].toItem;
  return pageOf(answer, toItem);
};

export function listOf(profile: ShownProfile, name: ListName): GrowingList<Shared> {
  const { nextPage, isLoadingMore, hasFailedMore } = lists[name];
  return {
    items: profile[name],
    next: profile[nextPage],
    isLoadingMore: profile[isLoadingMore],
    hasFailedMore: profile[hasFailedMore],
  };
}

const withList = (name: ListName, list: GrowingList<Shared>): Partial<ShownProfile> => ({
  [name]: list.items,
  [lists[name].nextPage]: list.next,
  [lists[name].isLoadingMore]: list.isLoadingMore,
  [lists[name].hasFailedMore]: list.hasFailedMore,
});

export const withNewest =
  (name: ListName, answer: object) =>
  (profile: ShownProfile): Partial<ShownProfile> => {
    const known = listOf(profile, name);
    // Single ones may have been opened before the list was there.
    const before = profile[lists[name].answer] === 'known' ? known : { ...known, items: [] };
    return { ...withList(name, withFirstPage(before, pageOfList(name, answer), idOf)), [lists[name].answer]: 'known' };
  };

export const withOlder =
  (name: ListName, address: string, answer: object) =>
  (profile: ShownProfile): Partial<ShownProfile> =>
    withList(name, withNextPage(listOf(profile, name), pageOfList(name, answer), address, idOf));

/** What was there stays after a load that nobody answered. */
export const withoutAnswer = <Answer extends string>(answer: Answer): Answer | 'failed' =>
  answer === 'known' ? answer : 'failed';
