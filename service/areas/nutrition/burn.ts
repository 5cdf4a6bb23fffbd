import { addDays, daysBetween } from '../../clock';
import { breaksOf, stretchesOf } from './stretches';
import { commonSlope, type Weight } from './trend';

export interface EatenDay {
  date: string;
  calories: number;
  /** Little was to be eaten on it. */
  isFast: boolean;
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
/** By so much weights, with the water that comes and goes, days of eating and the formula are usually off. */
const OFF = { weightKg: 1, dayCalories: 500, formula: 300 };
/** Bodies alike don't differ by more. Beyond it, meals are missing from the diary. */
const BELIEVED = { least: 0.7, most: 1.5 };
/** Less than this says nothing without the formula. */
const SURE = 0.5;

const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0);

/** A day on which only the breakfast was written down would look like a diet. */
function wholeDays(days: readonly EatenDay[]): EatenDay[] {
  const sorted = days.map(({ calories }) => calories).sort((a, b) => a - b);
  const usual = sorted[Math.floor(sorted.length / 2)] ?? 0;
  return days.filter(({ calories, isFast }) => isFast || calories >= usual / 2);
}

interface Known {
  /** What the formula says; null when the profile lacks something. */
  formula: number | null;
  /** Oldest first, as the weights are. */
  eaten: readonly EatenDay[];
  weights: readonly Weight[];
  /** The days on which they began to eat for another goal. */
  beginnings: readonly string[];
}

/**
 * What somebody burns: what they ate, and what their body took from its stores for the rest. As long as that rests on
 * little, the formula counts for more. `today` isn't eaten up yet. Null when nothing is known.
 */
export function estimateBurn({ beginnings, eaten, formula, weights }: Known, today: string): Burn | null {
  const since = addDays(today, -BURN_DAYS);
  const logged = eaten.filter(({ date }) => date >= since && date < today);
  const weighed = weights.filter(({ date }) => date >= since && date <= today);
  const days = wholeDays(logged);
  const breaks = breaksOf(
    beginnings,
    logged.map(({ date }) => date),
  );
  const { burn, variance } = measureBurn(stretchesOf(days, breaks), stretchesOf(weighed.map(eveningBefore), breaks));

  const tdeeConfidence = OFF.formula ** 2 / (OFF.formula ** 2 + variance);
  if (formula === null && tdeeConfidence < SURE) return null;
  const expected = formula ?? burn;
  const believed = Math.min(expected * BELIEVED.most, Math.max(expected * BELIEVED.least, burn));
  return {
    tdee: Math.round(expected + tdeeConfidence * (believed - expected)),
    tdeeConfidence: Math.round(tdeeConfidence * 100) / 100,
    loggedDays: days.length,
    weighIns: weighed.length,
  };
}

/** People weigh themselves before they eat, so a weight tells of the day before. */
const eveningBefore = ({ date, weightKg }: Weight): Weight => ({ date: addDays(date, -1), weightKg });

/** What the body would weigh if it had eaten nothing in this stretch: each day it loses what it burns. */
function unfedWeights(days: readonly EatenDay[], evenings: readonly Weight[]): Weight[] {
  if (days.length === 0) return [];
  const [first, last] = [days[0]!.date, days.at(-1)!.date];
  const usual = sumOf(days.map(({ calories }) => calories)) / days.length;
  // A day that nobody wrote down was like the others.
  const eatenUntil = (date: string) =>
    usual * (daysBetween(first, date) + 1) +
    sumOf(days.filter((day) => day.date <= date).map(({ calories }) => calories - usual));
  return evenings
    .filter(({ date }) => date >= addDays(first, -1) && date <= last)
    .map(({ date, weightKg }) => ({ date, weightKg: weightKg - eatenUntil(date) / KCAL_PER_KG }));
}

function measureBurn(stretches: readonly EatenDay[][], evenings: readonly Weight[][]) {
  const { kgPerDay, spread } = commonSlope(stretches.map((days, index) => unfedWeights(days, evenings[index]!)));
  if (spread === 0) return { burn: 0, variance: Infinity };
  const logged = sumOf(stretches.map((days) => days.length));
  const lived = sumOf(stretches.map((days) => (days.length ? daysBetween(days[0]!.date, days.at(-1)!.date) + 1 : 0)));
  const forgotten = 1 - logged / lived;
  const variance = (KCAL_PER_KG * OFF.weightKg) ** 2 / spread + (forgotten * OFF.dayCalories ** 2) / logged;
  return { burn: -KCAL_PER_KG * kgPerDay, variance };
}
