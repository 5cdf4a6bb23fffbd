import { addDays, daysBetween, mondayOf } from '../../../clock';
import type { Goal } from '../records';
import { ceilingFor, FAR_M, growthOf, mostFor, startFor } from './capacity';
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
  /** 0 in race week; null when no race lies ahead. */
  weeksToRace: number | null;
  /** Until the longest run before the race; negative once the rest has begun, null when no race lies ahead. */
  weeksToPeak: number | null;
}

/** No week asks for more than this times what was run in the one before, nor than this times what that one asked. */
const LARGEST_JUMP = 1.25;
/** The same for who was hurt, and has only the way back to go. */
const JUMP_WHEN_CAREFUL = 1.15;
/** What a missed week leaves of the next one, and the share of a usual week that no break goes below. */
const EASED = 0.85;
const LEAST_FORM = 0.55;
/** What everybody can begin with again, and whoever is hurt or runs no more than that. */
const LEAST_KM = 14;
const SMALLEST_KM = 6;
/** A week with a jog round the block was missed all the same: it says nothing about what somebody is up to. */
const MISSED_KM = 3;
const MISSED_SHARE = 0.25;
/** The share of a plan that has to be run, or the plan comes down to what is. With an injury it is nearly all. */
const ENOUGH = 1 / LARGEST_JUMP;
const ENOUGH_WHEN_HURT = 0.9;

const CUTBACK = 0.87;
/** After a week of low recovery. */
const WORN = 0.9;
/** The share of the first week after a race, by its days of recovery. From there it rises. */
const afterRace = (days: number) => 12 / (12 + days);
/** What a week holds beside its race. */
const raceWeekOf = (distanceM: number) => (distanceM > 10_000 ? 0.3 : 0.4);
/** By weeks to the race. The longer it is, the earlier the rest begins. */
const taperOf = (distanceM: number): Record<number, number> => (distanceM > FAR_M ? { 1: 0.6, 2: 0.8 } : { 1: 0.7 });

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
  const planned = new Map<string, number>();
  const ran = (monday: string) => Math.max(history.kmIn(monday), planned.get(monday) ?? 0);

  const start = startOf(from, ran, goal);
  const done: Done[] = [];
  let { levelKm } = start;
  for (let monday = from; monday <= until; monday = addDays(monday, 7)) {
    const shape = shapeOf(monday, daysBetween(first, monday) / 7, goal, races);
    const { weeksToPeak, weeksToRace } = shape;
    const hold = holdIn(monday === thisMonday && isWorn, history.feltHard(addDays(monday, -7)));
    const last = done.at(-1);
    // Of a week that began before the plan, nobody can have run all: the next one asks for the same.
    const isWhole = last !== undefined && last.week.monday >= goal.startedOn;
    const mostKm = !last ? start.mostKm : hold || !isWhole ? last.askedKm : mostAfter(last, goal);

    const isTraining = shape.reason === 'growth' || shape.reason === 'cutback';
    const ceilingKm = ceilingFor(goal, weeksToPeak);
    if (isTraining) {
      const mayGrow = isWhole && shape.reason === 'growth' && !hold && !isHurt(goal);
      const grownKm = mayGrow ? Math.min(ceilingKm, growthOf(goal) * last.usualKm) : 0;
      levelKm = nextLevel(levelKm, mostKm / shape.share, grownKm, done, goal);
    }
    // What was only for the race goes with it.
    const isRaceOver = goal.goalType === 'race' && weeksToPeak === null;
    levelKm = Math.min(levelKm, mostFor(goal), isRaceOver ? Math.max(ceilingKm, start.levelKm) : Infinity);

    const isLess = mostKm < 0.97 * shape.share * levelKm;
    const isBack = isTraining && !hold && (isLess || (last !== undefined && isMissed(last)));
    const reason = isBack ? 'restart' : shape.reason === 'growth' ? (hold ?? 'growth') : shape.reason;
    const share = reason === 'readiness' ? WORN : shape.share;
    // No easier week has more than the one before, also on the way back.
    const isEasier = reason === 'taper' || reason === 'race_week' || reason === 'cutback';
    const km = Math.min(share * levelKm, mostKm, isEasier && last ? last.askedKm : Infinity);

    const askedKm = km + (weeksToRace === 0 ? goal.raceDistanceM! / 1000 : 0);
    if (monday >= thisMonday) planned.set(monday, askedKm);
    const ranKm = monday < goal.startedOn ? askedKm : ran(monday);
    const usualKm = isTraining ? km / share : km;
    done.push({ week: { ...shape, monday, levelKm, km, reason }, askedKm, ranKm, usualKm });
  }
  return done.map(({ week }) => week);
}

/** How far back a usual week is looked for, and how many weeks tell of one. */
const USUAL_WEEKS = 12;
const TELLING_WEEKS = 3;

/** What the weeks before the plan allow. A break doesn't change who somebody is, only where they begin. */
function startOf(monday: string, ran: (monday: string) => number, goal: Goal) {
  const before = Array.from({ length: USUAL_WEEKS }, (_, index) => ran(addDays(monday, -7 * (index + 1))));
  const trained = before.filter((km) => km > 0).slice(0, 4);
  if (trained.length === 0) return { levelKm: startFor(goal), mostKm: Infinity };
  const usualKm = sum(trained) / trained.length;
  // A run or two that somebody has logged isn't all that they ran.
  const leastKm = trained.length < TELLING_WEEKS ? Math.min(leastFor(goal), startFor(goal)) : SMALLEST_KM;
  const levelKm = Math.max(usualKm, leastKm);
  const missedWeeks = before.findIndex((km) => km > 0);
  return { levelKm, mostKm: Math.max(EASED ** missedWeeks, LEAST_FORM) * levelKm };
}

const isHurt = ({ currentInjuries }: Goal) => currentInjuries.length > 0;
const jumpOf = (goal: Goal) => (isHurt(goal) || goal.pastInjuries.length > 0 ? JUMP_WHEN_CAREFUL : LARGEST_JUMP);
const leastFor = (goal: Goal) => (isHurt(goal) ? SMALLEST_KM : LEAST_KM);

/** A week that lies behind, or will. */
interface Done {
  week: WeekVolume;
  /** What it asked, with its race. */
  askedKm: number;
  ranKm: number;
  /**
   * The usual week that it stands for: the level, or less on the way back to it. Growth builds upon this, so that
   * nobody takes the last step back and the next one ahead at once.
   */
  usualKm: number;
}

const isMissed = ({ askedKm, ranKm }: Done) => ranKm < Math.min(MISSED_KM, MISSED_SHARE * askedKm);

/** The most that a week may ask for: the promise that everything else keeps to. */
function mostAfter({ askedKm, ranKm, week: { km, levelKm } }: Done, goal: Goal): number {
  const leastKm = Math.min(km, Math.max(LEAST_FORM * levelKm, leastFor(goal)));
  return Math.max(jumpOf(goal) * Math.min(ranKm, askedKm), EASED * km, leastKm);
}

const isRest = ({ week: { reason } }: Done) => reason === 'taper' || reason === 'race_week' || reason === 'recovery';

/** What the runner is up to in a usual week, after up to four of them since the last rest that weren't missed. */
function nextLevel(levelKm: number, mostKm: number, grownKm: number, done: Done[], goal: Goal): number {
  const lately = done
    .slice(done.findLastIndex(isRest) + 1)
    .filter((one) => !isMissed(one))
    .slice(-4);
  if (lately.length === 0) return levelKm;
  const ranKm = sum(lately.map((one) => one.ranKm));
  const enough = isHurt(goal) ? ENOUGH_WHEN_HURT : ENOUGH;
  const usualKm = ranKm / lately.length;
  if (ranKm < enough * sum(lately.map(({ askedKm }) => askedKm))) {
    return Math.min(levelKm, Math.max(isHurt(goal) ? SMALLEST_KM : EASED * levelKm, usualKm / enough));
  }
  return Math.max(levelKm, Math.min(mostKm, Math.max(usualKm, grownKm)));
}

const holdIn = (isWorn: boolean | undefined, feltHard: boolean): 'readiness' | 'fatigue_hold' | null =>
  isWorn ? 'readiness' : feltHard ? 'fatigue_hold' : null;

/** What the calendar makes of a week, whatever was run. */
function shapeOf(monday: string, index: number, goal: Goal, races: readonly HardRace[]) {
  const { goalType, raceDate } = goal;
  const race = races.find((one) => isEasyAfter(one, monday) && isEasyAfter(one, addDays(monday, 3)));
  const isAhead = goalType === 'race' && raceDate !== null && raceDate >= monday;
  const weeksToRace = isAhead ? daysBetween(monday, mondayOf(raceDate)) / 7 : null;
  const taper = taperOf(goal.raceDistanceM ?? 0);
  // The last long run lies thirteen days ahead at the least, whatever weekday the race has.
  const weeksToRest = isAhead ? Math.floor((daysBetween(monday, raceDate) - 5) / 7) : null;
  const weeksToPeak = weeksToRest === null ? null : weeksToRest - Object.keys(taper).length - 1;
  const week = { index, weeksToRace, weeksToPeak };

  if (weeksToRace === 0) return { ...week, share: raceWeekOf(goal.raceDistanceM!), reason: 'race_week' } as const;
  if (race) {
    const weeksSince = Math.floor((daysBetween(race.date, monday) - 1) / 7);
    const share = afterRace(daysBetween(race.date, race.easyUntil)) * LARGEST_JUMP ** weeksSince;
    return { ...week, share: Math.min(1, share), reason: 'recovery' } as const;
  }
  if (weeksToPeak !== null && weeksToPeak < 0) {
    return { ...week, share: taper[Math.max(1, weeksToRest!)]!, reason: 'taper' } as const;
  }
  // The week of the longest run is a whole one: the rest comes right after it.
  const isEasier = index % 4 === 3 && weeksToPeak !== 0;
  return isEasier
    ? ({ ...week, share: CUTBACK, reason: 'cutback' } as const)
    : ({ ...week, share: 1, reason: 'growth' } as const);
}

/** Whole weeks that lie between two days; for predictions. */
export const weeksUntil = (from: string, to: string) => Math.max(0, Math.floor(daysBetween(from, to) / 7));
