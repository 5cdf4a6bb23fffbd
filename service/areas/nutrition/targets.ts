import type { Person } from '../people/records';
import type { Macros } from './nutrients';

export type Body = Pick<Person, 'activityLevel' | 'dateOfBirth' | 'gender' | 'heightCm' | 'weightKg'>;

/** Every day's burn is a resting body's times this. */
const ACTIVITY: Record<Person['activityLevel'], number> = {
  '': 1.375,
  sedentary: 1.2,
  light: 1.375,
  moderate: 1.55,
  very_active: 1.725,
};
/** What the formula adds; in between for people who are neither, or didn't say. */
const BY_GENDER: Partial<Record<Person['gender'], number>> = { male: 5, female: -161 };
const USUAL_AGE = 35;

/** What a body like this burns in a day by the formula of Mifflin and St Jeor; null without weight and height. */
export function burnByFormula({ activityLevel, dateOfBirth, gender, heightCm, weightKg }: Body, today: string) {
  if (!weightKg || !heightCm) return null;
  const age = dateOfBirth ? ageOn(today, dateOfBirth) : USUAL_AGE;
  const resting = 10 * weightKg + 6.25 * heightCm - 5 * age + (BY_GENDER[gender] ?? -78);
  return Math.round(resting * ACTIVITY[activityLevel]);
}

function ageOn(today: string, dateOfBirth: string): number {
  const years = Number(today.slice(0, 4)) - Number(dateOfBirth.slice(0, 4));
  return today.slice(5) < dateOfBirth.slice(5) ? years - 1 : years;
}

/** Below this body mass index, losing weight does harm. */
const LEAST_BMI = 18.5;

/** The least healthy weight for somebody so tall, in tenths of a kilogram. */
export const lightestKg = (heightCm: number) => Math.ceil((10 * LEAST_BMI * heightCm ** 2) / 100 ** 2) / 10;

export const isLight = ({ heightCm, weightKg }: Pick<Body, 'heightCm' | 'weightKg'>): boolean =>
  !!heightCm && !!weightKg && weightKg < lightestKg(heightCm);

const BY_FITNESS_GOAL: Partial<Record<Person['fitnessGoal'], number>> = { lose_fat: -400, build_muscle: 300 };
/** No target asks anybody to eat less than this every day. */
export const LEAST_CALORIES = 1200;

export const safeCalories = (calories: number) => Math.max(LEAST_CALORIES, Math.round(calories));

export const caloriesFor = (burn: number, fitnessGoal: Person['fitnessGoal']) =>
  safeCalories(burn + (BY_FITNESS_GOAL[fitnessGoal] ?? 0));

export const DIET_STYLES = ['balanced', 'low_fat', 'low_carb', 'keto', 'high_protein'] as const;
export type DietStyle = (typeof DIET_STYLES)[number];

/** Grams for each kilogram that somebody weighs. */
const PROTEIN = { low: 1.4, moderate: 1.8, high: 2.2, extra_high: 2.6 };
export type ProteinLevel = keyof typeof PROTEIN;
export const PROTEIN_LEVELS = Object.keys(PROTEIN) as ProteinLevel[];

export const KCAL = { proteinG: 4, carbsG: 4, fatG: 9 };
const KETO_CARBS_G = 30;

/** Without a known weight, or for a very heavy body, protein is measured by the calories. */
function proteinFor(calories: number, style: DietStyle, level: ProteinLevel, weightKg: number | null): number {
  const perKg = PROTEIN[style === 'high_protein' ? 'extra_high' : level];
  const wanted = weightKg ? weightKg * perKg : (calories * perKg * 0.12) / KCAL.proteinG;
  return Math.min(wanted, (calories * 0.45) / KCAL.proteinG);
}

/** How a day's calories divide. What protein leaves goes to carbs and fat, as the diet style has it. */
export function splitCalories(
  calories: number,
  { dietStyle, proteinLevel }: { dietStyle: DietStyle; proteinLevel: ProteinLevel },
  weightKg: number | null,
): Macros {
  const proteinG = proteinFor(calories, dietStyle, proteinLevel, weightKg);
  const rest = calories - proteinG * KCAL.proteinG;
  const carbs = {
    balanced: rest / 2,
    high_protein: rest / 2,
    // A fifth of everything is fat.
    low_fat: rest - calories * 0.2,
    low_carb: Math.min(rest / 2, calories * 0.25),
    keto: KETO_CARBS_G * KCAL.carbsG,
  }[dietStyle];
  return {
    calories,
    proteinG: Math.round(proteinG),
    carbsG: Math.round(carbs / KCAL.carbsG),
    fatG: Math.round((rest - carbs) / KCAL.fatG),
  };
}
