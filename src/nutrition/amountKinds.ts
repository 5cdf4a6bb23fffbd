import type { NumberKind } from '@/shell/form/typedNumber';

// What the fields for food take. The limits are far beyond any meal: what lies above them is a slip of the finger.

/** Eaten at once, or one ingredient of a dish. */
export const GRAMS: NumberKind = { min: 0.1, max: 20_000, unit: 'g' };
export const PORTIONS: NumberKind = { min: 0.01, max: 100 };
export const SERVINGS: NumberKind = { min: 0.5, max: 500 };
export const CALORIES: NumberKind = { large: true, max: 20_000, unit: 'kcal' };
/** Protein, carbs, fat and whatever else a label gives in grams. */
export const NUTRIENT_GRAMS: NumberKind = { max: 5000, unit: 'g' };
export const NUTRIENT_MILLIGRAMS: NumberKind = { max: 50_000, unit: 'mg' };
/** What somebody weighs, or wants to. */
export const BODY_WEIGHT: NumberKind = { min: 20, max: 400, unit: 'kg' };
