/*
 * Turns the day of a run and the moment of a post into short labels relative to now. Run days are
 * counted by calendar, posts by elapsed time; from seven days on both give a written date, and an
 * unreadable date gives an empty string.
 */
import { shortDay, writeDay } from '@/core/format';
import { localDateOf, type LocalDate } from '@/core/localDate';

const DAY_MS = 86_400_000;

const startOfDay = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();

/** The day of a run: "Yesterday", "Saturday", "Mar 5". Empty while nobody knows it. */
export function fmtRunDate(runDate: LocalDate | '', now: Date = new Date()): string {
  // Noon local time keeps the date on its own day; an empty `runDate` makes an invalid date here.
  const date = new Date(`${runDate}T12:00:00`);
  if (Number.isNaN(date.getTime())) return '';
  // Midnights lie 23 or 25 hours apart when clocks change; rounding still gives 1.
  const days = Math.round((startOfDay(now) - startOfDay(date)) / DAY_MS);
  if (days <= 0) return 'Today';
  if (days === 1) return 'Yesterday';
  if (days < 7) return writeDay(runDate, { weekday: 'long' });
  return shortDay(runDate, localDateOf(now));
}

/** "posted 3h ago" */
export function postedLabel(createdAt: string, now: number = Date.now()): string {
  const date = new Date(createdAt);
  if (Number.isNaN(date.getTime())) return '';
  // A `createdAt` ahead of this device's clock counts as 0 minutes.
  const minutes = Math.max(0, Math.round((now - date.getTime()) / 60_000));
  if (minutes < 1) return 'posted just now';
  if (minutes < 60) return `posted ${minutes}m ago`;
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return `posted ${hours}h ago`;
  const days = Math.floor(hours / 24);
  return days < 7 ? `posted ${days}d ago` : `posted ${shortDay(createdAt, localDateOf(new Date(now)))}`;
}
