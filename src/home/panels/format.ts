/*
 * Formats seconds as a duration and null as a dash; 0 still counts as a time.
 */
import { formatDuration } from '@/core/format';

export const timeOrDash = (seconds: number | null): string => (seconds === null ? '—' : formatDuration(seconds));
