import { reasonOf } from '@/core/api/apiError';

import type { Rest } from '@/exercises/sets/rest';

import { amountOf, type WorkoutExerciseItem } from '../records';
import type { LoggedSet } from './records';

/** One set as the logger shows it. */
export type InlineSetRow = Omit<LoggedSet, 'id'>;

/** A running rest between two sets. */
export interface RestState extends Rest {
  workoutId: string;
  /** The exercise whose set was completed. */
  workoutExerciseId: string;
}

/** The exercise of the list whose logger is open. */
export interface WorkoutExerciseSelection {
  workoutId: string;
  workoutExerciseId: string;
}

/** A second tap on the same exercise closes it. */
export function toggleExpandedExercise(
  current: WorkoutExerciseSelection | null,
  tapped: WorkoutExerciseSelection,
): WorkoutExerciseSelection | null {
  const isSame = current?.workoutId === tapped.workoutId && current.workoutExerciseId === tapped.workoutExerciseId;
  return isSame ? null : tapped;
}

/** The first exercise of the first workout, once the server has given it an id. */
export function firstWorkoutExerciseSelection(
  workouts: readonly { id: string | number }[],
  exercisesById: Readonly<Record<string, readonly WorkoutExerciseItem[] | undefined>>,
): WorkoutExerciseSelection | null {
  const [workout] = workouts;
  if (!workout) return null;
  const workoutId = String(workout.id);
  const workoutExerciseId = exercisesById[workoutId]?.[0]?.workoutExerciseId;
  return workoutExerciseId ? { workoutId, workoutExerciseId: String(workoutExerciseId) } : null;
}

export const canEditInlineWorkout = (isOwner: boolean, readOnly = false): boolean => isOwner && !readOnly;

/** The list moves when another workout opens, not from exercise to exercise. */
export const shouldAutoPositionWorkout = (positionedId: string | null, expandedId: string): boolean =>
  positionedId !== expandedId;

/** Sets 1 to `count`: the known rows of this exercise, and open ones with the given values where there is none. */
export function buildInlineSetRows(
  workoutExerciseId: string,
  count: number,
  reps: number,
  weightKg: number,
  rows: readonly InlineSetRow[],
): InlineSetRow[] {
  const known = new Map(
    rows.filter((row) => row.workoutExerciseId === workoutExerciseId).map((row) => [row.setNumber, row]),
  );
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    const setNumber = index + 1;
    const open = { workoutExerciseId, setNumber, reps, weightKg, isCompleted: false, completedAt: null };
    return known.get(setNumber) ?? open;
  });
}

/** A set with values of its own counts, even where the exercise says that it has fewer. */
export const setCountOf = ({ sets, templateSets }: Pick<WorkoutExerciseItem, 'sets' | 'templateSets'>): number =>
  Math.max(amountOf(sets), templateSets.length);

/** The sets that an exercise plans, with its own values or the exercise's, and ticked off where `completed` says so. */
export function exerciseSetRows(item: WorkoutExerciseItem, completed: readonly number[]): InlineSetRow[] {
  const workoutExerciseId = item.workoutExerciseId ?? '';
  const open = { workoutExerciseId, isCompleted: false, completedAt: null };
  const completedAt = new Date().toISOString();
  return buildInlineSetRows(
    workoutExerciseId,
    setCountOf(item),
    amountOf(item.reps),
    amountOf(item.weightKg),
    item.templateSets.map((set) => ({ ...open, ...set })),
  ).map((row) => (completed.includes(row.setNumber) ? { ...row, isCompleted: true, completedAt } : row));
}

export const updateInlineSetRow = (
  rows: readonly InlineSetRow[],
  setNumber: number,
  patch: Partial<InlineSetRow>,
): InlineSetRow[] => rows.map((row) => (row.setNumber === setNumber ? { ...row, ...patch } : row));

export const completedSetCount = (rows: readonly InlineSetRow[]): number =>
  rows.filter((row) => row.isCompleted).length;

export const nextIncompleteSetNumber = (rows: readonly InlineSetRow[]): number | null =>
  rows.find((row) => !row.isCompleted)?.setNumber ?? null;

export const canCompleteNextSet = (rows: readonly InlineSetRow[], isSaving: boolean): boolean =>
  !isSaving && nextIncompleteSetNumber(rows) !== null;

export const shouldStartRestAfterSetCompletion = (wasCompleted: boolean, isCompleted: boolean): boolean =>
  !wasCompleted && isCompleted;

export const startRest = (
  workoutId: string,
  workoutExerciseId: string,
  durationSec: number,
  triggeredAt = Date.now(),
): RestState => ({ workoutId, workoutExerciseId, durationSec: Math.max(0, durationSec), triggeredAt });

export const extendRest = (rest: RestState, extraSec = 30): RestState => ({
  ...rest,
  durationSec: Math.max(0, rest.durationSec + extraSec),
});

/** The words for a change of the sets that failed. */
export const inlineLoggingErrorMessage = (error: unknown): string =>
  reasonOf(error, 'Could not save workout logging changes.');
