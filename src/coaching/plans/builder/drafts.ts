/*
 * Holds what is typed about a new day or exercise and turns it into what is sent. Numbers of an
 * exercise stay text until exerciseOf reads them, so a half-typed or empty field is possible in
 * between. draftProblem and exerciseOf both ask isActivity, with the same exercise and day, which
 * fields count, and both read by DRAFT_KINDS.
 */
import { REPS, REST_S, SETS, WEIGHT_KG } from '@/exercises/sets/setNumbers';
import { numberProblem, readNumber, type NumberKind } from '@/shell/form/typedNumber';

import type { CoachingExerciseResult, PlanDay } from '../../planRecords';
import type { NewPlanDay, NewPlanExercise } from '../../sync/types';
import { CARDIO_DAY_NAME, cardioDayNotes, cardioNotes, isActivity } from '../cardio';

export interface PlanDayDraft {
  week: number;
  day: number;
  name: string;
  notes: string;
  type: 'strength' | 'cardio';
}

export const newDayDraft: PlanDayDraft = { week: 1, day: 1, name: '', notes: '', type: 'strength' };

/**
 * An unnamed cardio day with the notes "Easy" becomes "Cardio Day" with "Cardio / Run" on a line
 * before "Easy". That first line lets isCardioDay know it again when the coach chose another name.
 */
export const dayOf = ({ week, day, name, notes, type }: PlanDayDraft): NewPlanDay => ({
  weekNumber: week,
  dayNumber: day,
  name: name || (type === 'cardio' ? CARDIO_DAY_NAME : `Day ${day}`),
  notes: type === 'cardio' ? cardioDayNotes(notes) : notes,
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

/**
 * The numbers a form starts with. Distance is left empty, so cardioNotes leaves it out unless it
 * is typed.
 */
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

/** What the fields of the form take. */
export const DRAFT_KINDS = {
  sets: SETS,
  reps: REPS,
  weightKg: WEIGHT_KG,
  restSec: REST_S,
  durationMin: { max: 1440, unit: 'min' },
  distanceKm: { toThousandths: true, max: 500, unit: 'km' },
} satisfies Partial<Record<keyof PlanExerciseDraft, NumberKind>>;

/** Why the exercise can't be added yet; its fields say it too. */
export const draftProblem = (draft: PlanExerciseDraft, day: PlanDay): string => {
  // Hidden fields are left unchecked, or one of them could hold the exercise back without the
  // coach seeing why.
  const shown = isActivity(draft.exercise, day)
    ? (['durationMin', 'distanceKm'] as const)
    : (['sets', 'reps', 'weightKg', 'restSec'] as const);
  return numberProblem(shown.map((name) => [name, draft[name], DRAFT_KINDS[name]]));
};

/** Only what the form shows for such an exercise counts: an activity is done once, as its notes say. */
export function exerciseOf(draft: PlanExerciseDraft, day: PlanDay): NewPlanExercise {
  const isDoneOnce = isActivity(draft.exercise, day);
  const numberIn = (name: keyof typeof DRAFT_KINDS) => readNumber(draft[name], DRAFT_KINDS[name]).value;
  // The order is the count of exercises already there, so a third one gets 2. An empty rest
  // becomes 60 while a typed 0 stays 0; reps use || instead, so that 0 also becomes 1.
  return {
    order: day.exercises.length,
    sets: isDoneOnce ? 1 : (numberIn('sets') ?? 1),
    reps: isDoneOnce ? 1 : numberIn('reps') || 1,
    weightKg: numberIn('weightKg') ?? 0,
    restSec: numberIn('restSec') ?? 60,
    notes: isDoneOnce ? cardioNotes(draft) : draft.notes,
  };
}
