import { read } from '@/core/api/fields';

/** What else deleting an exercise would touch. */
export interface ExerciseDeletionImpact {
  /** Workouts use copies of it. */
  hasActiveSnapshots: boolean;
  /** How many of the owner's workouts do. */
  ownWorkoutReferences: number;
  /** How many workouts of others do. */
  externalWorkoutReferences: number;
}

export function deletionImpactFrom(answer: unknown): ExerciseDeletionImpact {
  const { flag, number } = read(answer);
  return {
    hasActiveSnapshots: flag('hasActiveSnapshots'),
    ownWorkoutReferences: number('ownWorkoutReferences'),
    externalWorkoutReferences: number('externalWorkoutReferences'),
  };
}

export const NO_IMPACT: ExerciseDeletionImpact = deletionImpactFrom(null);
