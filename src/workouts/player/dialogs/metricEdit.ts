import { decimal } from '@/core/format';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { readNumber, type TypedNumber } from '@/shell/form/typedNumber';

import type { ExerciseSessionPatch } from '../../logging/sessionChanges';
import { useWorkoutLoggingStore } from '../../logging/store';
import { trainingOf } from '../../logging/todaysSets';
import { trainingDate } from '../../logging/trainingDay';
import { shownValues } from '../panel/shownValues';
import type { MetricField } from '../records';
import type { Player } from '../state';

const FOR_EVERY_SET =
  'This applies the value to every set. You can still customize individual rows below the exercise carousel.';

interface MetricRules {
  title: string;
  help: string;
  /** Beside the value. */
  unit?: string;
  min: number;
  max: number;
  hasFractions?: boolean;
  /** Rest is the same for all workouts. */
  hasDefault: boolean;
  /** Its name in the session. */
  name: keyof ExerciseSessionPatch;
}

export const metricRules: Record<MetricField, MetricRules> = {
  sets: {
    title: 'Set count',
    help: 'This resizes the independent set rows for today’s workout.',
    min: 1,
    max: 100,
    hasDefault: true,
    name: 'setCount',
  },
  reps: { title: 'Reps per set', help: FOR_EVERY_SET, min: 0, max: 100_000, hasDefault: true, name: 'reps' },
  weightKg: {
    title: 'Weight per set',
    help: FOR_EVERY_SET,
    unit: 'kg per set',
    min: 0,
    max: 100_000,
    hasFractions: true,
    hasDefault: true,
    name: 'weightKg',
  },
  restSec: {
    title: 'Rest after each set',
    help:
      'The countdown starts after each completed set. This is saved as your global rest preference; +30s remains a ' +
      'temporary extension.',
    unit: 'seconds per set',
    min: 1,
    max: 3600,
    hasDefault: false,
    name: 'restSec',
  },
};

/** The typed value, or what is wrong with it. An emptied weight is none. */
export function readMetric(field: MetricField, typed: string): TypedNumber {
  const { min, max, hasFractions } = metricRules[field];
  const read = readNumber(typed, { whole: !hasFractions });
  if (read.problem) return read;
  const value = read.value ?? (hasFractions ? 0 : null);
  const fits = value !== null && value >= min && value <= max;
  return fits ? { value, problem: '' } : { value: null, problem: `Enter a value from ${min} to ${max}.` };
}

/** The value that the panel shows, which rounds 36.25 kg: whoever only makes it the workout's would change it. */
export function shownMetric(player: Player, key: string, field: MetricField): string {
  const { workoutId, entryOf } = player.getState();
  const entry = entryOf(key);
  const { session } = trainingOf(workoutId, trainingDate());
  const { defaultWorkoutRestSec } = useProfileStore.getState();
  const atMost = metricRules[field].hasFractions ? 2 : 1;
  return entry ? decimal(shownValues(entry, session, defaultWorkoutRestSec)[field], atMost) : '';
}

/**
 * Changes a value for all of today's sets of an exercise, and on demand in the workout too. It shows at once; what the
 * server refuses is told in the error bar.
 */
export function saveMetric(
  player: Player,
  key: string,
  field: MetricField,
  value: number,
  saveAsDefault: boolean,
): void {
  const { workoutId, entryOf, takeValue } = player.getState();
  const itemId = entryOf(key)?.workoutExerciseId;
  if (!itemId) return;
  useWorkoutLoggingStore
    .getState()
    .updateExercise(workoutId, itemId, { [metricRules[field].name]: value, saveAsDefault })
    .catch((error: unknown) => logFailure('A value could not be changed', error));
  if (saveAsDefault) takeValue(key, field, String(value));
}
