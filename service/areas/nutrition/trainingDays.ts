import { addDays, dayOf, mondayOf, now, weekdayOf } from '../../clock';
import type { Data } from '../../data';
import { plannedWeekdays } from '../coaching/plans';
import type { Person } from '../people/records';
import { goalOf, planOf } from '../running/goals';
import { currentWeek } from '../running/plan/week';

/** Nobody's training is sure for longer. */
const PLANNED_AHEAD_DAYS = 28;

function runningDays(data: Data, person: Person, date: string): number[] {
  const goal = goalOf(data, person.id);
  const monday = mondayOf(date);
  if (!goal?.enabled || addDays(monday, 6) < goal.startedOn) return [];
  const { schedule, strengthDays } = currentWeek(planOf(data, person, goal, date));
  const days = [...schedule, ...strengthDays].map(({ day }) => day);
  return days.filter((day) => mondayOf(day) === monday).map(weekdayOf);
}

/** The weekdays, 0 for Monday, on which somebody's plans have a training in the week of this date. */
export function trainingDaysOf(data: Data, person: Person, date: string): Set<number> {
  if (date > addDays(dayOf(now()), PLANNED_AHEAD_DAYS)) return new Set();
  return new Set([...runningDays(data, person, date), ...plannedWeekdays(data, person.id)]);
}
