import { muscleGroupIn } from '../muscleGroup';
import type { CoachingExerciseResult, PlanDay } from '../planRecords';

/** What is done for a time or a distance, not in sets. */
export const isCardio = ({ muscleGroup }: Pick<CoachingExerciseResult, 'muscleGroup'>): boolean =>
  /cardio/i.test(muscleGroupIn(muscleGroup));

/** Begins the notes of a day for runs and the like: the server has no other place that says so. */
const CARDIO_DAY = 'Cardio / Run';
/** What such a day is called when the coach gives it no name. */
export const CARDIO_DAY_NAME = 'Cardio Day';

export const cardioDayNotes = (notes: string): string => [CARDIO_DAY, notes].filter(Boolean).join('\n');

/** A name alone says nothing: "Legs after your run" is a day of lifting. */
export const isCardioDay = ({ name, notes, exercises }: Pick<PlanDay, 'name' | 'notes' | 'exercises'>): boolean =>
  name === CARDIO_DAY_NAME ||
  notes.startsWith(CARDIO_DAY) ||
  (exercises.length > 0 && exercises.every(({ exerciseDetail }) => isCardio(exerciseDetail)));

/** Whether an exercise gets a duration, a distance and a pace on that day. */
export const isActivity = (exercise: Pick<CoachingExerciseResult, 'muscleGroup'>, day: PlanDay): boolean =>
  isCardio(exercise) || isCardioDay(day);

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
