import { addDays, daysBetween, weekdayOf } from '../../clock';
import { straightLine, type Weight } from './trend';

export interface EatenDay {
  date: string;
  calories: number;
}

export interface Burn {
  /** What a day burns, in kcal. */
  tdee: number;
  /** From 0, when it is only what the formula says, towards 1. */
  tdeeConfidence: number;
  loggedDays: number;
  weighIns: number;
}

export const KCAL_PER_KG = 7700;
/** What lies further back says nothing about today. */
export const BURN_DAYS = 56;
const LEAST_DAYS = 7;
/** By so much weights, days of eating and the formula are usually off. */
const OFF = { weightKg: 0.6, dayCalories: 500, formula: 300 };
/** Bodies alike don't differ by more. Beyond it, meals are missing from the diary. */
const BELIEVED = { least: 0.7, most: 1.5 };

const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** A day on which only the breakfast was written down would look like a diet. */
function wholeDays(days: readonly EatenDay[], fastDays: ReadonlySet<number>): EatenDay[] {
  const sorted = days.map(({ calories }) => calories).sort((a, b) => a - b);
  const usual = sorted[Math.floor(sorted.length / 2)] ?? 0;
  return days.filter(({ calories, date }) => calories >= usual / 2 || fastDays.has(weekdayOf(date)));
}

interface Known {
  /** What the formula says; null when the profile lacks something. */
  formula: number | null;
  /** Oldest first, as the weights are. */
  eaten: readonly EatenDay[];
  weights: readonly Weight[];
  /** The weekdays, 0 for Monday, on which little is eaten on purpose. */
  fastDays: ReadonlySet<number>;
}

/**
 * What somebody burns: what they ate, and what their body took from its stores for the rest. As long as that rests on
 * little, the formula counts for more. `today` isn't eaten up yet. Null when nothing is known.
 */
export function estimateBurn({ eaten, fastDays, formula, weights }: Known, today: string): Burn | null {
  const since = addDays(today, -BURN_DAYS);
  const logged = wholeDays(
    eaten.filter(({ date }) => date >= since && date < today),
    fastDays,
  );
  const weighed = weights.filter(({ date }) => date >= since && date <= today);
  const known = { loggedDays: logged.length, weighIns: weighed.length };
  const measured = measureBurn(logged, weighed);
  if (!measured) return formula === null ? null : { tdee: formula, tdeeConfidence: 0, ...known };

  const tdeeConfidence = OFF.formula ** 2 / (OFF.formula ** 2 + measured.variance);
  const expected = formula ?? measured.burn;
  const believed = Math.min(expected * BELIEVED.most, Math.max(expected * BELIEVED.least, measured.burn));
  const tdee = Math.round(expected + tdeeConfidence * (believed - expected));
  return { tdee, tdeeConfidence: Math.round(tdeeConfidence * 100) / 100, ...known };
}

/** By the time for which both the meals and the weight are known. */
function measureBurn(eaten: readonly EatenDay[], weights: readonly Weight[]) {
  if (eaten.length === 0 || weights.length === 0) return null;
  const first = eaten[0]!.date > weights[0]!.date ? eaten[0]!.date : weights[0]!.date;
  const last = addDays(eaten.at(-1)!.date, 1);
  const logged = eaten.filter(({ date }) => date >= first).map(({ calories }) => calories);
  const weighed = weights.filter(({ date }) => date >= first && date <= last);
  if (logged.length < LEAST_DAYS || weighed.length < 2) return null;
  const { days, kgPerDay, spread } = straightLine(weighed);
  if (days < LEAST_DAYS) return null;

  const forgotten = Math.max(0, 1 - logged.length / daysBetween(first, last));
  const variance = (KCAL_PER_KG * OFF.weightKg) ** 2 / spread + (forgotten * OFF.dayCalories ** 2) / logged.length;
  return { burn: mean(logged) - KCAL_PER_KG * kgPerDay, variance };
}
