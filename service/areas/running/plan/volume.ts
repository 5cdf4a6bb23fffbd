import { addDays, daysBetween, mondayOf } from '../../../clock';
import type { Goal } from '../records';
import { FAR_M, growthOf, startFor, topFor } from './capacity';
import { Habit } from './habit';
import { isEasyAfter, type HardRace, type History } from './history';

/** Why a week's volume is what it is. */
export type Reason =
  'growth' | 'cutback' | 'taper' | 'race_week' | 'recovery' | 'fatigue_hold' | 'readiness' | 'restart';

export interface WeekVolume {
  /** From 0, counted from the plan's first week. */
  index: number;
  monday: string;
  /** The runner's place on the road: what a usual week has for them. It decides how many runs and hard sessions there are. */
  levelKm: number;
  /** What this week holds, without the race itself. */
  km: number;
  /** The long run has no more than this: somewhat more than the longest run lately. */
  mostLongKm: number;
  reason: Reason;
  /** 0 in race week; null when no race lies ahead. */
  weeksToRace: number | null;
  /** Until the longest run before the race; negative once the rest has begun, null when no race lies ahead. */
  weeksToPeak: number | null;
}

/** From one place on the road to the next: ahead after a week that was run, back after one that wasn't. */
const STEP = 1.15;
/** Whoever runs this share of a week, which is all but a run, goes ahead. */
const MOST = 0.7;
/** With less than this, more than one run is missing, even if that was the long one. */
const LITTLE = 0.4;
/** No break costs more than this leaves of a usual week. */
const LEAST_FORM = 0.55;
/** What everybody can begin with again, and whoever is hurt. */
const LEAST_KM = 14;
const SMALLEST_KM = 6;
/** How much more than the longest run lately the long run may have. */
const LONGER = 1.2;

/** After a week of low recovery. */
const WORN = 0.9;
/** The share of the first week after a race, by its days of recovery, and how fast it rises from there. */
const afterRace = (days: number) => 12 / (12 + days);
const AFTER_RACE_GROWTH = 1.25;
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
  /** The longest run that a week asks for, in kilometres. */
  longestOf(week: WeekVolume): number;
}

/**
 * The weeks of a plan up to that of the day `until`. The calendar draws a road, from what somebody is used to up to where
 * growth ends. What was run only moves their place on it, by a step a week.
 */
export function weekVolumes(input: VolumeInput, until: string): WeekVolume[] {
  const { goal, history, isWorn = false, longestOf, races, today } = input;
  const thisMonday = mondayOf(today);
  const first = mondayOf(goal.startedOn);
  const changedIn = mondayOf(goal.changedOn);
  const habit = habitBefore(first, history);
  const startKm = startOf(habit, goal);

  const weeks: WeekVolume[] = [];
  let roadKm = startKm;
  let levelKm = Math.max(startKm / STEP ** habit.weeksOff, leastAfter(startKm, startKm));
  /** The most that was a usual week so far. */
  let bestKm = startKm;
  /** The share of last week that was run; null when that says nothing. */
  let done: number | null = null;
  let wasEasier = false;
  for (let monday = first; monday <= until; monday = addDays(monday, 7)) {
    const shape = shapeOf(monday, weeks.length, goal, races);
    const isHurt = goal.currentInjuries.length > 0 && monday >= changedIn;
    const isTraining = shape.reason === 'growth' || shape.reason === 'cutback';
    const isWornNow = isWorn && monday === thisMonday;
    const isHeld = isWornNow || history.feltHard(addDays(monday, -7));
    const usualKm = habit.usualKm ?? startKm;
    bestKm = Math.max(bestKm, usualKm);

    if (shape.reason === 'growth' && weeks.length > 0 && !isHurt) roadKm *= growthOf(goal);
    // Another goal draws another road, also through the weeks behind. Nobody is carried off along it.
    if (weeks.length > 0 && monday === changedIn) {
      roadKm = Math.max(usualKm, Math.min(roadKm, STEP * bestKm));
      levelKm = Math.min(levelKm, Math.max(LEAST_KM, STEP * usualKm));
    }
    // Whoever is hurt is asked for what they run, and never for more than before.
    const aimKm = isHurt
      ? Math.min(roadKm, Math.max(SMALLEST_KM, usualKm))
      : Math.min(topFor(goal, shape.weeksToPeak, startKm), Math.max(roadKm, usualKm));

    const isMissed = done !== null && done < (isHurt ? MOST : LITTLE);
    if (isMissed) levelKm = Math.max(levelKm / STEP, leastAfter(levelKm, usualKm));
    // Whoever is behind has had their easier week. One that felt hard comes again.
    const isEasier: boolean =
      isTraining && ((shape.reason === 'cutback' && levelKm > 0.95 * aimKm) || (isHeld && wasEasier));
    if (done !== null && done >= MOST && isTraining && !isEasier && !isHeld) levelKm *= STEP;
    levelKm = Math.min(levelKm, aimKm);

    const held = isWornNow ? 'readiness' : isHeld ? 'fatigue_hold' : isMissed ? 'restart' : null;
    const share = isEasier ? 1 / STEP : isTraining ? 1 : shape.share;
    const week: WeekVolume = {
      ...shape,
      monday,
      levelKm,
      km: levelKm * share * (isWornNow ? WORN : 1),
      mostLongKm: LONGER * habit.longestKm,
      reason: isTraining ? (held ?? (isEasier ? 'cutback' : 'growth')) : shape.reason,
    };
    weeks.push(week);

    const askedKm = week.km + (shape.weeksToRace === 0 ? goal.raceDistanceM! / 1000 : 0);
    const willBeRun = monday >= thisMonday;
    const ranKm = Math.max(history.kmIn(monday), willBeRun ? askedKm : 0);
    // Who always turns round a little early has run the week all the same.
    habit.add(
      ranKm * STEP >= askedKm ? Math.max(ranKm, askedKm) : ranKm,
      Math.max(history.longestIn(monday), willBeRun ? longestOf(week) : 0),
    );
    // Of a week that began before the plan, nobody can have run all. Weeks of rest tell only when they were missed.
    const tells = monday >= goal.startedOn && (isTraining || ranKm < LITTLE * askedKm);
    done = tells ? ranKm / askedKm : null;
    wasEasier = isEasier;
  }
  return weeks;
}

/** How far a break takes somebody back at the most. */
const leastAfter = (levelKm: number, usualKm: number) => Math.min(levelKm, Math.max(LEAST_KM, LEAST_FORM * usualKm));

/** So long before the plan a usual week is looked for. */
const HABIT_WEEKS = 12;

function habitBefore(first: string, history: History): Habit {
  const habit = new Habit();
  for (let monday = addDays(first, -7 * HABIT_WEEKS); monday < first; monday = addDays(monday, 7)) {
    habit.add(history.kmIn(monday), history.longestIn(monday));
  }
  return habit;
}

/** Where the road begins. */
function startOf({ isKnown, usualKm }: Habit, goal: Goal): number {
  if (usualKm === null) return startFor(goal);
  return Math.max(usualKm, isKnown ? SMALLEST_KM : Math.min(LEAST_KM, startFor(goal)));
}

/** What a race leaves of a week after it. */
function shareAfter({ date, easyUntil }: HardRace, monday: string): number {
  if (date >= monday) return 1;
  const weeksSince = Math.floor((daysBetween(date, monday) - 1) / 7);
  return afterRace(daysBetween(date, easyUntil)) * AFTER_RACE_GROWTH ** weeksSince;
}

/** What the calendar makes of a week, whatever was run. */
function shapeOf(monday: string, index: number, goal: Goal, races: readonly HardRace[]) {
  const { goalType, raceDate } = goal;
  const isAhead = goalType === 'race' && raceDate !== null && raceDate >= monday;
  const weeksToRace = isAhead ? daysBetween(monday, mondayOf(raceDate)) / 7 : null;
  const taper = taperOf(goal.raceDistanceM ?? 0);
  // The last long run lies thirteen days ahead at the least, whatever weekday the race has.
  const weeksToRest = isAhead ? Math.floor((daysBetween(monday, raceDate) - 5) / 7) : null;
  const weeksToPeak = weeksToRest === null ? null : weeksToRest - Object.keys(taper).length - 1;
  const week = { index, weeksToRace, weeksToPeak };

  if (weeksToRace === 0) return { ...week, share: raceWeekOf(goal.raceDistanceM!), reason: 'race_week' } as const;
  const recovered = Math.min(1, ...races.map((race) => shareAfter(race, monday)));
  if (recovered < 1) {
    const isEasy = races.some((race) => isEasyAfter(race, monday));
    return { ...week, share: recovered, reason: isEasy ? 'recovery' : 'restart' } as const;
  }
  if (weeksToPeak !== null && weeksToPeak < 0) {
    return { ...week, share: taper[Math.max(1, weeksToRest!)]!, reason: 'taper' } as const;
  }
  // The week of the longest run is a whole one: the rest comes right after it. So it did before a race.
  const hasRested = races.some(({ date }) => date < monday && date >= addDays(monday, -21));
  const isEasier = index % 4 === 3 && weeksToPeak !== 0 && !hasRested;
  return isEasier
    ? ({ ...week, share: 1 / STEP, reason: 'cutback' } as const)
    : ({ ...week, share: 1, reason: 'growth' } as const);
}

/** Whole weeks that lie between two days; for predictions. */
export const weeksUntil = (from: string, to: string) => Math.max(0, Math.floor(daysBetween(from, to) / 7));
