import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';

import type { NutritionCoaching } from '../coachRecords';

const daysBetween = (from: LocalDate, to: LocalDate) => Math.round((Date.parse(to) - Date.parse(from)) / 86_400_000);

/** How many days until the coach wants to see somebody again; 0 when it is due. */
export function daysToCheckIn(coaching: Pick<NutritionCoaching, 'last_check_in' | 'check_in_interval_days'>): number {
  if (!coaching.last_check_in) return 0;
  const due = addDaysIso(coaching.last_check_in, coaching.check_in_interval_days || 7);
  return Math.max(0, daysBetween(localToday(), due));
}

export const isCheckInDue = (coaching: NutritionCoaching): boolean =>
  coaching.coaching_enabled && daysToCheckIn(coaching) === 0;
