import type { Ability, Goal, Progression } from '../records';

const GROWTH: Record<Progression, number> = { gradual: 0.04, steady: 0.08, progressive: 0.1 };

/** What somebody begins with who has logged no run. */
const START_KM: Record<Ability | '', number> = {
  new: 10,
  beginner: 14,
  intermediate: 26,
  advanced: 42,
  elite: 60,
  '': 16,
};
/** Where growth ends, in kilometres for each run of the week, when no race asks for more. */
const MOST_KM_A_RUN: Record<Ability | '', number> = {
  new: 6,
  beginner: 8,
  intermediate: 10.5,
  advanced: 13,
  elite: 17,
  '': 9,
};
/** The same for who wants to do less, or more. */
const PEAK: Record<Progression, number> = { gradual: 0.9, steady: 1, progressive: 1.15 };

/** From here on a race is longer than any run that prepares for it. */
export const FAR_M = 30_000;

/** How long the long run has to get, by the race's distance in metres. */
const RACE_LONG_KM: Record<number, number> = { 5000: 5, 10_000: 9, 21_097: 16, 42_195: 29, 50_000: 32 };
export const raceLongKm = ({ goalType, raceDistanceM }: Goal) =>
  (goalType === 'race' && RACE_LONG_KM[raceDistanceM ?? 0]) || 0;
/** The long run is no more than this share of a week. */
export const MOST_LONG_SHARE = 0.5;
export const runsOf = ({ availableDays, runsPerWeek }: Goal) => Math.min(runsPerWeek ?? 5, availableDays.length || 7);
/** What two or three runs a week hold without a second long one among them. */
const mostFor = (goal: Goal) => (runsOf(goal) <= 2 ? 24 : runsOf(goal) === 3 ? 45 : Infinity);
/** The runs a week that a race asks for. */
export const fewestRunsFor = ({ goalType, raceDistanceM }: Goal) =>
  goalType !== 'race' || (raceDistanceM ?? 0) <= 5000 ? 2 : raceDistanceM! > FAR_M ? 4 : 3;
/** What a race asks for comes by so much a week, so that nobody runs three hours every Sunday for a year. */
const RACE_GROWTH = 1.03;

export const startFor = ({ ability, runsPerWeek }: Goal) =>
  runsPerWeek === 2 ? (START_KM[ability] * 2) / 3 : Math.max(START_KM[ability], 3 * (runsPerWeek ?? 0));

export const growthOf = ({ pastInjuries, progression }: Goal) =>
  1 + (pastInjuries.length > 0 ? GROWTH.gradual : GROWTH[progression]);

/** Where growth ends, so many weeks before the race is prepared for; null without one. */
export function topFor(goal: Goal, weeksLeft: number | null, startKm: number): number {
  const usualKm = runsOf(goal) * MOST_KM_A_RUN[goal.ability] * PEAK[goal.progression];
  const raceKm = weeksLeft === null ? 0 : (raceLongKm(goal) / MOST_LONG_SHARE) * RACE_GROWTH ** -Math.max(0, weeksLeft);
  return Math.min(mostFor(goal), Math.max(startKm, usualKm, raceKm));
}
