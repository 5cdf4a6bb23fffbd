import { addDays, daysBetween, mondayOf } from '../../../clock';
import type { Goal } from '../records';
import { FAR_M, leastFor, mostAfter, mostAfterBreak, nextLevel, pastBefore, startFor, type Past } from './capacity';
import { isEasyAfter, type HardRace, type History } from './history';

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

const CUTBACK = 0.82;
/** After a week of low recovery. */
const WORN = 0.9;
/** A week with less than this share of its plan was missed. */
const MISSED = 0.25;
/** The easy weeks after a race count like so many that were missed. */
const RECOVERED_AS = 2;
/** The first weeks after a race; less when it was a marathon or more. */
const AFTER_RACE = 0.55;
const AFTER_FAR_RACE = 0.35;
const RACE_WEEK = 0.45;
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
  // Of a week that began before the plan, nobody can have run all.
  const firstWhole = goal.startedOn === first ? first : addDays(first, 7);
  const planned = new Map<string, number>();
  const ran = (monday: string) => Math.max(history.kmIn(monday), planned.get(monday) ?? 0);

  const weeks: WeekVolume[] = [];
  const start = pastBefore(from, ran);
  let levelKm = start.usualKm || startFor(goal);
  let steadyKm = levelKm;
  let missedWeeks = 0;
  for (let monday = from; monday <= until; monday = addDays(monday, 7)) {
    const index = daysBetween(first, monday) / 7;
    const weeksToRace = weeksToRaceFrom(monday, goal);
    const shape = shapeOf(monday, index, weeksToRace, goal, races);
    const isTraining = shape.reason === 'growth' || shape.reason === 'cutback';
    const hold = holdIn(monday === thisMonday && isWorn, history.feltHard(addDays(monday, -7)));

    const last = monday > firstWhole ? weeks.at(-1) : undefined;
    const past = pastBefore(monday, ran);
    missedWeeks = last ? missedBefore(past, last, missedWeeks) : start.missedWeeks;
    const before = { past, last, missedWeeks, levelKm, steadyKm };
    const mostKm = mostIn(before, goal, shape.share, hold);
    const isBack = missedWeeks > 0 || (last?.reason === 'restart' && Math.min(mostKm, 0.97 * levelKm) > last.km);
    // Around a race and after a break, less is run on purpose: it says nothing about what the runner is up to.
    if (last && isTraining && !isBack && !hold && goal.currentInjuries.length === 0) {
      levelKm = nextLevel(levelKm, past, goal, shape.reason === 'cutback');
    }
    if (isTraining && missedWeeks === 0) steadyKm = Math.min(levelKm, mostKm);

    const reason = isTraining && isBack ? 'restart' : shape.reason === 'growth' ? (hold ?? 'growth') : shape.reason;
    // Whoever is only coming back needs no easier week.
    const share = reason === 'restart' ? 1 : reason === 'readiness' ? WORN : shape.share;
    const isTaper = reason === 'taper' || reason === 'race_week';
    const km = Math.min(levelKm * share, mostKm, isTaper ? (weeks.at(-1)?.km ?? Infinity) : Infinity);
    if (monday >= thisMonday) planned.set(monday, km);
    const changePct = Math.round((levelKm / before.levelKm - 1) * 100);
    weeks.push({ index, monday, levelKm, km, reason, changePct, weeksToRace });
  }
  return weeks;
}

/** Where a runner stands when a week begins. */
interface Before {
  past: Past;
  /** Missing until a whole week of the plan lies behind. */
  last: WeekVolume | undefined;
  missedWeeks: number;
  levelKm: number;
  /** What the last week held that wasn't missed, had it not been an easier one. */
  steadyKm: number;
}

function missedBefore({ lastKm }: Past, last: WeekVolume, missedWeeks: number): number {
  if (lastKm < MISSED * last.km) return missedWeeks + 1;
  return last.reason === 'recovery' ? RECOVERED_AS : 0;
}

/** The most that a week may ask for. `share` is what the calendar leaves of it. */
function mostIn(before: Before, goal: Goal, share: number, hold: Reason | null): number {
  const { last, levelKm, missedWeeks, past, steadyKm } = before;
  if (missedWeeks > 0) return mostAfterBreak(missedWeeks, steadyKm, goal);
  if (!last) return Infinity;
  if (last.reason === 'restart') return Math.max(last.km, mostAfter(past));
  const isAfterRace = last.reason === 'taper' || last.reason === 'race_week';
  if (hold === 'fatigue_hold' && !isAfterRace) return last.km;
  const heldKm = goal.currentInjuries.length > 0 && !isAfterRace ? steadyKm : 0;
  return Math.max(mostAfter(past), share * leastFor(levelKm, goal), heldKm);
}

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
