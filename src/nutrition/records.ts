import type { WeightGoal } from '@/core/contract/goals';
import { read } from '@/core/fields';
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

export type DietStyle = 'balanced' | 'low_fat' | 'low_carb' | 'keto' | 'high_protein';
export type ProteinLevel = 'low' | 'moderate' | 'high' | 'extra_high';
export type DayMode = 'normal' | 'light' | 'fast' | 'custom' | 'training';

/** By the number of the weekday: "0" is Monday. One that is missing is a normal day. */
export type WeekdayPlan = Record<string, { mode: DayMode; calories?: number }>;

/** What somebody wants to eat on a day. 0 stands for no target. */
export interface NutritionGoal extends Macros {
  diet_style: DietStyle;
  protein_level: ProteinLevel;
  weekday_plan: WeekdayPlan;
  fast_day_calories: number;
  training_day_boost: number;
  fiber_goal_g: number;
  sugar_cap_g: number;
  sodium_cap_mg: number;
  target_weight_kg?: number | null;
}

/** What one may change of it. */
export type GoalChanges = Partial<Omit<NutritionGoal, 'target_weight_kg'>>;

/** The target of one day, which may differ from the goal. */
export interface DayTarget extends Macros {
  mode: DayMode;
  /** For the badge of the day; empty for none. */
  label: string;
}

export interface DaySummary extends Macros, Micronutrients {
  date: LocalDate;
  meal_count: number;
  water_glasses: number;
  goal: NutritionGoal;
  day_target: DayTarget | null;
}

/** A section of the diary. */
export interface MealSlot {
  id: string;
  /** What its meals name as their `meal_type`. */
  key: string;
  name: string;
  icon: string;
  sort_order: number;
}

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

/** The coach's look at the last seven days. */
export interface NutritionReview {
  days_logged: number;
  avg_calories: number | null;
  avg_protein_g: number | null;
  protein_pct: number | null;
  on_target_days: number;
  trend_weight_kg: number | null;
  weekly_change_kg: number | null;
  tdee: number;
  confidence: number;
  target_weight_kg: number | null;
  rate_kg_per_week: number | null;
  /** When the trend reaches the target. */
  projected_date: LocalDate | null;
  on_pace: boolean | null;
}

export type GoalType = WeightGoal;

export interface NutritionCoaching {
  coaching_enabled: boolean;
  /** Empty until the coach is set up. */
  goal_type: GoalType | '';
  target_weight_kg: number | null;
  /** Negative for somebody who wants to lose weight. */
  rate_kg_per_week: number | null;
  /** What the body burns in a day. */
  tdee: number;
  /** From 0 to 1. */
  tdee_confidence: number;
  trend_weight_kg: number | null;
  weekly_change_kg: number | null;
  logged_days: number;
  weigh_ins: number;
  last_check_in: LocalDate | null;
  check_in_interval_days: number;
  goal: NutritionGoal;
}

export interface CoachSetup {
  goal_type: GoalType;
  target_weight_kg: number | null;
  rate_kg_per_week: number;
  check_in_interval_days: number;
  diet_style: DietStyle;
  protein_level: ProteinLevel;
}

export interface WeightEntry {
  id: string;
  date: LocalDate;
  weight_kg: number;
}

/** A food as it was logged last. */
export interface RecentFood extends Macros {
  name: string;
  notes: string;
}

export interface IntakeHistoryDay {
  date: LocalDate;
  calories: number;
  protein_g: number;
}

/** Whether a coach sees what their client eats. */
export interface NutritionSharing {
  has_coach: boolean;
  share: boolean;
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

export function normalizeWeekdayPlan(answer: unknown): WeekdayPlan {
  const days = Object.entries(Object(answer) as Record<string, unknown>).map(([weekday, day]) => {
    const { number, text } = read(day);
    // Earlier versions have saved 0 for days that had no figure of their own.
    const calories = number('calories');
    return [weekday, { mode: text('mode', 'normal'), ...(calories > 0 && { calories }) }];
  });
  return Object.fromEntries(days) as WeekdayPlan;
}

export function normalizeGoal(answer: unknown): NutritionGoal {
  const { number, text, value } = read(answer);
  return {
    ...normalizeMacros(answer),
    diet_style: text('dietStyle', 'balanced') as DietStyle,
    protein_level: text('proteinLevel', 'moderate') as ProteinLevel,
    weekday_plan: normalizeWeekdayPlan(value('weekdayPlan')),
    fast_day_calories: number('fastDayCalories', 550),
    training_day_boost: number('trainingDayBoost'),
    fiber_goal_g: number('fiberGoalG'),
    sugar_cap_g: number('sugarCapG'),
    sodium_cap_mg: number('sodiumCapMg'),
    target_weight_kg: number('targetWeightKg', null),
  };
}

export function emptyGoal(): NutritionGoal {
  const { target_weight_kg: _, ...goal } = normalizeGoal({});
  return goal;
}

/** The goal may come in a list; null for somebody who has none. */
export function goalFrom(answer: unknown): NutritionGoal | null {
  const goal: unknown = Array.isArray(answer) ? answer[0] : answer;
  return goal ? normalizeGoal(goal) : null;
}

const goalOrEmpty = (answer: unknown) => (answer ? normalizeGoal(answer) : emptyGoal());

export function normalizeDayTarget(answer: unknown): DayTarget | null {
  if (!answer) return null;
  const { text } = read(answer);
  return { ...normalizeMacros(answer), mode: text('mode', 'normal') as DayMode, label: text('label') };
}

export function normalizeSummary(answer: unknown): DaySummary {
  const { number, text, value } = read(answer);
  return {
    date: text('date'),
    ...normalizeMacros(answer),
    ...normalizeMicros(answer),
    meal_count: number('mealCount'),
    water_glasses: number('waterGlasses'),
    goal: goalOrEmpty(value('goal')),
    day_target: normalizeDayTarget(value('dayTarget')),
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

/** Each value from the first block that has it. */
function nutrientsPer100g(...blocks: unknown[]): NutrientsPer100g {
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
  return {
    id: text('id'),
    name: text('name'),
    icon: text('icon') || 'silverware-variant',
    items: list('items', (item) => ({ name: read(item).text('name'), ...normalizeMacros(item) })),
  };
}

export function normalizeRecipe(answer: unknown): Recipe {
  const { list, number, text } = read(answer);
  return {
    id: text('id'),
    name: text('name'),
    icon: text('icon') || 'chef-hat',
    servings: number('servings', 1),
    ingredients: list('ingredients', (ingredient) => {
      const { number: amount, text: words, value } = read(ingredient);
      return { name: words('name'), grams: amount('grams'), per100g: nutrientsPer100g(value('per100g')) };
    }),
  };
}

export function normalizeReview(answer: unknown): NutritionReview {
  const { number, text, value } = read(answer);
  const onPace = value('onPace');
  return {
    days_logged: number('daysLogged'),
    avg_calories: number('avgCalories', null),
    avg_protein_g: number('avgProteinG', null),
    protein_pct: number('proteinPct', null),
    on_target_days: number('onTargetDays'),
    trend_weight_kg: number('trendWeightKg', null),
    weekly_change_kg: number('weeklyChangeKg', null),
    tdee: number('tdee'),
    confidence: number('confidence'),
    target_weight_kg: number('targetWeightKg', null),
    rate_kg_per_week: number('rateKgPerWeek', null),
    projected_date: text('projectedDate', null),
    on_pace: typeof onPace === 'boolean' ? onPace : null,
  };
}

/** What was chosen stands in the answer's `goal`, what was worked out beside it. */
export function normalizeCoaching(answer: unknown): NutritionCoaching {
  const { number, value } = read(answer);
  const chosen = read(value('goal'));
  return {
    coaching_enabled: chosen.flag('coachingEnabled'),
    goal_type: chosen.text('goalType') as GoalType | '',
    target_weight_kg: chosen.number('targetWeightKg', null),
    rate_kg_per_week: chosen.number('rateKgPerWeek', null),
    tdee: number('tdee'),
    tdee_confidence: number('tdeeConfidence'),
    trend_weight_kg: number('trendWeightKg', null),
    weekly_change_kg: number('weeklyChangeKg', null),
    logged_days: number('loggedDays'),
    weigh_ins: number('weighIns'),
    last_check_in: chosen.text('lastCheckIn', null),
    check_in_interval_days: chosen.number('checkInIntervalDays', 7),
    goal: goalOrEmpty(value('goal')),
  };
}

export function normalizeWeight(answer: unknown): WeightEntry {
  const { number, text } = read(answer);
  return { id: text('id'), date: text('date'), weight_kg: number('weightKg') };
}

export function recentFoodFrom(answer: unknown): RecentFood {
  const { text } = read(answer);
  return { name: text('name'), ...normalizeMacros(answer), notes: text('notes') };
}

export function historyDayFrom(answer: unknown): IntakeHistoryDay {
  const { number, text } = read(answer);
  return { date: text('date'), calories: number('calories'), protein_g: number('proteinG') };
}

export function sharingFrom(answer: unknown): NutritionSharing {
  const { flag } = read(answer);
  return { has_coach: flag('hasCoach'), share: flag('share') };
}
