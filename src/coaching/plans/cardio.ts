import { muscleGroupIn } from '../muscleGroup';
import type { CoachingExerciseResult, PlanDay } from '../planRecords';

/** What is done for a time or a distance, not in sets. The exercise decides, whatever its day is called. */
export const isCardio = ({ muscleGroup }: Pick<CoachingExerciseResult, 'muscleGroup'>): boolean =>
  /cardio/i.test(muscleGroupIn(muscleGroup));

export const isCardioDay = ({ exercises }: Pick<PlanDay, 'exercises'>): boolean =>
  exercises.length > 0 && exercises.every(({ exerciseDetail }) => isCardio(exerciseDetail));

export interface CardioTargets {
  durationMin: string;
  distanceKm: string;
  paceNote: string;
  notes: string;
}

/** "45 min · 8 km · Pace: easy", and what else was typed on a line of its own: an exercise has no other place for it. */
export function cardioNotes({ durationMin, distanceKm, paceNote, notes }: CardioTargets): string {
  const targets = [
    durationMin && `${durationMin} min`,
    distanceKm && `${distanceKm} km`,
    paceNote && `Pace: ${paceNote}`,
  ];
  return [targets.filter(Boolean).join(' · '), notes].filter(Boolean).join('\n');
}
