import { parseOptionalNumber } from '@/core/numbers';

/** What somebody typed as their weight; null for what nobody weighs. */
export function weightFrom(text: string): number | null {
  const weightKg = parseOptionalNumber(text);
  return weightKg !== null && weightKg >= 20 && weightKg <= 400 ? weightKg : null;
}
