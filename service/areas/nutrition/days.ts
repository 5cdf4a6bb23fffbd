import type { Data } from '../../data';
import type { Person } from '../people/records';
import { goalOf, pastGoalOn } from './goals';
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

/** The day's own target; null when it is what every day has now. A day that is over keeps the one that it had. */
export function targetOn(data: Data, person: Person, date: string): DayTarget | null {
  const past = pastGoalOn(data, person.id, date);
  const goal = past ?? goalOf(data, person.id);
  const own = dayTarget(goal, date, goal.trainingDayBoost > 0 ? trainingDaysOf(data, person, date) : new Set());
  if (own || !past) return own;
  const { calories, carbsG, fatG, proteinG } = past;
  return { calories, carbsG, fatG, proteinG, mode: 'normal', label: '' };
}
