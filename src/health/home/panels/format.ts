/*
 * Writes dates and durations for the panels; the time added to the day makes it parse as local
 * midnight, where a bare date would be read as UTC and could show the day before.
 */
import type { LocalDate } from '@/core/localDate';
import { formatDuration } from '@/running/format';

/** "Feb 14, 2027" */
export const longDate = (day: LocalDate): string =>
  new Date(`${day}T00:00`).toLocaleDateString('en-US', { month: 'short', day: 'numeric', year: 'numeric' });

/**
 * Just null gives the dash; 0 seconds is still formatted.
 */
export const timeOrDash = (seconds: number | null): string => (seconds === null ? '—' : formatDuration(seconds));
