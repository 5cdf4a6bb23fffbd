import type {
  CoachSetup,
  DietStyle,
  GoalChanges,
  GoalType,
  NutritionCoaching,
  ProteinLevel,
  WeekdayPlan,
} from '../records';
import { PACE_OPTIONS } from './choices';

/** What somebody tells the coach. */
export interface CoachForm {
  goalType: GoalType | '';
  /** In kilograms, as typed. */
  targetWeight: string;
  /** The row of `PACE_OPTIONS`. */
  rateIdx: number;
  /** Days between two check-ins. */
  interval: number;
  dietStyle: DietStyle;
  proteinLevel: ProteinLevel;
  weekPlan: WeekdayPlan;
  /** As typed. */
  fastCals: string;
  trainingBoost: number;
}

const FAST_DAY_CALORIES = 550;
const MOST_FAST_DAY_CALORIES = 1200;
export const MIDDLE_PACE = 1;

export const openingForm: CoachForm = {
  goalType: '',
  targetWeight: '',
  rateIdx: MIDDLE_PACE,
  interval: 7,
  dietStyle: 'balanced',
  proteinLevel: 'moderate',
  weekPlan: {},
  fastCals: String(FAST_DAY_CALORIES),
  trainingBoost: 0,
};

export const pacesOf = (goalType: GoalType | '') => (goalType && PACE_OPTIONS[goalType]) || [];

function rateIndexOf(goalType: GoalType | '', rate: number | null): number {
  const index = rate ? pacesOf(goalType).findIndex(({ kgPerWeek }) => Math.abs(kgPerWeek - Math.abs(rate)) < 0.05) : -1;
  return index === -1 ? MIDDLE_PACE : index;
}

/** What the coach has been told. */
export function formOf(coaching: NutritionCoaching | null): CoachForm {
  if (!coaching) return openingForm;
  const { goal_type: goalType, goal } = coaching;
  return {
    goalType,
    targetWeight: coaching.target_weight_kg ? String(coaching.target_weight_kg) : '',
    rateIdx: rateIndexOf(goalType, coaching.rate_kg_per_week),
    interval: coaching.check_in_interval_days || openingForm.interval,
    dietStyle: goal.diet_style,
    proteinLevel: goal.protein_level,
    weekPlan: goal.weekday_plan,
    fastCals: String(goal.fast_day_calories || FAST_DAY_CALORIES),
    trainingBoost: goal.training_day_boost,
  };
}

/** The same text for two forms that say the same. */
export const serializeForm = (form: CoachForm): string =>
  JSON.stringify({ ...openingForm, ...form, weekPlan: Object.entries(form.weekPlan).sort() });

const numberIn = (text: string) => (text.trim() === '' ? NaN : Number(text));

const DIRECTION = { lose: -1, maintain: 0, gain: 1 };

export function setupOf(form: CoachForm & { goalType: GoalType }): CoachSetup {
  const paces = pacesOf(form.goalType);
  const pace = paces[form.rateIdx] ?? paces.at(-1);
  const targetWeight = numberIn(form.targetWeight);
  return {
    goal_type: form.goalType,
    target_weight_kg: Number.isFinite(targetWeight) ? targetWeight : null,
    rate_kg_per_week: pace ? DIRECTION[form.goalType] * pace.kgPerWeek : 0,
    check_in_interval_days: form.interval,
    diet_style: form.dietStyle,
    protein_level: form.proteinLevel,
  };
}

export function weekOf(form: CoachForm): GoalChanges {
  const calories = numberIn(form.fastCals) || FAST_DAY_CALORIES;
  return {
    weekday_plan: form.weekPlan,
    fast_day_calories: Math.min(Math.max(calories, 0), MOST_FAST_DAY_CALORIES),
    training_day_boost: form.trainingBoost,
  };
}
