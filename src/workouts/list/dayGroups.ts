import { addDaysIso, localDateOf, localToday, type LocalDate } from '@/core/localDate';

import type { Workout } from '../records';

export interface WorkoutSection {
  title: 'Today' | 'This week' | 'Earlier';
  data: Workout[];
}

/** Null for a text that is no date. */
function dayOf(createdAt: string | null | undefined): LocalDate | null {
  return createdAt && !Number.isNaN(Date.parse(createdAt)) ? localDateOf(createdAt) : null;
}

function titleFor({ createdAt }: Workout, today: LocalDate): WorkoutSection['title'] {
  const day = dayOf(createdAt);
  if (day === today) return 'Today';
  return day !== null && day >= addDaysIso(today, -6) ? 'This week' : 'Earlier';
}

/** The workouts by the days on which they were made, each section in the order of the list. */
export function groupWorkouts(workouts: readonly Workout[], today = localToday()): WorkoutSection[] {
  const sections: WorkoutSection[] = [
    { title: 'Today', data: [] },
    { title: 'This week', data: [] },
    { title: 'Earlier', data: [] },
  ];
  for (const workout of workouts) {
    sections.find(({ title }) => title === titleFor(workout, today))?.data.push(workout);
  }
  return sections.filter(({ data }) => data.length > 0);
}
