import { localDateOf, localToday, type LocalDate } from '@/core/localDate';

const DAY_MS = 86_400_000;

/** Counted on the calendar: at 23:50, half past midnight is tomorrow. */
export const daysUntil = (at: string, today: LocalDate = localToday()): number =>
  Math.round((Date.parse(localDateOf(at)) - Date.parse(today)) / DAY_MS);

const near: Record<number, string> = { [-1]: 'Yesterday', 0: 'Today', 1: 'Tomorrow' };

export const countdown = (days: number): string => near[days] ?? (days > 0 ? `In ${days} days` : `${-days} days ago`);
