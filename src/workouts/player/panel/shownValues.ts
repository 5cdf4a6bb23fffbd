import type { WorkoutLoggingSession } from '../../logging/records';
import type { MetricField, PlayerExerciseEntry } from '../records';
import { averageWorkoutPlayerMetric, numericWorkoutMetric } from './metrics';

export type ShownValues = Record<MetricField, number>;

/**
 * What is trained of an entry today, as one number each; what the workout plans where there is no session yet.
 * `usualRestSec` is the viewer's rest after every set, and null for somebody else's workout.
 */
export function shownValues(
  entry: Pick<PlayerExerciseEntry, MetricField | 'workoutExerciseId'>,
  session: WorkoutLoggingSession | undefined,
  usualRestSec: number | null,
): ShownValues {
  const id = entry.workoutExerciseId;
  const summary = id ? session?.exerciseSummaries[id] : undefined;
  const sets = id ? (session?.sets.filter((set) => set.workoutExerciseId === id) ?? []) : [];
  const planned = (field: MetricField) => numericWorkoutMetric(entry[field], field);
  const average = (field: 'reps' | 'weightKg') =>
    averageWorkoutPlayerMetric(
      sets.map((set) => set[field]),
      planned(field),
    );
  return {
    sets: summary?.setCount ?? planned('sets'),
    reps: average('reps'),
    weightKg: average('weightKg'),
    restSec: summary?.restSec ?? usualRestSec ?? planned('restSec'),
  };
}
