import type { LocalDate } from '@/core/localDate';

import { byTime, type CoachingSession } from '../sessionRecords';

/** Each day's sessions by their time, which an edit may just have changed. */
export function sessionsByDay(sessions: readonly CoachingSession[]): ReadonlyMap<LocalDate, CoachingSession[]> {
  const days = new Map<LocalDate, CoachingSession[]>();
  for (const session of sessions) {
    const day = session.scheduledAt.slice(0, 'YYYY-MM-DD'.length);
    const others = days.get(day);
    if (others) others.push(session);
    else days.set(day, [session]);
  }
  for (const day of days.values()) day.sort(byTime);
  return days;
}
