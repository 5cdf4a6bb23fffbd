import { kilograms } from '@/core/format';
import { twoDigits } from '@/core/numbers';

import { isTimed, type LiveSession, type SessionExercise } from '../sessionRecords';
import { restSecOf } from './rests';

/** "10:05" or "1:00:00" */
export function formatElapsed(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const rest = `${twoDigits(Math.floor((seconds % 3600) / 60))}:${twoDigits(seconds % 60)}`;
  return hours > 0 ? `${hours}:${rest}` : rest;
}

/** "950 kg" or "1.5 t" */
export const formatVolume = (kg: number): string => (kg >= 1000 ? `${(kg / 1000).toFixed(1)} t` : kilograms(kg));

/** Never below 0: the phone's clock may be behind the server's. */
export const secondsBetween = (start: string, end: string | number): number =>
  Math.max(0, Math.floor((new Date(end).getTime() - Date.parse(start)) / 1000));

export const durationOf = ({ startedAt, endedAt }: LiveSession): number =>
  startedAt && endedAt ? secondsBetween(startedAt, endedAt) : 0;

/** "10" or "45s": what was done in a set, or is to be done. */
export const amountText = (amount: number | null, isInSeconds: boolean): string =>
  amount === null ? '—' : `${amount}${isInSeconds ? 's' : ''}`;

export const targetOf = (exercise: SessionExercise): number | null =>
  isTimed(exercise) ? exercise.durationSec : exercise.reps;

/** "3 × 10 · 20 kg · rest 60s" or "2 × 45s · rest 60s" */
export const plannedText = (exercise: SessionExercise): string =>
  [
    `${exercise.sets} × ${amountText(targetOf(exercise), isTimed(exercise))}`,
    exercise.weightKg > 0 && kilograms(exercise.weightKg),
    `rest ${restSecOf(exercise)}s`,
  ]
    .filter(Boolean)
    .join(' · ');
