import { parseOptionalNumber } from '@/core/numbers';

import type { SessionExercise, SessionExerciseChanges } from '../../sessionRecords';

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

/** An emptied name leaves the one that the exercise has; emptied repetitions and seconds are taken away. */
export const exerciseChangesOf = (fields: ExerciseFields): SessionExerciseChanges => ({
  ...(fields.name && { nameOverride: fields.name }),
  sets: Number(fields.sets) || 3,
  reps: Number(fields.reps) || null,
  durationSec: Number(fields.seconds) || null,
  restSec: Number(fields.rest) || 60,
  weightKg: Math.max(0, parseOptionalNumber(fields.weight) ?? 0),
  coachNotes: fields.notes,
});
