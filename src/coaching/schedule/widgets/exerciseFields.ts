/*
 * Turns a session's exercise into texts for a form, and the edited texts back into changes to
 * save. Both directions share the same field names, and each number is read by the rules of its
 * kind.
 */
import { REPS, REST_S, SETS, WEIGHT_KG, WORK_S } from '@/exercises/sets/setNumbers';
import { readNumber, type NumberKind } from '@/shell/form/typedNumber';

import type { SessionExercise, SessionExerciseChanges } from '../../sessionRecords';

/**
 * Null repetitions or seconds and a weight of 0 become empty texts, so the form shows a blank
 * instead of a number.
 */
export const exerciseFieldsOf = (exercise: SessionExercise) => ({
  name: exercise.nameOverride,
  sets: String(exercise.sets),
  reps: String(exercise.reps ?? ''),
  seconds: String(exercise.durationSec ?? ''),
  rest: String(exercise.restSec),
  weight: String(exercise.weightKg || ''),
  notes: exercise.coachNotes,
});

export type ExerciseFields = ReturnType<typeof exerciseFieldsOf>;

export const NUMBER_KINDS = {
  sets: SETS,
  reps: REPS,
  seconds: WORK_S,
  rest: REST_S,
  weight: WEIGHT_KG,
} satisfies Partial<Record<keyof ExerciseFields, NumberKind>>;

/**
 * An empty text has no value here, which lets the fallbacks below take over: empty sets become 3.
 */
const numberIn = (fields: ExerciseFields, name: keyof typeof NUMBER_KINDS) =>
  readNumber(fields[name], NUMBER_KINDS[name]).value;

/** An emptied name leaves the one that the exercise has; emptied repetitions and seconds are taken away. */
export const exerciseChangesOf = (fields: ExerciseFields): SessionExerciseChanges => ({
  ...(fields.name.trim() && { nameOverride: fields.name.trim() }),
  sets: numberIn(fields, 'sets') ?? 3,
  reps: numberIn(fields, 'reps') || null,
  durationSec: numberIn(fields, 'seconds') || null,
  restSec: numberIn(fields, 'rest') || 60,
  weightKg: numberIn(fields, 'weight') ?? 0,
  coachNotes: fields.notes,
});
