/*
 * Narrows a list of exercises to those whose name or muscle group contains the query, whatever its
 * case; a blank query gives back the same array.
 */
import type { ProgressExerciseSummary } from '../progressRecords';

/** By name or muscle group. */
export function findExercises(
  exercises: readonly ProgressExerciseSummary[],
  query: string,
): readonly ProgressExerciseSummary[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return exercises;
  return exercises.filter(({ exerciseName, muscleGroup }) =>
    [exerciseName, muscleGroup].some((text) => text.toLowerCase().includes(wanted)),
  );
}
