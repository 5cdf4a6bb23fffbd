import { roundHalfUp } from '@/core/numbers';

import type { Macros, NutritionGoal } from '../records';

/** What stands in the fields. */
export type TargetTexts<Name extends string> = Record<Name, string>;
export type Limit = 'fiber_goal_g' | 'sugar_cap_g' | 'sodium_cap_mg';

const wholeText = (value: number | undefined) => (value === undefined ? '' : String(roundHalfUp(value)));

export const macroTexts = (goal: NutritionGoal | null): TargetTexts<keyof Macros> => ({
  calories: wholeText(goal?.calories),
  protein_g: wholeText(goal?.protein_g),
  carbs_g: wholeText(goal?.carbs_g),
  fat_g: wholeText(goal?.fat_g),
});

/** A limit of 0 is none. */
const limitText = (value: number | undefined) => (value ? String(value) : '');

export const limitTexts = (goal: NutritionGoal | null): TargetTexts<Limit> => ({
  fiber_goal_g: limitText(goal?.fiber_goal_g),
  sugar_cap_g: limitText(goal?.sugar_cap_g),
  sodium_cap_mg: limitText(goal?.sodium_cap_mg),
});

/** An empty field is 0. Null when one of them holds no number, which isn't to be guessed. */
export function readTargets<Texts extends Partial<Record<string, string>>>(texts: Texts) {
  const numbers = Object.entries(texts).map(([name, text]) => [name, Number(text)] as const);
  if (numbers.some(([, number]) => !Number.isFinite(number))) return null;
  return Object.fromEntries(numbers) as { [Name in keyof Texts]: number };
}
