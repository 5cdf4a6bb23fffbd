/*
 * Turns stored numbers and codes into display text: paces, distances and records become strings,
 * and run types and record kinds are looked up in label and colour tables. The three pace formats
 * share one split into minutes and seconds. The bare pace and the range are derived from the full
 * one, so its "/km" suffix must stay the text that is cut away.
 */
import { decimal, formatDuration, kilometres } from '@/core/format';
import { twoDigits } from '@/core/numbers';
import { runTypeColor } from '@/shell/theme';

import type { PrKind, RunType } from './records';

// Paces, distances, times and records look the same on every screen, in every language.

type Amount = number | null | undefined;

export const RUN_TYPE_LABEL: Record<RunType, string> = {
  easy: 'Easy',
  tempo: 'Tempo',
  interval: 'Intervals',
  long: 'Long',
  race: 'Race',
  walk: 'Walk',
};
export const RUN_TYPE_COLOR: Record<RunType, string> = runTypeColor;

export const PR_KIND_LABEL: Record<PrKind, string> = {
  fastest_1k: 'Fastest 1K',
  fastest_5k: 'Fastest 5K',
  fastest_10k: 'Fastest 10K',
  longest_run: 'Longest run',
};

/**
 * Needs whole seconds, so callers round first: 299.6 becomes 300 and reads 5:00, where rounding
 * only the remainder would give 4:60.
 */
const split = (seconds: number) => ({ minutes: Math.floor(seconds / 60), rest: twoDigits(seconds % 60) });

export function formatPace(secondsPerKm: Amount): string {
  if (!secondsPerKm) return '—';
  const { minutes, rest } = split(Math.round(secondsPerKm));
  return `${minutes}:${rest}/km`;
}

export const formatPaceBare = (secondsPerKm: Amount): string => formatPace(secondsPerKm).replace('/km', '');

/** 5'30" */
export function formatPaceCompact(secondsPerKm: Amount): string {
  if (!secondsPerKm) return '–';
  const { minutes, rest } = split(Math.round(secondsPerKm));
  return `${minutes}'${rest}"`;
}

/**
 * Empty unless both ends are there, zero counting as missing. 300 and 330 give "5:00–5:30/km".
 */
export const formatPaceRange = (low: Amount, high: Amount): string =>
  low && high ? `${formatPaceBare(low)}–${formatPace(high)}` : '';

/** What was run, where the unit stands apart: "5.20". */
export const kilometresBare = (metres: number, decimals?: number): string =>
  kilometres(metres, decimals).replace(' km', '');

/** What a plan, a week or a year says in kilometres: "5 km", "6.5 km". */
export const formatKm = (km: number, decimalsAtMost = 2): string => `${decimal(km, decimalsAtMost)} km`;

/**
 * Any kind other than the longest run is formatted as a time, even an unknown one.
 */
export const formatPrValue = (kind: string, value: number): string =>
  kind === 'longest_run' ? kilometres(value) : formatDuration(value);
