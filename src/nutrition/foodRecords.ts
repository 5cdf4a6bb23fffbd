/*
 * Describes foods, saved meals, templates and recipes, and turns untyped answers into them. Each
 * normalizer reads its answer through `read` and fills in a fallback where a value is missing, so
 * that callers get a complete record. Macros and micronutrients go through the shared normalizers,
 * while amounts per 100 g have a reader of their own here.
 */
import { read } from '@/core/api/fields';

import { type Macros, type Micronutrients, normalizeMacros, normalizeMicros } from './records';

/**
 * These names are those of the answer. Macros has others, such as protein_g, so the two shapes
 * can't stand in for each other without converting.
 */
export interface NutrientsPer100g {
  calories: number;
  proteinG: number;
  carbsG: number;
  fatG: number;
  fiberG: number;
  sugarG: number;
  sodiumMg: number;
  satFatG: number;
  potassiumMg: number;
  calciumMg: number;
  ironMg: number;
}

/** From the food database. */
export interface Food {
  barcode: string;
  name: string;
  brand: string;
  imageUrl: string;
  /** In words, such as "30g". */
  servingSize: string;
  /**
   * Null when the answer gives no weight, which is kept apart from 0 grams.
   */
  servingGrams: number | null;
  per100g: NutrientsPer100g;
}

export interface SavedMeal extends Macros, Micronutrients {
  id: string;
  /** The server isn't known to have it. */
  pending?: true;
  name: string;
  icon: string;
  barcode: string;
  /** What the amounts refer to; null when they are those of one portion. */
  serving_grams: number | null;
}

/**
 * serving_grams may be left out here, while a SavedMeal always has it, if only as null.
 */
export type SavedMealFields = Macros & Pick<SavedMeal, 'name' | 'icon' | 'barcode'> & { serving_grams?: number | null };

export interface TemplateItem extends Macros {
  name: string;
}

/** Foods that are logged together. */
export interface MealTemplate {
  id: string;
  name: string;
  icon: string;
  items: TemplateItem[];
}

/**
 * Items may carry micronutrients on the way out; those of a MealTemplate aren't typed to have
 * them.
 */
export interface TemplateFields {
  name: string;
  icon: string;
  items: (TemplateItem & Partial<Micronutrients>)[];
}

export interface RecipeIngredient {
  name: string;
  grams: number;
  per100g: NutrientsPer100g;
}

export interface Recipe {
  id: string;
  name: string;
  icon: string;
  servings: number;
  ingredients: RecipeIngredient[];
}

/** A food as it was logged last. */
export interface RecentFood extends Macros {
  name: string;
  notes: string;
}

/** Each value from the first block that has it. */
function nutrientsPer100g(...blocks: unknown[]): NutrientsPer100g {
  // Keeps the first number found; `??` lets a 0 stand. From {calories: 0} and {calories: 52} it
  // takes 0, from {} and {calories: 52} it takes 52. What no block has becomes 0 and can't be told
  // from a real 0 afterwards.
  const number = (name: keyof NutrientsPer100g) =>
    blocks.reduce<number | undefined>((found, block) => found ?? read(block).number(name, undefined), undefined) ?? 0;
  return {
    calories: number('calories'),
    proteinG: number('proteinG'),
    carbsG: number('carbsG'),
    fatG: number('fatG'),
    fiberG: number('fiberG'),
    sugarG: number('sugarG'),
    sodiumMg: number('sodiumMg'),
    satFatG: number('satFatG'),
    potassiumMg: number('potassiumMg'),
    calciumMg: number('calciumMg'),
    ironMg: number('ironMg'),
  };
}

export function normalizeFood(answer: unknown): Food {
  const { number, text, value } = read(answer);
  // The block may come under either spelling. The choice is made for each value, not for the
  // block, so a partial per100g is filled up from per100G.
  return {
    barcode: text('barcode'),
    name: text('name'),
    brand: text('brand'),
    imageUrl: text('imageUrl'),
    servingSize: text('servingSize'),
    servingGrams: number('servingGrams', null),
    per100g: nutrientsPer100g(value('per100g'), value('per100G')),
  };
}

export function normalizeSavedMeal(answer: unknown): SavedMeal {
  const { number, text } = read(answer);
  // `||` gives an empty icon the default too, not just a missing one. `pending` isn't set, so what
  // comes from an answer counts as known to the server.
  return {
    id: text('id'),
    name: text('name'),
    icon: text('icon') || 'food',
    barcode: text('barcode'),
    serving_grams: number('servingGrams', null),
    ...normalizeMacros(answer),
    ...normalizeMicros(answer),
  };
}

export function normalizeTemplate(answer: unknown): MealTemplate {
  const { list, text } = read(answer);
  // Each item is reduced to its name and macros.
  return {
    id: text('id'),
    name: text('name'),
    icon: text('icon') || 'silverware-variant',
    items: list('items', (item) => ({ name: read(item).text('name'), ...normalizeMacros(item) })),
  };
}

export function normalizeRecipe(answer: unknown): Recipe {
  const { list, number, text } = read(answer);
  // Without a number of servings the recipe counts as one portion.
  return {
    id: text('id'),
    name: text('name'),
    icon: text('icon') || 'chef-hat',
    servings: number('servings', 1),
    ingredients: list('ingredients', (ingredient) => {
      // Renamed because `number` and `text` outside still read the recipe; using them here would
      // take the recipe's name for the ingredient's.
      const { number: amount, text: words, value } = read(ingredient);
      return { name: words('name'), grams: amount('grams'), per100g: nutrientsPer100g(value('per100g')) };
    }),
  };
}

/**
 * Takes over no id, so a list of these needs another key.
 */
export function recentFoodFrom(answer: unknown): RecentFood {
  const { text } = read(answer);
  return { name: text('name'), ...normalizeMacros(answer), notes: text('notes') };
}
