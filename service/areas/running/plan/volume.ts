import { addDays, daysBetween, mondayOf } from '../../../clock';
import type { Ability, Goal, Progression } from '../records';
import { isEasyAfter, sum, type HardRace, type History } from './history';

/** Why a week's volume is what it is. */
export type Reason =
  'growth' | 'cutback' | 'taper' | 'race_week' | 'recovery' | 'fatigue_hold' | 'readiness' | 'restart';

export interface WeekVolume {
  /** From 0, counted from the plan's first week. */
  index: number;
  monday: string;
  /** What the runner is up to in a usual week. It decides how many runs and hard sessions there are. */
  levelKm: number;
  /** What this week holds, without the race itself. */
  km: number;
  reason: Reason;
  /** By how many per cent the level changed. */
  changePct: number;
  /** 0 in race week; null when no race lies ahead. */
  weeksToRace: number | null;
}

const GROWTH: Record<Progression, number> = { gradual: 0.04, steady: 0.08, progressive: 0.1 };
/** Never more than this times what was run. */
export const LARGEST_JUMP = 1.25;
export const SMALLEST_WEEK_KM = 6;
const CUTBACK = 0.82;
/** The first weeks after a race; less when it was a marathon or more. */
const AFTER_RACE = 0.55;
const AFTER_FAR_RACE = 0.35;
const RACE_WEEK = 0.45;
/** From here on a race is longer than any run that prepares for it. */
const FAR_M = 30_000;
/** By weeks to the race. The longer it is, the earlier the rest begins. */
const taperOf = (distanceM: number): Record<number, number> => (distanceM > FAR_M ? { 1: 0.6, 2: 0.8 } : { 1: 0.7 });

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
function mostFor({ ability, availableDays, goalType, raceDistanceM, runsPerWeek }: Goal): number {
  const runs = runsPerWeek ?? Math.min(5, availableDays.length || 7);
  const isFar = goalType === 'race' && (raceDistanceM ?? 0) > FAR_M;
  return runs * MOST_KM_A_RUN[ability] * (isFar ? 1.5 : 1);
}

export interface VolumeInput {
  goal: Goal;
  history: History;
  races: readonly HardRace[];
  /** Weeks from this day's on are taken as run the way they are planned. */
  today: string;
  /** Recovery scores were low all week. */
  isWorn?: boolean;
}

/** Weeks that are longer ago change nothing any more, so that a plan of many years costs no more than a young one. */
const REMEMBERED_WEEKS = 26;

/** The weeks of a plan up to that of the day `until`, each built upon what was run before it. */
export function weekVolumes({ goal, history, races, today, isWorn }: VolumeInput, until: string): WeekVolume[] {
  const thisMonday = mondayOf(today);
  const first = mondayOf(goal.startedOn);
  const remembered = addDays(thisMonday, -7 * REMEMBERED_WEEKS);
  const from = first > remembered ? first : remembered;
  // Of a week that began before the plan, nobody can have run all.
  const firstWhole = goal.startedOn === first ? first : addDays(first, 7);
  const planned = new Map<string, number>();
  const ran = (monday: string) => Math.max(history.kmIn(monday), planned.get(monday) ?? 0);
  const meanBefore = (monday: string) => {
    const weeks = history.weeksBefore(monday).map(ran);
    return sum(weeks) / weeks.length;
  };

  const weeks: WeekVolume[] = [];
  let level = Math.max(SMALLEST_WEEK_KM, meanBefore(from) || startFor(goal));
  for (let monday = from; monday <= until; monday = addDays(monday, 7)) {
    const index = daysBetween(first, monday) / 7;
    const lastMonday = addDays(monday, -7);
    const isBuiltUpon = monday > firstWhole && monday > from;
    const before: Before = { levelKm: level, lastKm: ran(lastMonday), meanKm: meanBefore(monday) };
    const weeksToRace = weeksToRaceFrom(monday, goal);
    const shape = shapeOf(monday, index, weeksToRace, goal, races);
    const hold = holdIn(monday === thisMonday && isWorn, history.feltHard(lastMonday));
    // Around a race less is run on purpose, which says nothing about the weeks after it.
    if (isBuiltUpon && (shape.reason === 'growth' || shape.reason === 'cutback')) {
      level = Math.max(SMALLEST_WEEK_KM, nextLevel(before, goal, shape.reason === 'cutback', hold !== null));
    }
    const mostKm = isBuiltUpon ? Math.max(SMALLEST_WEEK_KM, mostAfter(before, goal)) : Infinity;
    const isTaper = shape.reason === 'taper' || shape.reason === 'race_week';
    const km = Math.min(level * shape.share, mostKm, isTaper ? (weeks.at(-1)?.km ?? Infinity) : Infinity);
    if (monday >= thisMonday) planned.set(monday, km);
    const isBack = isBuiltUpon && before.lastKm === 0;
    weeks.push({
      index,
      monday,
      levelKm: level,
      km,
      reason: shape.reason !== 'growth' ? shape.reason : isBack ? 'restart' : (hold ?? 'growth'),
      changePct: Math.round((level / before.levelKm - 1) * 100),
      weeksToRace,
    });
  }
  return weeks;
}

/** What a week is built upon. */
interface Before {
  levelKm: number;
  /** Run in the week before. */
  lastKm: number;
  /** Run in a week, on the average of the last four. */
  meanKm: number;
}

/** Without a single run there is nothing to build upon, so the start is offered again. */
const mostAfter = ({ lastKm, levelKm, meanKm }: Before, goal: Goal) =>
  Math.max(LARGEST_JUMP * lastKm, meanKm) || Math.min(levelKm, startFor(goal));

function nextLevel(before: Before, goal: Goal, isCutback: boolean, isHeld: boolean): number {
  const { lastKm, levelKm, meanKm } = before;
  const mostKm = mostAfter(before, goal);
  if (isCutback) return Math.min(levelKm, mostKm);
  if (isHeld || goal.currentInjuries.length > 0) return Math.min(levelKm, Math.max(lastKm, meanKm) || mostKm);
  const grown = Math.max(levelKm, meanKm) * (1 + growthOf(goal));
  return Math.min(grown, mostKm, Math.max(mostFor(goal), meanKm));
}

const startFor = ({ ability, runsPerWeek }: Goal) => Math.max(START_KM[ability], 3 * (runsPerWeek ?? 0));

const growthOf = ({ pastInjuries, progression }: Goal) =>
  pastInjuries.length > 0 ? GROWTH.gradual : GROWTH[progression];

const holdIn = (isWorn: boolean | undefined, feltHard: boolean): Reason | null =>
  isWorn ? 'readiness' : feltHard ? 'fatigue_hold' : null;

function weeksToRaceFrom(monday: string, { goalType, raceDate }: Goal): number | null {
  return goalType === 'race' && raceDate && raceDate >= monday ? daysBetween(monday, mondayOf(raceDate)) / 7 : null;
}

/** What the calendar makes of a week, whatever was run. */
function shapeOf(
  monday: string,
  index: number,
  weeksToRace: number | null,
  goal: Goal,
  races: readonly HardRace[],
): { share: number; reason: Reason } {
  if (weeksToRace === 0) return { share: RACE_WEEK, reason: 'race_week' };
  const race = races.find((one) => isEasyAfter(one, monday) && isEasyAfter(one, addDays(monday, 3)));
  if (race) return { share: race.distanceM > FAR_M ? AFTER_FAR_RACE : AFTER_RACE, reason: 'recovery' };
  const taper = weeksToRace !== null && taperOf(goal.raceDistanceM ?? 0)[weeksToRace];
  if (taper) return { share: taper, reason: 'taper' };
  return index % 4 === 3 ? { share: CUTBACK, reason: 'cutback' } : { share: 1, reason: 'growth' };
}

/** Whole weeks that lie between two days; for predictions. */
export const weeksUntil = (from: string, to: string) => Math.max(0, Math.floor(daysBetween(from, to) / 7));
