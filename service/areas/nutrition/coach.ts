import { addDays, dayOf, now, weekdayOf } from '../../clock';
import type { Data } from '../../data';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import { BURN_DAYS, estimateBurn, KCAL_PER_KG, type Burn } from './burn';
import { eatenDays, targetOn } from './days';
import { beginningsSince, bodyByScale, goalOf, pastGoalOn, saveGoal, type Goal, type Programme } from './goals';
import { mealDaysOf } from './meals';
import { weighInsOf } from './records';
import { reviewDays } from './review';
import { hasArrived, outlookOf, PACE_DAYS, type Aim, type Outlook } from './standing';
import { burnByFormula, isLight, safeCalories, splitCalories } from './targets';
import { weightTrend, type WeightTrend } from './trend';

const REVIEWED_DAYS = 7;
const NOTHING_KNOWN: Burn = { tdee: 0, tdeeConfidence: 0, loggedDays: 0, weighIns: 0 };

function burnOf(data: Data, person: Person): Burn | null {
  const today = dayOf(now());
  const since = addDays(today, -BURN_DAYS);
  const goal = goalOf(data, person.id);
  const planOn = (date: string) => (pastGoalOn(data, person.id, date) ?? goal).weekdayPlan[weekdayOf(date)];
  const known = {
    formula: burnByFormula(bodyByScale(data, person), today),
    eaten: eatenDays(data, person.id, since, today).map(({ calories, date }) => ({
      date,
      calories,
      isFast: planOn(date)?.mode === 'fast',
    })),
    weights: weighInsOf(data, person.id, since),
    beginnings: beginningsSince(data, person.id, since),
  };
  return estimateBurn(known, today);
}

/** Where somebody stands on the way to the weight that they want. */
export function outlookFor(data: Data, personId: number, today = dayOf(now())): Outlook {
  const mealDays = mealDaysOf(data, personId).slice(-PACE_DAYS);
  return outlookOf(weighInsOf(data, personId, '', today), goalOf(data, personId), today, mealDays);
}

/** What the coach knows of somebody, and what they have asked it for. */
export function coachingOf(data: Data, person: Person) {
  const [today, weights, goal] = [dayOf(now()), weighInsOf(data, person.id), goalOf(data, person.id)];
  const trend = weightTrend(weights, today);
  return {
    ...(burnOf(data, person) ?? NOTHING_KNOWN),
    trendWeightKg: trend?.trendWeightKg ?? null,
    weeklyChangeKg: trend?.weeklyChangeKg ?? null,
    standing: outlookFor(data, person.id).standing,
    goal,
  };
}

/** What to eat each day to gain or lose at the planned pace; once the target weight is reached, to keep it. */
export function coachedCalories(burn: number, aim: Aim, trend: WeightTrend | null): number {
  const rate = trend && hasArrived(trend, aim) ? 0 : (aim.rateKgPerWeek ?? 0);
  return safeCalories(Math.round((burn + (rate * KCAL_PER_KG) / 7) / 10) * 10);
}

/** Sets the targets by what is known by now. Who has become too light isn't led any further: their weight is held. */
export function adjustTargets(data: Data, person: Person, changes: Partial<Goal & Programme>) {
  const burn = burnOf(data, person);
  if (!burn) throw new Refusal(400, 'Add your weight and height to your profile first.');
  const goal = { ...goalOf(data, person.id), ...changes };
  if (goal.goalType === 'lose' && isLight(bodyByScale(data, person))) {
    Object.assign(goal, { goalType: 'maintain', rateKgPerWeek: 0, pacedSince: dayOf(now()) });
  }
  const calories = coachedCalories(burn.tdee, goal, weightTrend(weighInsOf(data, person.id), dayOf(now())));
  saveGoal(data, person.id, { ...goal, ...splitCalories(calories, goal, bodyByScale(data, person).weightKg) });
  return coachingOf(data, person);
}

/** The last seven whole days, and where they lead. */
export function reviewOf(data: Data, person: Person) {
  const today = dayOf(now());
  const goal = goalOf(data, person.id);
  const { tdee, tdeeConfidence, trendWeightKg } = coachingOf(data, person);
  const { paceKg, ...outlook } = outlookFor(data, person.id);
  const days = eatenDays(data, person.id, addDays(today, -REVIEWED_DAYS), addDays(today, -1));
  return {
    ...reviewDays(days.map((day) => ({ ...day, target: targetOn(data, person, day.date) ?? goal }))),
    trendWeightKg,
    weeklyChangeKg: paceKg,
    tdee,
    confidence: tdeeConfidence,
    targetWeightKg: goal.targetWeightKg,
    rateKgPerWeek: goal.rateKgPerWeek,
    ...outlook,
  };
}
