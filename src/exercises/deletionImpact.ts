import { read } from '@/core/api/fields';

/** What else deleting an exercise would touch. */
export interface ExerciseDeletionImpact {
  /** Workouts use copies of the exercise. */
  hasActiveSnapshots: boolean;
  /** How many of the owner's workouts use the exercise. */
  ownWorkoutReferences: number;
  /** How many workouts of others use it. */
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
