/*
 * Sums up logged days as rounded averages, protein as a percentage of what was wanted, and a count
 * of days near their calorie target, each judged by the target that it carries.
 */
import type { Macros } from './nutrients';

/** So far from its target, a day still counts as on it. */
const isOnTarget = (eaten: number, target: number) => Math.abs(eaten - target) <= Math.max(100, target * 0.1);

interface ReviewedDay extends Macros {
  target: Macros;
}

/** How the days that somebody wrote down went. */
export function reviewDays(days: readonly ReviewedDay[]) {
  // Without days, the averages below would be 0 / 0, which is NaN.
  if (days.length === 0) {
    return { daysLogged: 0, avgCalories: null, avgProteinG: null, proteinPct: null, onTargetDays: 0 };
  }
  const average = (valueOf: (day: ReviewedDay) => number) =>
    days.reduce((sum, day) => sum + valueOf(day), 0) / days.length;
  const avgProteinG = average(({ proteinG }) => proteinG);
  // Averaged like the eaten protein and left unrounded for the percentage; 0 wanted gives null,
  // not a division by zero.
  const wantedProteinG = average(({ target }) => target.proteinG);
  return {
    daysLogged: days.length,
    avgCalories: Math.round(average(({ calories }) => calories)),
    avgProteinG: Math.round(avgProteinG),
    proteinPct: wantedProteinG > 0 ? Math.round((100 * avgProteinG) / wantedProteinG) : null,
    onTargetDays: days.filter(({ calories, target }) => isOnTarget(calories, target.calories)).length,
  };
}
