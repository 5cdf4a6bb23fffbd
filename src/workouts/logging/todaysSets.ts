import { useMemo } from 'react';

import type { Workout, WorkoutExerciseItem } from '../records';
import { isServerSession, type WorkoutLoggingSession } from './records';
import { isToldOf } from './sessionChanges';
import { canEditInlineWorkout, exerciseSetRows, setCountOf } from './setRules';
import { useWorkoutLoggingStore } from './store';
import { useTrainingDate, useTrainingDay } from './trainingDay';

/** How many sets of an exercise are ticked off. */
export interface SetProgress {
  completed: number;
  total: number;
}

/** What is known of a workout's training of today. */
export interface Training {
  session: WorkoutLoggingSession | undefined;
  /** The exercises that are trained once more after they were done with a coach. */
  anewIds: readonly string[];
}

/** The numbers of the sets that are ticked off: today's, and before the first of them those that a coach has ticked off. */
export function doneSetsOf(
  { doneSets = [], workoutExerciseId: id = '' }: WorkoutExerciseItem,
  { session, anewIds }: Training,
): readonly number[] {
  const today = (session?.sets ?? [])
    .filter((set) => set.workoutExerciseId === id && set.isCompleted)
    .map(({ setNumber }) => setNumber)
    .sort((a, b) => a - b);
  return today.length > 0 || anewIds.includes(id) ? today : doneSets;
}

/**
 * Whether the session knows all of an exercise's sets. One that was made on the device repeats what the workout plans, until
 * something is changed there.
 */
const knowsSets = (session: WorkoutLoggingSession, workoutExerciseId: string): boolean =>
  isServerSession(session) || (isToldOf(session) && Boolean(session.changedIds?.includes(workoutExerciseId)));

/** How many sets the session says that an exercise has today; undefined where it only tells of single ones. */
export const wantedSetCount = ({ session }: Training, workoutExerciseId: string): number | undefined =>
  (session && knowsSets(session, workoutExerciseId) && session.exerciseSummaries[workoutExerciseId]?.setCount) ||
  undefined;

/** The exercise with the sets as they are trained today: they may be more or fewer than the workout plans, and others. */
export function itemToday(item: WorkoutExerciseItem, training: Training): WorkoutExerciseItem {
  const { session } = training;
  const { workoutExerciseId: id = '' } = item;
  const isKnown = session !== undefined && knowsSets(session, id);
  const today = (session?.sets ?? []).filter((set) => set.workoutExerciseId === id && (set.isCompleted || isKnown));
  if (today.length === 0) return item;
  const sets = Math.max(
    wantedSetCount(training, id) ?? setCountOf(item),
    ...(isKnown ? today.map(({ setNumber }) => setNumber) : []),
  );
  const templateSets = exerciseSetRows({ ...item, sets }, [])
    .slice(0, sets)
    .map(({ setNumber, reps, weightKg }) => {
      const set = today.find((one) => one.setNumber === setNumber) ?? { reps, weightKg };
      return { setNumber, reps: set.reps, weightKg: set.weightKg };
    });
  return { ...item, sets, templateSets };
}

export const setCountToday = (item: WorkoutExerciseItem, training: Training): number =>
  setCountOf(itemToday(item, training));

/** What the exercise tiles of a workout show, by workout-exercise id. Nobody trains by somebody else's list. */
export function setProgressOf(
  { isOwner }: Pick<Workout, 'isOwner'>,
  items: readonly WorkoutExerciseItem[],
  training: Training,
): Record<string, SetProgress> {
  if (!canEditInlineWorkout(isOwner !== false)) return {};
  return Object.fromEntries(
    items.flatMap((item) => {
      const { workoutExerciseId: id } = item;
      if (!id) return [];
      const total = setCountToday(item, training);
      const completed = doneSetsOf(item, training).filter((number) => number <= total).length;
      return [[id, { completed, total }]];
    }),
  );
}

/** Whether every set is done that the exercises have today. Some of them may have none. */
export function isAllDone(items: readonly WorkoutExerciseItem[], training: Training): boolean {
  const withSets = items.filter((item) => setCountToday(item, training) > 0);
  return (
    withSets.length > 0 && withSets.every((item) => doneSetsOf(item, training).length >= setCountToday(item, training))
  );
}

/** Today's training of a workout, for its card. */
export function useTraining(workoutId: string): Training {
  const date = useTrainingDate();
  const anewIds = useTrainingDay((day) => day.anewIds);
  const known = useWorkoutLoggingStore((logging) => logging.sessionsByWorkoutId[workoutId]);
  const session = known?.date === date ? known : undefined;
  return useMemo(() => ({ session, anewIds }), [session, anewIds]);
}

/** Today's training of a workout at this moment, for code outside of components. */
export function trainingOf(workoutId: string, date: string): Training {
  const session = useWorkoutLoggingStore.getState().sessionsByWorkoutId[workoutId];
  return { session: session?.date === date ? session : undefined, anewIds: useTrainingDay.getState().anewIds };
}
