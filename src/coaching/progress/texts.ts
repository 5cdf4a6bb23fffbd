import { shortDay } from '@/core/format';
import { localDateOf, localToday, type LocalDate } from '@/core/localDate';

const DAY_MS = 86_400_000;

/** A day by itself is that day everywhere; a moment belongs to the day that it is here. */
const dayOf = (date: string): LocalDate => (date.length === 10 ? date : localDateOf(date));

/** "today", "3d ago", "2w ago" or "Mar 5" */
export function relativeDate(date: string, today: LocalDate = localToday()): string {
  const days = (Date.parse(today) - Date.parse(dayOf(date))) / DAY_MS;
  if (days <= 0) return 'today';
  if (days === 1) return 'yesterday';
  if (days < 7) return `${days}d ago`;
  return days < 30 ? `${Math.floor(days / 7)}w ago` : shortDay(date, today);
}

/** What is counted of an exercise: "1 rep", "12 reps" or "45 sec". */
export const unitOf = ({ isTimed }: { isTimed: boolean }, count: number): string =>
  isTimed ? 'sec' : count === 1 ? 'rep' : 'reps';
