import { roundHalfUp } from '@/core/numbers';

import type { Food, NutrientsPer100g } from '../foodRecords';
import type { Macros, Micronutrients } from '../records';

/** What a food has in 100 g, how a meal calls that, and with how many decimals. */
const nutrients = [
  ['calories', 'calories', 0],
  ['proteinG', 'protein_g', 1],
  ['carbsG', 'carbs_g', 1],
  ['fatG', 'fat_g', 1],
  ['fiberG', 'fiber_g', 1],
  ['sugarG', 'sugar_g', 1],
  ['sodiumMg', 'sodium_mg', 0],
  ['satFatG', 'sat_fat_g', 1],
  ['potassiumMg', 'potassium_mg', 0],
  ['calciumMg', 'calcium_mg', 0],
  ['ironMg', 'iron_mg', 1],
] as const satisfies readonly (readonly [keyof NutrientsPer100g, keyof (Macros & Micronutrients), number])[];

export function macrosForGrams({ per100g }: Pick<Food, 'per100g'>, grams: number): Macros & Micronutrients {
  const amounts = nutrients.map(([per100, name, decimals]) => [
    name,
    roundHalfUp((per100g[per100] * grams) / 100, decimals),
  ]);
  return Object.fromEntries(amounts) as Macros & Micronutrients;
}

/**
 * Makes a food that can be weighed out of one whose amounts are known for so many grams. They aren't rounded here: weighed
 * again, as much of it has as much in it.
 */
export function foodOf(
  eaten: Macros & Partial<Micronutrients> & { name: string; barcode?: string },
  grams: number,
): Food {
  const per100g = nutrients.map(([per100, name]) => [per100, ((eaten[name] ?? 0) * 100) / grams]);
  return {
    barcode: eaten.barcode ?? '',
    name: eaten.name,
    brand: '',
    imageUrl: '',
    servingSize: `${grams}g`,
    servingGrams: grams,
    per100g: Object.fromEntries(per100g) as unknown as NutrientsPer100g,
  };
}

export const nameWithBrand = ({ name, brand }: Food): string => (brand ? `${name} (${brand})` : name);

/** What the field for the grams begins with. */
export const usualGrams = ({ servingGrams }: Food): string =>
  servingGrams ? String(roundHalfUp(servingGrams)) : '100';

export const timesMacros = ({ calories, protein_g, carbs_g, fat_g }: Macros, times: number): Macros => ({
  calories: roundHalfUp(calories * times),
  protein_g: roundHalfUp(protein_g * times, 1),
  carbs_g: roundHalfUp(carbs_g * times, 1),
  fat_g: roundHalfUp(fat_g * times, 1),
});
