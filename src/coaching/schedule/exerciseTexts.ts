/*
 * Writes an exercise's target as one short text, leaving out the parts that do not apply.
 */
import { countOf, kilograms } from '@/core/format';

import type { SessionExercise } from '../sessionRecords';

/** "3 sets ×10 @20 kg" or "2 sets 45s" */
export function targetsOf({ sets, reps, durationSec, weightKg }: SessionExercise): string {
  // A duration wins over repetitions; null or 0 seconds falls through to `reps`.
  const amount = durationSec ? `${durationSec}s` : reps !== null && `×${reps}`;
  return [countOf(sets, 'set'), amount, weightKg > 0 && `@${kilograms(weightKg)}`].filter(Boolean).join(' ');
}
