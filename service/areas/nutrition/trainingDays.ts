import { addDays, mondayOf, weekdayOf } from '../../clock';
import type { Data } from '../../data';
import type { Person } from '../people/records';
import { goalOf as runningGoalOf, planOf } from '../running/goals';
import { currentWeek } from '../running/plan/week';

/** The weekdays, 0 for Monday, on which the running plan has something for the week of this day. */
export function trainingDaysOf(data: Data, person: Person, date: string): Set<number> {
  const goal = runningGoalOf(data, person.id);
  if (!goal?.enabled) return new Set();
  const { schedule, strengthDays } = currentWeek(planOf(data, person, goal, date));
  const days = [...schedule, ...strengthDays].map(({ day }) => day);
  const monday = mondayOf(date);
  return new Set(days.filter((day) => day >= monday && day < addDays(monday, 7)).map(weekdayOf));
}
