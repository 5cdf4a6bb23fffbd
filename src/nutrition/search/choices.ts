import { countOf } from '@/core/format';
import { roundHalfUp } from '@/core/numbers';
import type { IconName } from '@/shell/widgets/Icon';

import type { Food, MealTemplate, RecentFood, Recipe, SavedMeal } from '../foodRecords';
import type { Macros } from '../records';
import { foodOf, usualGrams } from './amounts';
import type { PortionItem } from './basket';
import { recipePerServing, savedAsFood } from './vault';

/** Something to eat that the screen lists. */
export type Choice =
  | { kind: 'template'; record: MealTemplate }
  | { kind: 'recipe'; record: Recipe }
  | { kind: 'saved'; record: SavedMeal }
  | { kind: 'recent'; record: RecentFood }
  | { kind: 'food'; record: Food };

export type VaultChoice = Extract<Choice, { kind: 'template' | 'recipe' | 'saved' }>;

/** What is asked next: how many grams of a food, or how many portions. */
export type Question = { food: Food; grams: string } | { item: PortionItem };

export const askForGrams = (food: Food): Question => ({ food, grams: usualGrams(food) });

export function askForSaved(meal: SavedMeal): Question {
  const food = savedAsFood(meal);
  return food ? askForGrams(food) : { item: meal };
}

/** A food that was weighed is weighed again. Any other is counted in portions. */
export function askForRecent(recent: RecentFood): Question {
  const grams = Number(/^(\d+(?:\.\d+)?)g$/.exec(recent.notes)?.[1] ?? 0);
  return grams > 0 ? { food: foodOf(recent, grams), grams: String(grams) } : { item: recent };
}

const macrosLine = ({ calories, protein_g, carbs_g, fat_g }: Macros) =>
  `${calories} kcal · ${protein_g}p · ${carbs_g}c · ${fat_g}f`;

export const per100gLine = ({ brand, per100g }: Food): string =>
  `${brand && `${brand} · `}${roundHalfUp(per100g.calories)} kcal/100g`;

/** The icon stands where there is no picture, or the app doesn't know the icon that was chosen. */
export function describe({ kind, record }: Choice): { icon: IconName; line: string } {
  switch (kind) {
    case 'template': {
      const calories = record.items.reduce((sum, item) => sum + item.calories, 0);
      return {
        icon: 'silverware-variant',
        line: `${countOf(record.items.length, 'item')} · ${roundHalfUp(calories, 2)} kcal total`,
      };
    }
    case 'recipe': {
      const { calories } = recipePerServing(record);
      return { icon: 'chef-hat', line: `Recipe · ${calories} kcal/serving · makes ${record.servings}` };
    }
    case 'saved':
      return { icon: 'food', line: macrosLine(record) };
    case 'recent':
      return { icon: 'history', line: macrosLine(record) };
    case 'food':
      return { icon: 'food', line: per100gLine(record) };
  }
}

/** Without accents and capitals. */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
const wordsOf = (text: string) => plain(text).match(/[\p{L}\p{N}%]+/gu) ?? [];

/** What has, for each word of the query, one that begins with it. */
export function narrow<Item>(items: readonly Item[], query: string, textOf: (item: Item) => string): Item[] {
  const wanted = wordsOf(query);
  return items.filter((item) => {
    const words = wordsOf(textOf(item));
    return wanted.every((beginning) => words.some((word) => word.startsWith(beginning)));
  });
}

interface Own {
  templates: readonly MealTemplate[];
  recipes: readonly Recipe[];
  savedMeals: readonly SavedMeal[];
}

export const vaultChoices = ({ templates, recipes, savedMeals }: Own): VaultChoice[] => [
  ...templates.map((record) => ({ kind: 'template', record }) as const),
  ...recipes.map((record) => ({ kind: 'recipe', record }) as const),
  ...savedMeals.map((record) => ({ kind: 'saved', record }) as const),
];
