import { extractCount, type PagedResponse } from '@/core/api/paging';
import { idOf, pageOf, withFirstPage, withNextPage, type GrowingList } from '@/core/edits/growingList';
import { reuseEqual } from '@/core/reuseEqual';

import {
  itemsOfDetail,
  normalizeWorkout,
  normalizeWorkoutExerciseItem,
  withDetail,
  type Workout,
  type WorkoutDetailPayload,
  type WorkoutExerciseItem,
} from '../records';

/** What the phone knows of the viewer's workouts. Everything below gives it anew, changed by one answer or edit. */
export interface KnownWorkouts {
  /** The pages loaded so far, newest first. */
  workouts: Workout[];
  /** How many there are on the server. */
  workoutsTotalCount: number;
  /** Where the list goes on; null at its end. */
  workoutsNextPage: string | null;
  isLoadingMoreWorkouts: boolean;
  hasFailedMoreWorkouts: boolean;
  /** Each workout's exercises in order. No entry: not known yet; an empty one: it has none. */
  workoutExercisesById: Record<string, WorkoutExerciseItem[]>;
}

export const listOf = (known: KnownWorkouts): GrowingList<Workout> => ({
  items: known.workouts,
  next: known.workoutsNextPage,
  isLoadingMore: known.isLoadingMoreWorkouts,
  hasFailedMore: known.hasFailedMoreWorkouts,
});

const withList = (known: KnownWorkouts, list: GrowingList<Workout>, answer: PagedResponse<object>): KnownWorkouts => ({
  ...known,
  workouts: [...list.items],
  workoutsNextPage: list.next,
  hasFailedMoreWorkouts: list.hasFailedMore,
  workoutsTotalCount: extractCount(answer, list.items.length),
});

export function withNewest(known: KnownWorkouts, answer: PagedResponse<object>): KnownWorkouts {
  const page = pageOf(answer, normalizeWorkout);
  const lists = page.items
    .filter(({ exercises }) => exercises.length > 0)
    .map(({ id, exercises }) => [id, (exercises as object[]).map(normalizeWorkoutExerciseItem)] as const);
  return {
    ...withList(known, withFirstPage(listOf(known), page, idOf), answer),
    workoutExercisesById: { ...known.workoutExercisesById, ...Object.fromEntries(lists) },
  };
}

export const withOlder = (known: KnownWorkouts, answer: PagedResponse<object>, address: string): KnownWorkouts =>
  known.workoutsNextPage === address
    ? withList(known, withNextPage(listOf(known), pageOf(answer, normalizeWorkout), address, idOf), answer)
    : known;

const changeWorkout = (known: KnownWorkouts, id: string, change: (workout: Workout) => Workout): Workout[] =>
  known.workouts.map((workout) => (workout.id === id ? change(workout) : workout));

export const withWorkoutDetail = (known: KnownWorkouts, id: string, detail: WorkoutDetailPayload): KnownWorkouts => ({
  ...known,
  workouts: changeWorkout(known, id, (workout) => withDetail(workout, detail)),
  workoutExercisesById: { ...known.workoutExercisesById, [id]: itemsOfDetail(detail) },
});

/** Brings in exercises that the device has kept. The list is newer, and stays as it is. */
export const withExercises = (
  known: KnownWorkouts,
  exercisesById: KnownWorkouts['workoutExercisesById'],
): KnownWorkouts => ({ ...known, workoutExercisesById: { ...known.workoutExercisesById, ...exercisesById } });

/** Leaves a workout alone whose exercises are not known yet: a part of them would look like all of them. */
export function withItems(
  known: KnownWorkouts,
  id: string,
  change: (items: WorkoutExerciseItem[]) => WorkoutExerciseItem[],
): KnownWorkouts {
  const items = known.workoutExercisesById[id];
  if (!items) return known;
  const changed = change(items);
  return {
    ...known,
    workouts: changeWorkout(known, id, (workout) => ({ ...workout, exerciseCount: changed.length })),
    workoutExercisesById: { ...known.workoutExercisesById, [id]: changed },
  };
}

export const withExerciseName = (known: KnownWorkouts, exerciseId: string, name: string): KnownWorkouts =>
  withExercises(
    known,
    Object.fromEntries(
      Object.entries(known.workoutExercisesById).map(([id, items]) => [
        id,
        items.map((item) => (item.id === exerciseId ? { ...item, name } : item)),
      ]),
    ),
  );

export const withTitle = (known: KnownWorkouts, id: string, title: string): KnownWorkouts => ({
  ...known,
  workouts: changeWorkout(known, id, (workout) => ({ ...workout, title })),
});

export const withMentions = (known: KnownWorkouts, id: string, mentionedUsernames: string[]): KnownWorkouts => ({
  ...known,
  workouts: changeWorkout(known, id, (workout) => ({ ...workout, mentionedUsernames })),
});

export const withNewWorkout = (
  known: KnownWorkouts,
  workout: Workout,
  items: WorkoutExerciseItem[],
): KnownWorkouts => ({
  ...known,
  workouts: [workout, ...known.workouts],
  workoutsTotalCount: known.workoutsTotalCount + 1,
  workoutExercisesById: { ...known.workoutExercisesById, [workout.id]: items },
});

export function withoutWorkout(known: KnownWorkouts, id: string): KnownWorkouts {
  const { [id]: _, ...workoutExercisesById } = known.workoutExercisesById;
  const workouts = known.workouts.filter((workout) => workout.id !== id);
  return {
    ...known,
    workouts,
    workoutsTotalCount: known.workoutsTotalCount - (known.workouts.length - workouts.length),
    workoutExercisesById,
  };
}

export function reuseShown(shown: KnownWorkouts, next: KnownWorkouts): KnownWorkouts {
  const former = shown.workoutExercisesById;
  const lists = Object.entries(next.workoutExercisesById).map(
    ([id, items]) => [id, reuseEqual(former[id], items)] as const,
  );
  const isSame = lists.length === Object.keys(former).length && lists.every(([id, items]) => items === former[id]);
  return {
    ...next,
    workouts: reuseEqual(shown.workouts, next.workouts),
    workoutExercisesById: isSame ? former : Object.fromEntries(lists),
  };
}
