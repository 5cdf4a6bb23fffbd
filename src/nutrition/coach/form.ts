import { roundHalfUp } from '@/core/numbers';
import { numberProblem, readNumber, type NumberKind } from '@/shell/form/typedNumber';

import { BODY_WEIGHT } from '../amountKinds';
import type { DietStyle, GoalChanges, ProteinLevel, WeekdayPlan } from '../goalRecords';
import type { CoachSetup, GoalType, NutritionCoaching } from '../coachRecords';
import { PACE_OPTIONS } from './choices';
import { harmOfLosing, type Figure } from './healthyWeight';
import { weekProblem } from './week';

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
export const FAST_DAY: NumberKind = { whole: true, max: 1200, unit: 'kcal' };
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

/**
 * What is wrong with the target weight, for somebody of this figure. Who has reached the target that the coach was
 * told may be past it.
 */
export function targetProblem({ goalType, targetWeight }: CoachForm, told: CoachForm, figure: Figure): string {
  const { weightKg } = figure;
  if (pacesOf(goalType).length === 0) return '';
  const { value: target, problem } = readNumber(targetWeight, BODY_WEIGHT);
  const harm = goalType === 'lose' && !problem && harmOfLosing(figure, target);
  if (harm) return harm;
  const isTold = goalType === told.goalType && targetWeight === told.targetWeight;
  if (target === null || weightKg === null || isTold) return problem;
  const weight = `You weigh ${roundHalfUp(weightKg, 1)} kg`;
  if (goalType === 'lose' && target > weightKg) return `${weight}. To lose weight, choose a target below that.`;
  if (goalType === 'gain' && target < weightKg) return `${weight}. To gain weight, choose a target above that.`;
  return '';
}

const DIRECTION = { lose: -1, maintain: 0, gain: 1 };

// Roughly as the coach will work out an ordinary day.
const KCAL_A_DAY_FOR_KG_A_WEEK = 1100;
const LEAST_CALORIES = 1200;
const USUAL_BURN = 2300;

const rateOf = ({ goalType, rateIdx }: CoachForm): number => {
  const paces = pacesOf(goalType);
  const pace = paces[rateIdx] ?? paces.at(-1);
  return pace && goalType ? DIRECTION[goalType] * pace.kgPerWeek : 0;
};

/** What is wrong with the week's rhythm, for somebody who burns so much a day; 0 when nobody knows. */
export function rhythmProblem(form: CoachForm, burn: number): string {
  const usual = Math.max(LEAST_CALORIES, (burn || USUAL_BURN) + rateOf(form) * KCAL_A_DAY_FOR_KG_A_WEEK);
  return weekProblem(form.weekPlan, usual, weekOf(form).fast_day_calories ?? FAST_DAY_CALORIES);
}

interface Body extends Figure {
  burn: number;
}

/** Why the form can't be sent; empty when it can. */
export const formProblem = (form: CoachForm, told: CoachForm, { burn, ...figure }: Body): string =>
  targetProblem(form, told, figure) ||
  numberProblem([['Fast-day calories', form.fastCals, FAST_DAY]]) ||
  rhythmProblem(form, burn);

export function setupOf(form: CoachForm & { goalType: GoalType }): CoachSetup {
  return {
    goal_type: form.goalType,
    target_weight_kg: readNumber(form.targetWeight, BODY_WEIGHT).value,
    rate_kg_per_week: rateOf(form),
    check_in_interval_days: form.interval,
    diet_style: form.dietStyle,
    protein_level: form.proteinLevel,
  };
}

export const weekOf = (form: CoachForm): GoalChanges => ({
  weekday_plan: form.weekPlan,
  fast_day_calories: readNumber(form.fastCals, FAST_DAY).value || FAST_DAY_CALORIES,
  training_day_boost: form.trainingBoost,
});
