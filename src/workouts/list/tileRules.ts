import { decimal, kilograms } from '@/core/format';
import { initialsColor } from '@/shell/theme';

import type { WorkoutExerciseItem } from '../records';

/** Words of which a picture-less tile shows the beginnings. */
const INITIALS = 2;

export function initialsForItem({ name }: Pick<WorkoutExerciseItem, 'name'>): string {
  const words = (name || 'Exercise').split(/\s+/).filter(Boolean);
  const initials = words.slice(0, INITIALS).map(([first = '']) => first.toUpperCase());
  return initials.join('') || 'EX';
}

/** Always the same one for the same exercise. */
export function fallbackColorForItem({ name, muscleGroup }: Pick<WorkoutExerciseItem, 'name' | 'muscleGroup'>) {
  const text = `${name}:${muscleGroup ?? ''}`;
  const sum = Array.from({ length: text.length }, (_, index) => text.charCodeAt(index)).reduce((a, b) => a + b, 0);
  return initialsColor[sum % initialsColor.length]!;
}

/** Null where no weight is planned. */
export function getWeightBadgeLabel({ weightKg }: Pick<WorkoutExerciseItem, 'weightKg'>): string | null {
  const weight = Number(weightKg ?? 0);
  return Number.isFinite(weight) && weight > 0 ? kilograms(Number(decimal(weight))) : null;
}
