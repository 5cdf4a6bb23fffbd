import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

/** Energy in kcal. As everywhere in these records, a name's ending tells the unit. */
export interface Macros {
  calories: number;
  protein_g: number;
  carbs_g: number;
  fat_g: number;
}

export interface Micronutrients {
  fiber_g: number;
  sugar_g: number;
  sodium_mg: number;
  sat_fat_g: number;
  potassium_mg: number;
  calcium_mg: number;
  iron_mg: number;
}

export interface Meal extends Macros, Micronutrients {
  /** The server's, or the `clientId` until there is one. */
  id: string;
  date: LocalDate;
  /** "HH:MM", perhaps with seconds; null for a meal without a time. */
  time: string | null;
  /** The key of a section, or any other text. */
  meal_type: string;
  /** What a section was called that has been deleted since, where the server knows it. */
  section_name?: string;
  name: string;
  /** "150g" for a food that was logged by weight. */
  notes: string;
  created_at: string;
  /** The name of a meal that was logged on this device. It stays when the server has given it an id. */
  clientId?: string;
  /** The server isn't known to have it. */
  pending?: true;
  /** The server didn't take it, and it waits for its owner. */
  isRefused?: true;
}

/** What is said of a new meal. */
export interface MealDraft extends Macros, Partial<Micronutrients> {
  date: LocalDate;
  time?: string | null;
  meal_type: string;
  name: string;
  notes?: string;
}

export type MealChanges = Partial<MealDraft>;

/** A section of the diary. */
export interface MealSlot {
  id: string;
  /** What its meals name as their `meal_type`. */
  key: string;
  name: string;
  icon: string;
  sort_order: number;
}

export function normalizeMacros(answer: unknown): Macros {
  const { number } = read(answer);
  return {
    calories: number('calories'),
    protein_g: number('proteinG'),
    carbs_g: number('carbsG'),
    fat_g: number('fatG'),
  };
}

export function normalizeMicros(answer: unknown): Micronutrients {
  const { number } = read(answer);
  return {
    fiber_g: number('fiberG'),
    sugar_g: number('sugarG'),
    sodium_mg: number('sodiumMg'),
    sat_fat_g: number('satFatG'),
    potassium_mg: number('potassiumMg'),
    calcium_mg: number('calciumMg'),
    iron_mg: number('ironMg'),
  };
}

export function normalizeMeal(answer: unknown): Meal {
  const { text } = read(answer);
  const clientId = text('clientId');
  const sectionName = text('sectionName');
  return {
    id: text('id'),
    date: text('date'),
    time: text('time', null),
    meal_type: text('mealType'),
    name: text('name'),
    ...normalizeMacros(answer),
    ...normalizeMicros(answer),
    notes: text('notes'),
    created_at: text('createdAt'),
    ...(clientId && { clientId }),
    ...(sectionName && { section_name: sectionName }),
  };
}

export function normalizeSlot(answer: unknown): MealSlot {
  const { number, text } = read(answer);
  return {
    id: text('id'),
    key: text('key'),
    name: text('name'),
    icon: text('icon') || 'silverware-fork-knife',
    sort_order: number('sortOrder'),
  };
}
