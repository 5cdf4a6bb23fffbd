import type { CoachingExerciseResult, PlanDay } from '../../planRecords';
import type { NewPlanDay, NewPlanExercise } from '../../sync/types';
import { cardioNotes, isCardioDay } from '../cardio';

/** The whole number at the start, or `otherwise` where there is none or it is 0. */
export const countIn = (text: string, otherwise: number): number => Number.parseInt(text, 10) || otherwise;

const decimalIn = (text: string): number => Number.parseFloat(text.replace(',', '.')) || 0;

export interface PlanDayDraft {
  week: number;
  day: number;
  name: string;
  notes: string;
  /** Only says what a day without a name is called. */
  type: 'strength' | 'cardio';
}

export const newDayDraft: PlanDayDraft = { week: 1, day: 1, name: '', notes: '', type: 'strength' };

export const dayOf = ({ week, day, name, notes, type }: PlanDayDraft): NewPlanDay => ({
  weekNumber: week,
  dayNumber: day,
  name: name || (type === 'cardio' ? 'Cardio Day' : `Day ${day}`),
  notes,
});

/** As it was typed. */
export interface PlanExerciseDraft {
  exercise: CoachingExerciseResult;
  sets: string;
  reps: string;
  weightKg: string;
  restSec: string;
  durationMin: string;
  distanceKm: string;
  paceNote: string;
  notes: string;
}

export const newExerciseDraft = (exercise: CoachingExerciseResult): PlanExerciseDraft => ({
  exercise,
  sets: '3',
  reps: '10',
  weightKg: '0',
  restSec: '60',
  durationMin: '30',
  distanceKm: '',
  paceNote: '',
  notes: '',
});

/** Only what the form shows for such a day counts: an activity is done once, as its notes say. */
export function exerciseOf(draft: PlanExerciseDraft, day: PlanDay): NewPlanExercise {
  const isCardio = isCardioDay(day);
  const restSec = Number.parseInt(draft.restSec, 10);
  return {
    order: day.exercises.length,
    sets: isCardio ? 1 : countIn(draft.sets, 1),
    reps: isCardio ? 1 : countIn(draft.reps, 1),
    weightKg: decimalIn(draft.weightKg),
    restSec: Number.isNaN(restSec) ? 60 : restSec,
    notes: isCardio ? cardioNotes(draft) : draft.notes,
  };
}
