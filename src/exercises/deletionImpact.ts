import { type Fields, firstOf } from './fields';

/** What else deleting an exercise would touch. */
export interface ExerciseDeletionImpact {
  /** Workouts use copies of it. */
  hasActiveSnapshots: boolean;
  /** How many of the owner's workouts do. */
  ownWorkoutReferences: number;
  /** How many workouts of others do. */
  externalWorkoutReferences: number;
}

const countOf = (answer: Fields, ...names: string[]): number => Number(firstOf(answer, ...names)) || 0;

export const deletionImpactFrom = (answer: Fields): ExerciseDeletionImpact => ({
  hasActiveSnapshots: Boolean(firstOf(answer, 'hasActiveSnapshots', 'has_active_snapshots')),
  ownWorkoutReferences: countOf(answer, 'ownWorkoutReferences', 'own_workout_references'),
  externalWorkoutReferences: countOf(answer, 'externalWorkoutReferences', 'external_workout_references'),
});

export const NO_IMPACT: ExerciseDeletionImpact = deletionImpactFrom(null);
