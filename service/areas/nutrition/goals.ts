import { dayOf, now } from '../../clock';
import type { Data } from '../../data';
import type { Person } from '../people/records';
import { defineTable } from '../../table';
import type { Macros } from './nutrients';
import { weighInsOf } from './records';
import { burnByFormula, splitCalories, type Body, type DietStyle, type ProteinLevel } from './targets';
import { weightTrend } from './trend';
import type { WeekdayPlan } from './week';

/** What somebody wants to eat. Where a number is 0, there is no such target. */
export interface Goal extends Macros {
  dietStyle: DietStyle;
  proteinLevel: ProteinLevel;
  weekdayPlan: WeekdayPlan;
  fastDayCalories: number;
  trainingDayBoost: number;
  fiberGoalG: number;
  sugarCapG: number;
  sodiumCapMg: number;
  targetWeightKg: number | null;
}

/** What somebody has asked the calorie coach for. */
export interface Programme {
  coachingEnabled: boolean;
  goalType: '' | 'lose' | 'maintain' | 'gain';
  /** Below 0 to lose weight. */
  rateKgPerWeek: number | null;
  lastCheckIn: string | null;
  checkInIntervalDays: number;
}

interface GoalRow extends Goal, Programme {
  id: string;
  personId: number;
}

const NEW_GOAL: Goal & Programme = {
  calories: 0,
  proteinG: 0,
  carbsG: 0,
  fatG: 0,
  dietStyle: 'balanced',
  proteinLevel: 'moderate',
  weekdayPlan: {},
  fastDayCalories: 550,
  trainingDayBoost: 0,
  fiberGoalG: 0,
  sugarCapG: 0,
  sodiumCapMg: 0,
  targetWeightKg: null,
  coachingEnabled: false,
  goalType: '',
  rateKgPerWeek: null,
  lastCheckIn: null,
  checkInIntervalDays: 7,
};

export const nutritionGoals = defineTable<GoalRow>('nutritionGoals', String);

const rowOf = (data: Data, personId: number) => data.table(nutritionGoals).find((goal) => goal.personId === personId);

export const hasGoal = (data: Data, personId: number): boolean => rowOf(data, personId) !== undefined;

/** Whole, also for somebody who has chosen nothing yet. */
export function goalOf(data: Data, personId: number): Goal & Programme {
  const { id, personId: owner, ...goal } = { ...NEW_GOAL, id: '', personId, ...rowOf(data, personId) };
  return goal;
}

export function saveGoal(data: Data, personId: number, changes: Partial<Goal & Programme>): Goal & Programme {
  const table = data.table(nutritionGoals);
  const known = rowOf(data, personId);
  const goal = { ...goalOf(data, personId), ...changes };
  if (known) table.update(known.id, goal);
  else table.insert({ ...goal, personId });
  return goal;
}

/** Somebody's body as it is now: the scale knows more than what they once wrote into their profile. */
export function bodyOf(data: Data, person: Person): Body {
  return { ...person, weightKg: weightTrend(weighInsOf(data, person.id))?.trendWeightKg ?? person.weightKg };
}

export const formulaBurnOf = (data: Data, person: Person) => burnByFormula(bodyOf(data, person), dayOf(now()));

/** The targets for so many calories, divided as the person's diet style has it. */
export const targetsFor = (
  data: Data,
  person: Person,
  calories: number,
  style: Pick<Goal, 'dietStyle' | 'proteinLevel'>,
) => splitCalories(calories, style, bodyOf(data, person).weightKg);
