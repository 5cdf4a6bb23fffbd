import { number, optional } from '../../input';

/** In this order they stand in the food database. Energy is in kcal; the names tell the other units. */
export const NUTRIENTS = [
  'calories',
  'proteinG',
  'carbsG',
  'fatG',
  'fiberG',
  'sugarG',
  'sodiumMg',
  'satFatG',
  'potassiumMg',
  'calciumMg',
  'ironMg',
] as const;

export type Nutrients = Record<(typeof NUTRIENTS)[number], number>;
export type Macros = Pick<Nutrients, 'calories' | 'proteinG' | 'carbsG' | 'fatG'>;

export function nutrientsFrom(valueOf: (name: keyof Nutrients, index: number) => number): Nutrients {
  const nutrients: Partial<Nutrients> = {};
  for (const [index, name] of NUTRIENTS.entries()) nutrients[name] = valueOf(name, index);
  return nutrients as Nutrients;
}

/** Sums such as 0.1 + 0.2 don't come out even. */
const toHundredth = (value: number) => Math.round(value * 100) / 100;

export const sumOf = (parts: readonly Nutrients[]): Nutrients =>
  nutrientsFrom((name) => toHundredth(parts.reduce((sum, part) => sum + part[name], 0)));

export const macrosOf = ({ calories, carbsG, fatG, proteinG }: Macros): Macros => ({
  calories,
  proteinG,
  carbsG,
  fatG,
});

export const amount = number({ min: 0, max: 1_000_000 });

const missingIsNone = optional(amount, 0);
/** For what is created: a nutrient that nobody named counts as none. */
export const NUTRIENT_FIELDS = {
  calories: missingIsNone,
  proteinG: missingIsNone,
  carbsG: missingIsNone,
  fatG: missingIsNone,
  fiberG: missingIsNone,
  sugarG: missingIsNone,
  sodiumMg: missingIsNone,
  satFatG: missingIsNone,
  potassiumMg: missingIsNone,
  calciumMg: missingIsNone,
  ironMg: missingIsNone,
} satisfies Record<keyof Nutrients, unknown>;
