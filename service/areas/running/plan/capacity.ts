import { addDays } from '../../../clock';
import type { Ability, Goal, Progression } from '../records';
import { sum } from './history';

const GROWTH: Record<Progression, number> = { gradual: 0.04, steady: 0.08, progressive: 0.1 };
/** Never more than this times what was run. */
const LARGEST_JUMP = 1.25;
const SMALLEST_WEEK_KM = 6;
/** What each missed week leaves of the next one, and the share of a usual week that no break goes below. */
const EASED = 0.85;
const LEAST_FORM = 0.55;
/** How far back a usual week is looked for. */
const USUAL_WEEKS = 12;

const START_KM: Record<Ability | '', number> = {
  new: 9,
  beginner: 14,
  intermediate: 26,
  advanced: 42,
  elite: 60,
  '': 16,
};
/** Where growth ends, in kilometres for each run of the week. Who runs more already keeps it. */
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

/** What a week is built upon. */
export interface Past {
  /** Run in the week before. */
  lastKm: number;
  /** Run in a week, on the average of the last four. */
  meanKm: number;
  /** The same for the last four in which there was running: a break doesn't change who somebody is. */
  usualKm: number;
  /** Weeks without a run since then. */
  missedWeeks: number;
}

export function pastBefore(monday: string, ran: (monday: string) => number): Past {
  const weeks = Array.from({ length: USUAL_WEEKS }, (_, index) => ran(addDays(monday, -7 * (index + 1))));
  const trained = weeks.filter((km) => km > 0).slice(0, 4);
  return {
    lastKm: weeks[0]!,
    meanKm: sum(weeks.slice(0, 4)) / 4,
    usualKm: trained.length > 0 ? sum(trained) / trained.length : 0,
    missedWeeks: Math.max(
      0,
      weeks.findIndex((km) => km > 0),
    ),
  };
}

/** What somebody new begins with. */
export const startFor = ({ ability, runsPerWeek }: Goal) => Math.max(START_KM[ability], 3 * (runsPerWeek ?? 0));

/** Whoever has been there doesn't fall below what somebody new would get. */
export const leastFor = (levelKm: number, goal: Goal) => Math.max(SMALLEST_WEEK_KM, Math.min(levelKm, startFor(goal)));

/** The first week after so many that were missed, for whoever had `formerKm` before. */
export const mostAfterBreak = (weeks: number, formerKm: number, goal: Goal) =>
  Math.max(EASED ** weeks * formerKm, LEAST_FORM * formerKm, leastFor(EASED * formerKm, goal));

/** The week after one that was run. */
export const mostAfter = ({ lastKm, meanKm }: Past) => Math.max(LARGEST_JUMP * lastKm, meanKm);

/** What the runner is up to in a usual week, after one more of them. */
export function nextLevel(levelKm: number, { lastKm, usualKm }: Past, goal: Goal, isCutback: boolean): number {
  const wantedKm = isCutback ? levelKm : Math.max(levelKm, usualKm) * (1 + growthOf(goal));
  const mostKm = Math.min(Math.max(LARGEST_JUMP * lastKm, usualKm), Math.max(peakFor(goal), usualKm, levelKm));
  return Math.max(leastFor(levelKm, goal), Math.min(wantedKm, mostKm));
}

const growthOf = ({ pastInjuries, progression }: Goal) =>
  pastInjuries.length > 0 ? GROWTH.gradual : GROWTH[progression];

function peakFor({ ability, availableDays, goalType, progression, raceDistanceM, runsPerWeek }: Goal): number {
  const runs = runsPerWeek ?? Math.min(5, availableDays.length || 7);
  const isFar = goalType === 'race' && (raceDistanceM ?? 0) > FAR_M;
  return runs * MOST_KM_A_RUN[ability] * PEAK[progression] * (isFar ? 1.5 : 1);
}
