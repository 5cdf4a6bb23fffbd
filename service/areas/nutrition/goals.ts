import { isDeepStrictEqual } from 'node:util';

import type { WeightGoal } from '../../../src/core/contract/goals';
import { addDays, dayOf, now } from '../../clock';
import type { Data } from '../../data';
import type { Person } from '../people/records';
import { defineTable } from '../../table';
import type { Macros } from './nutrients';
import { weighInsOf } from './records';
import type { Body, DietStyle, ProteinLevel } from './targets';
import { weightTrend } from './trend';
import type { WeekdayPlan, WeekRhythm } from './week';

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
  goalType: '' | WeightGoal;
  /** Below 0 to lose weight. */
  rateKgPerWeek: number | null;
  lastCheckIn: string | null;
  checkInIntervalDays: number;
  /** What they weighed when they chose this target. Null where nobody knows any more. */
  startWeightKg: number | null;
  /** Since when they eat for this pace; null for long ago. */
  pacedSince: string | null;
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
  startWeightKg: null,
  pacedSince: null,
};

export const nutritionGoals = defineTable<GoalRow>('nutritionGoals', String);

const rowOf = (data: Data, personId: number) => data.table(nutritionGoals).find((goal) => goal.personId === personId);

export const hasGoal = (data: Data, personId: number): boolean => rowOf(data, personId) !== undefined;

/** Whole, also for somebody who has chosen nothing yet. */
export function goalOf(data: Data, personId: number): Goal & Programme {
  const { id, personId: owner, ...goal } = { ...NEW_GOAL, id: '', personId, ...rowOf(data, personId) };
  return goal;
}

/** What somebody wanted to eat up to a day, before they or their coach changed it. */
interface PastGoal {
  id: string;
  personId: number;
  lastDay: string;
  goal: Goal & Partial<Programme>;
}

export const pastGoals = defineTable<PastGoal>('pastNutritionGoals', String);

/** What they wanted to eat on a day that is over; undefined when it is what they still want. */
export const pastGoalOn = (data: Data, personId: number, date: string): Goal | undefined =>
  data.table(pastGoals).between('personId', personId, 'lastDay', date)[0]?.goal;

/** The days since then on which they began to eat for another goal. */
export function beginningsSince(data: Data, personId: number, since: string): string[] {
  const past = data.table(pastGoals).between('personId', personId, 'lastDay', since);
  const goals = [...past.map(({ goal }) => goal), goalOf(data, personId)];
  return [...new Set(goals.flatMap(({ pacedSince }) => pacedSince ?? []))];
}

/** What a day's target comes from. */
const EATING: readonly (keyof WeekRhythm)[] = [
  ...(['calories', 'proteinG', 'carbsG', 'fatG', 'dietStyle'] as const),
  ...(['weekdayPlan', 'fastDayCalories', 'trainingDayBoost'] as const),
];

/** A day counts by what stood at its end. Before the first target, nobody missed any. */
function keepForPastDays(data: Data, personId: number, before: Goal, after: Goal): void {
  if (before.calories === 0 || EATING.every((key) => isDeepStrictEqual(before[key], after[key]))) return;
  const lastDay = addDays(dayOf(now()), -1);
  if (pastGoalOn(data, personId, lastDay)) return;
  data.table(pastGoals).insert({ personId, lastDay, goal: before });
}

export function saveGoal(data: Data, personId: number, changes: Partial<Goal & Programme>): Goal & Programme {
  const table = data.table(nutritionGoals);
  const known = rowOf(data, personId);
  const before = goalOf(data, personId);
  const goal = { ...before, ...changes };
  // A body stores carbs with water, so another kilogram or two come or go.
  if ((goal.dietStyle === 'keto') !== (before.dietStyle === 'keto')) goal.pacedSince = dayOf(now());
  keepForPastDays(data, personId, before, goal);
  if (known) table.update(known.id, goal);
  else table.insert({ ...goal, personId });
  return goal;
}

const scaleOf = (data: Data, personId: number) => weightTrend(weighInsOf(data, personId), dayOf(now()))?.trendWeightKg;

/** What somebody says of themselves. The scale only fills in for a weight that the profile lacks. */
export const bodyByProfile = (data: Data, person: Person): Body => ({
  ...person,
  weightKg: person.weightKg ?? scaleOf(data, person.id) ?? null,
});

/** What a coach goes by: the scale, which knows more than what somebody once wrote into their profile. */
export const bodyByScale = (data: Data, person: Person): Body => ({
  ...person,
  weightKg: scaleOf(data, person.id) ?? person.weightKg,
});
