import { twoDigits } from '@/core/numbers';

/** In seconds for a kilometre. */
export function paceText(pace: number | null): string {
  if (!pace) return '–';
  const seconds = Math.round(pace);
  return `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)} /km`;
}
