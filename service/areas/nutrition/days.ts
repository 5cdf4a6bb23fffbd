import type { Data } from '../../data';
import type { Person } from '../people/records';
import { goalOf } from './goals';
import { mealsOf } from './meals';
import { sumOf, type Nutrients } from './nutrients';
import { trainingDaysOf } from './trainingDays';
import { dayTarget, type DayTarget } from './week';

/** What was eaten on each day that has meals, oldest first. */
export function eatenDays(
  data: Data,
  personId: number,
  since: string,
  until: string,
): (Nutrients & { date: string })[] {
  const days = new Map<string, Nutrients[]>();
  for (const meal of mealsOf(data, personId, since, until)) {
    const known = days.get(meal.date);
    if (known) known.push(meal);
    else days.set(meal.date, [meal]);
  }
  return [...days].map(([date, meals]) => ({ date, ...sumOf(meals) })).sort((a, b) => a.date.localeCompare(b.date));
}

/** The day's own target; null when it is the same as every day's. */
export function targetOn(data: Data, person: Person, date: string): DayTarget | null {
  const goal = goalOf(data, person.id);
  return dayTarget(goal, date, goal.trainingDayBoost > 0 ? trainingDaysOf(data, person, date) : new Set());
}
