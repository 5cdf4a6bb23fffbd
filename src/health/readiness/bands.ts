import { readinessColor } from '@/shell/theme';
import type { Ink } from '@/shell/widgets/look/ink';

/** What the server calls the four degrees of readiness. */
export const BAND_COLOR: Readonly<Record<string, Ink>> = readinessColor;

export const bandColor = (band: string): Ink => BAND_COLOR[band] ?? readinessColor.neutral;

/** For any score from 0 to 100. */
export function scoreColor(score: number | null): Ink {
  if (score === null) return 'faint';
  if (score >= 75) return readinessColor.green;
  if (score >= 55) return readinessColor.neutral;
  return score >= 35 ? readinessColor.amber : readinessColor.red;
}

/** The signal that holds somebody back most, in words. */
export const LIMITER_LABEL: Readonly<Record<string, string>> = {
  hrv: 'HRV below your normal',
  rhr: 'resting HR elevated',
  sleep: 'sleep debt',
  load: 'training load high',
};

export const limiterLabel = (limiter: string): string => LIMITER_LABEL[limiter] ?? limiter;
