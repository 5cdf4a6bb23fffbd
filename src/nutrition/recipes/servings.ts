/*
 * Adds up weighed ingredients to the nutrients of a dish and divides them among its servings.
 * `perServing` builds on `totalsOf`, and `servingsIn` turns typed text into the number both the
 * card and saving use.
 */
import { readNumber } from '@/shell/form/typedNumber';

import { SERVINGS } from '../amountKinds';
import type { RecipeIngredient } from '../foodRecords';
import type { Macros } from '../records';
import { timesMacros } from '../search/amounts';

/** How many a recipe makes, as it was typed. */
export const servingsIn = (text: string): number => readNumber(text, SERVINGS).value ?? 1;

/**
 * Starts from 0, so a dish without ingredients comes to 0 and not to an error.
 */
const sumOf = <Item>(items: readonly Item[], amountOf: (item: Item) => number) =>
  items.reduce((sum, item) => sum + amountOf(item), 0);

/** Of the whole dish, not rounded. */
export function totalsOf(ingredients: readonly RecipeIngredient[]): Macros & { grams: number } {
  // 80 g of a food with 100 kcal per 100 g add 100 * 80 / 100 = 80 kcal.
  const total = (nutrient: keyof RecipeIngredient['per100g']) =>
    sumOf(ingredients, ({ per100g, grams }) => (per100g[nutrient] * grams) / 100);
  return {
    calories: total('calories'),
    protein_g: total('proteinG'),
    carbs_g: total('carbsG'),
    fat_g: total('fatG'),
    grams: sumOf(ingredients, ({ grams }) => grams),
  };
}

/**
 * 4 servings scale the dish by 0.25. A 0 counts as 1, as dividing by it would give Infinity.
 */
export const perServing = (ingredients: readonly RecipeIngredient[], servings: number): Macros =>
  timesMacros(totalsOf(ingredients), 1 / (servings || 1));
