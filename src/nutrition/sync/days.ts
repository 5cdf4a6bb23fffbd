import type { LocalDate } from '@/core/localDate';

import { emptyGoal, type DaySummary } from '../goalRecords';
import { normalizeMacros, normalizeMicros, type Macros, type Meal, type Micronutrients } from '../records';

/** What was eaten and drunk on the days that have been looked at. */
export interface Days {
  /** Of all these days, each day's in the order in which they were logged. */
  meals: readonly Meal[];
  /** The days of which all meals are there, not only those that were logged on this device. */
  complete: ReadonlySet<LocalDate>;
  summaries: ReadonlyMap<LocalDate, DaySummary>;
}

export const noDays: Days = { meals: [], complete: new Set(), summaries: new Map() };

const isNamed = (id: string) => (meal: Meal) => meal.id === id || meal.clientId === id;

export const findMeal = ({ meals }: Days, id: string): Meal | undefined => meals.find(isNamed(id));

export const mealsOn = ({ meals }: Days, date: LocalDate | null): Meal[] => meals.filter((meal) => meal.date === date);

export const withoutMeal = (days: Days, id: string): Days => ({
  ...days,
  meals: days.meals.filter((meal) => !isNamed(id)(meal)),
});

export const changeMeal = (days: Days, id: string, change: (meal: Meal) => Meal): Days => ({
  ...days,
  meals: days.meals.map((meal) => (isNamed(id)(meal) ? change(meal) : meal)),
});

/** In the place that it has, under either of its names; a new one at the end. */
export function withMeal(days: Days, meal: Meal): Days {
  const isThis = (other: Meal) => isNamed(meal.id)(other) || (!!meal.clientId && isNamed(meal.clientId)(other));
  const index = days.meals.findIndex(isThis);
  if (index < 0) return { ...days, meals: [...days.meals, meal] };
  const named = { ...meal, clientId: meal.clientId ?? days.meals[index]!.clientId };
  const meals = days.meals.flatMap((other, at) => (at === index ? [named] : isThis(other) ? [] : [other]));
  return { ...days, meals };
}

/** All meals of a day, as the server has them. */
export function withMealsOf(days: Days, date: LocalDate, answered: readonly Meal[]): Days {
  const ids = new Set(answered.map(({ id }) => id));
  const names = new Map(days.meals.map(({ clientId, id }) => [id, clientId]));
  return {
    ...days,
    meals: [
      ...days.meals.filter((meal) => meal.date !== date && !ids.has(meal.id)),
      ...answered.map((meal) => ({ ...meal, clientId: meal.clientId ?? names.get(meal.id) })),
    ],
    complete: new Set(days.complete).add(date),
  };
}

/** The server has more meals of it now than anybody knows here. */
export function asUnread(days: Days, date: LocalDate): Days {
  const complete = new Set(days.complete);
  complete.delete(date);
  return { ...days, complete };
}

export function withSummary(days: Days, summary: DaySummary): Days {
  const { date } = summary;
  return {
    ...days,
    // It has counted what the device knew of an unread day.
    meals: days.complete.has(date) ? days.meals : days.meals.filter((meal) => meal.date !== date),
    summaries: new Map(days.summaries).set(date, summary),
  };
}

const nothingYet = (date: LocalDate): DaySummary => ({
  date,
  ...normalizeMacros({}),
  ...normalizeMicros({}),
  meal_count: 0,
  water_glasses: 0,
  goal: emptyGoal(),
  day_target: null,
});

export const withWater = (days: Days, date: LocalDate, glasses: number): Days => ({
  ...days,
  summaries: new Map(days.summaries).set(date, {
    ...(days.summaries.get(date) ?? nothingYet(date)),
    water_glasses: glasses,
  }),
});

const AMOUNTS = Object.keys({ ...normalizeMacros({}), ...normalizeMicros({}) }) as (
  keyof Macros | keyof Micronutrients
)[];

/** Sums such as 0.1 + 0.2 don't come out even. */
const toHundredth = (value: number) => Math.round(value * 100) / 100;

/**
 * The day's totals are those of the meals that are shown, so that the two never disagree. Where only this device's meals
 * are there, they come on top of what the server has counted. Null when nothing is known of the day.
 */
export function summaryOf(days: Days, date: LocalDate): DaySummary | null {
  const meals = mealsOn(days, date);
  const answered = days.summaries.get(date);
  if (!answered && meals.length === 0) return null;
  const summary = answered ?? nothingYet(date);
  const start = days.complete.has(date) ? nothingYet(date) : summary;
  const totals = AMOUNTS.map((name) => [name, toHundredth(meals.reduce((sum, meal) => sum + meal[name], start[name]))]);
  return { ...summary, ...Object.fromEntries(totals), meal_count: start.meal_count + meals.length };
}

/** What a day comes to; null while not all of its meals are known. */
export const eatenOn = (days: Days, date: LocalDate): Macros | null =>
  days.complete.has(date) ? summaryOf(days, date) : null;
