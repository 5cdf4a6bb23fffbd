import { roundHalfUp } from '@/core/numbers';
import { numberProblem, readNumber, type NumberKind } from '@/shell/form/typedNumber';
import type { IconName } from '@/shell/widgets/Icon';

import { CALORIES, GRAMS, NUTRIENT_GRAMS } from '../amountKinds';
import { perServing } from '../recipes/servings';
import type { Food, Recipe, SavedMeal, SavedMealFields } from '../foodRecords';
import { foodOf } from './amounts';
import type { PortionItem } from './basket';

export const VAULT_MEAL_ICONS = [
  'food',
  'food-apple',
  'rice',
  'pasta',
  'hamburger',
  'pizza',
  'egg-fried',
  'fish',
  'food-steak',
  'cupcake',
  'coffee',
  'bowl-mix',
  'baguette',
  'cheese',
  'fruit-watermelon',
  'blender',
] as const satisfies readonly IconName[];

/** Null for a meal whose portion nobody has weighed. */
export const savedAsFood = (meal: SavedMeal): Food | null =>
  meal.serving_grams && meal.serving_grams > 0 ? foodOf(meal, meal.serving_grams) : null;

export const recipePerServing = (recipe: Recipe): PortionItem => ({
  name: recipe.name,
  ...perServing(recipe.ingredients, recipe.servings),
  whole: recipe.servings,
});

/** What the sheet for a saved meal holds, as it was typed. */
export interface VaultMealForm {
  /** Null for a new one. */
  id: string | null;
  name: string;
  icon: string;
  barcode: string;
  servingSize: string;
  calories: string;
  protein: string;
  carbs: string;
  fat: string;
}

export const emptyVaultMeal: VaultMealForm = {
  id: null,
  name: '',
  icon: 'food',
  barcode: '',
  servingSize: '',
  calories: '',
  protein: '',
  carbs: '',
  fat: '',
};

const typed = (amount: number | null) => (amount ? String(amount) : '');

export const formOf = (meal: SavedMeal): VaultMealForm => ({
  id: meal.id,
  name: meal.name,
  icon: meal.icon,
  barcode: meal.barcode,
  servingSize: typed(meal.serving_grams),
  calories: typed(roundHalfUp(meal.calories, 1)),
  protein: typed(meal.protein_g),
  carbs: typed(meal.carbs_g),
  fat: typed(meal.fat_g),
});

/** What a new meal opens with: something scanned that is unknown, or searched for in vain. */
export type GivenVaultMeal = Partial<Pick<VaultMealForm, 'name' | 'barcode'>>;

/** A new meal goes on with what was typed before, unless that belongs to another barcode. */
export const goesOnWith = (left: VaultMealForm, { barcode = '' }: GivenVaultMeal): boolean =>
  left.barcode === '' || left.barcode === barcode;

const amountIn = (text: string, kind: NumberKind) => readNumber(text, kind).value ?? 0;

/** Null when no weight was typed: the amounts are those of one portion then. */
export const servingGramsIn = ({ servingSize }: VaultMealForm): number | null => readNumber(servingSize, GRAMS).value;

/** What is wrong with the numbers off the label. */
export const labelProblem = ({ calories, protein, carbs, fat }: VaultMealForm): string =>
  numberProblem([
    ['kcal', calories, CALORIES],
    ['Protein', protein, NUTRIENT_GRAMS],
    ['Carbs', carbs, NUTRIENT_GRAMS],
    ['Fat', fat, NUTRIENT_GRAMS],
  ]);

export const fieldsOf = (form: VaultMealForm): SavedMealFields => ({
  name: form.name.trim(),
  icon: form.icon,
  barcode: form.barcode,
  serving_grams: servingGramsIn(form),
  calories: amountIn(form.calories, CALORIES),
  protein_g: amountIn(form.protein, NUTRIENT_GRAMS),
  carbs_g: amountIn(form.carbs, NUTRIENT_GRAMS),
  fat_g: amountIn(form.fat, NUTRIENT_GRAMS),
});
