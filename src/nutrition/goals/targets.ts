/*
 * Turns a stored goal into the texts of its fields and typed texts back into numbers to save.
 * Macros are shown rounded and limits as they are. An empty text becomes 0 on the way back, so
 * callers must pass only fields whose emptiness is meant.
 */
import { roundHalfUp } from '@/core/numbers';
import { readNumber, type NumberKind } from '@/shell/form/typedNumber';

import { CALORIES, NUTRIENT_GRAMS, NUTRIENT_MILLIGRAMS } from '../amountKinds';
import type { NutritionGoal } from '../goalRecords';
import type { Macros } from '../records';

/** What stands in the fields. */
export type TargetTexts<Name extends string> = Record<Name, string>;
export type Limit = 'fiber_goal_g' | 'sugar_cap_g' | 'sodium_cap_mg';

/** What the field of each target takes. */
export const TARGET_KINDS: Record<keyof Macros | Limit, NumberKind> = {
  calories: CALORIES,
  protein_g: NUTRIENT_GRAMS,
  carbs_g: NUTRIENT_GRAMS,
  fat_g: NUTRIENT_GRAMS,
  fiber_goal_g: NUTRIENT_GRAMS,
  sugar_cap_g: NUTRIENT_GRAMS,
  sodium_cap_mg: NUTRIENT_MILLIGRAMS,
};

/**
 * A missing value gives an empty text but a 0 gives "0", unlike with the limits. 2162.5 becomes
 * "2163".
 */
const wholeText = (value: number | undefined) => (value === undefined ? '' : String(roundHalfUp(value)));

export const macroTexts = (goal: NutritionGoal | null): TargetTexts<keyof Macros> => ({
  calories: wholeText(goal?.calories),
  protein_g: wholeText(goal?.protein_g),
  carbs_g: wholeText(goal?.carbs_g),
  fat_g: wholeText(goal?.fat_g),
});

/** A limit of 0 is none. */
const limitText = (value: number | undefined) => (value ? String(value) : '');

/**
 * Limits aren't rounded, so 30.5 stays "30.5". Both 0 and a missing goal give an empty field, and
 * only the caller can tell them apart.
 */
export const limitTexts = (goal: NutritionGoal | null): TargetTexts<Limit> => ({
  fiber_goal_g: limitText(goal?.fiber_goal_g),
  sugar_cap_g: limitText(goal?.sugar_cap_g),
  sodium_cap_mg: limitText(goal?.sodium_cap_mg),
});

/** An empty field is 0. Null when one of them can't be read, as it then says itself. */
export function readTargets<Texts extends Partial<TargetTexts<keyof Macros | Limit>>>(texts: Texts) {
  // Only the names present are read, and an absent one stays absent from the result. This lets a
  // section send a part of the goal without setting the rest to 0.
  const names = Object.keys(texts) as (keyof Macros | Limit)[];
  const read = names.map((name) => [name, readNumber(texts[name]!, TARGET_KINDS[name])] as const);
  // All or nothing: one unreadable text keeps the readable ones from being saved without it.
  if (read.some(([, { problem }]) => problem)) return null;
  return Object.fromEntries(read.map(([name, { value }]) => [name, value ?? 0])) as { [Name in keyof Texts]: number };
}
