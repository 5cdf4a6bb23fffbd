import { countOf } from '@/core/format';
import { roundHalfUp } from '@/core/numbers';

import type { Food, MealTemplate } from '../foodRecords';
import type { Macros, MealDraft } from '../records';
import { macrosForGrams, nameWithBrand, timesMacros } from './amounts';

/** A food that waits to be logged: what a meal says of it, without when. */
export type BasketItem = Omit<MealDraft, 'date' | 'time' | 'meal_type'> & { notes: string };

/** What is measured in portions; the amounts are those of one. */
export interface PortionItem extends Macros {
  name: string;
  /** The servings that a recipe makes. */
  whole?: number;
}

export const weighedItem = (food: Food, grams: number): BasketItem => ({
  name: nameWithBrand(food),
  // By this the food is weighed again the next time.
  notes: `${grams}g`,
  ...macrosForGrams(food, grams),
});

export const portionedItem = (item: PortionItem, portions: number): BasketItem => ({
  name: portions === 1 ? item.name : `${item.name} ×${portions}`,
  notes: '',
  ...timesMacros(item, portions),
});

export const templateItems = ({ items }: MealTemplate): BasketItem[] => items.map((item) => ({ ...item, notes: '' }));

export function basketTitle(basket: readonly BasketItem[]): string {
  // Not rounded to whole ones: only the sum's stray decimals go, which the machine adds by itself.
  const calories = roundHalfUp(
    basket.reduce((sum, item) => sum + item.calories, 0),
    2,
  );
  return `${countOf(basket.length, 'food')} · ${calories} kcal`;
}
