import { addDays, daysBetween } from '../../../clock';
import type { Goal } from '../records';
import type { PaceBand, Paces } from './fitness';
import { placeRuns } from './placement';
import { intervalRun, raceRun, steadyRun, tempoRun, type Session } from './sessions';
import { isRecoveryDay, type Race, type WeekVolume } from './volume';

/** The longest run that helps, by the race's distance. */
function longestKm({ goalType, raceDistanceM }: Goal): number {
  if (goalType !== 'race' || raceDistanceM === null) return 18;
  return raceDistanceM <= 5000 ? 13 : raceDistanceM <= 10_000 ? 16 : raceDistanceM <= 21_097 ? 21 : 33;
}
/** Beyond it a long run costs more than it gives. */
const LONGEST_S = 3.5 * 3600;
/** The long run's share of a week, by the number of runs. */
const LONG_SHARE = [1, 1, 0.55, 0.42, 0.36, 0.32, 0.29];
/** The same where the race is longer than any run of the plan. */
const FAR_LONG_SHARE = [1, 1, 0.62, 0.52, 0.45, 0.4, 0.36];
/** One hard run holds a tenth of the week at its hard pace. */
const HARD_SHARE = 0.105;

/** The target's, as far as the runner is up to it. */
function racePace({ raceDistanceM, targetTimeS }: Goal, paces: Paces): PaceBand {
  const able = paces.race(raceDistanceM!);
  const even = ((targetTimeS ?? 0) / raceDistanceM!) * 1000;
  return even < able[0] ? able : [Math.round(even * 0.99), Math.round(even * 1.01)];
}

const toHalf = (km: number) => Math.round(km * 2) / 2;

export const runsIn = ({ runsPerWeek, availableDays }: Goal, levelKm: number): number => {
  const wanted = runsPerWeek ?? (levelKm < 9 ? 2 : Math.min(6, Math.max(3, Math.round(levelKm / 10))));
  return Math.min(wanted, availableDays.length || 7);
};

/** Four easy runs in five: a second hard one only from five runs a week on. */
function hardRunsIn({ ability, currentInjuries }: Goal, runs: number, { reason }: WeekVolume): number {
  if (ability === 'new' || reason === 'recovery' || reason === 'restart') return 0;
  const isCareful =
    ability === 'beginner' || currentInjuries.length > 0 || reason === 'taper' || reason === 'race_week';
  return runs >= 5 && !isCareful ? 2 : 1;
}

const BRIEFINGS = {
  easy: 'Easy running builds the heart and the small vessels that every faster run lives on. Slower is fine, faster is not.',
  long: 'The long run teaches your body to last. Take it slowly, drink enough, and let the last kilometres feel like work.',
  recovery:
    'A race stays in the legs for about a day for each mile. Easy running brings the blood there and asks for nothing.',
  beforeRace: 'The work is done. This run only keeps the legs awake for the race.',
};

/** A week's sessions by day, whatever has been run of them. */
export function scheduleWeek(week: WeekVolume, goal: Goal, races: readonly Race[], paces: Paces): Map<string, Session> {
  const count = runsIn(goal, week.levelKm);
  const wantedHard = hardRunsIn(goal, count, week);
  let placement = placeRuns(goal.availableDays, count, wantedHard);
  let hard = placement.hard.map((_, index) => hardRun(index, placement.hard.length));
  const hardKm = () => hard.reduce((total, run) => total + run.distanceKm, 0);
  // A small week has no room for a warm-up and hard running: then all of it is easy.
  if (hard.length > 0 && hardKm() > 0.45 * week.km) {
    placement = placeRuns(goal.availableDays, count, 0);
    hard = [];
  }

  const longest = Math.min(longestKm(goal), LONGEST_S / paces.long[1]);
  const shares = longestKm(goal) > 30 ? FAR_LONG_SHARE : LONG_SHARE;
  const longShareKm = Math.min(longest, (week.reason === 'recovery' ? 1 / count : shares[count]!) * week.km);
  const easyKm = Math.max(1, toHalf((week.km - hardKm() - longShareKm) / Math.max(1, placement.easy.length)));
  const leftKm = week.km - hardKm() - easyKm * placement.easy.length;
  const longKm = Math.max(1, Math.floor(2 * Math.min(longest, leftKm, 1.2 * longShareKm)) / 2);

  const easyRun = (briefing = BRIEFINGS.easy) => steadyRun('easy', Math.min(easyKm, longKm), paces, briefing);
  const sessions = new Map<string, Session>();
  for (let weekday = 0; weekday < 7; weekday += 1) {
    const day = addDays(week.monday, weekday);
    const toRace = goal.goalType === 'race' && goal.raceDate ? daysBetween(day, goal.raceDate) : -1;
    const hardIndex = placement.hard.indexOf(weekday);
    const isLong = weekday === placement.long;
    if (toRace === 0) sessions.set(day, raceRun(goal.raceDistanceM!, racePace(goal, paces)));
    else if (!isLong && hardIndex < 0 && !placement.easy.includes(weekday)) continue;
    // Before a race: a day of rest, nothing hard for three days and nothing long for a week.
    else if (toRace === 1) continue;
    else if (isRecoveryDay(day, races)) sessions.set(day, easyRun(BRIEFINGS.recovery));
    else if (toRace > 0 && toRace <= (isLong ? 6 : 3)) sessions.set(day, easyRun(BRIEFINGS.beforeRace));
    else if (isLong) sessions.set(day, steadyRun('long', longKm, paces, BRIEFINGS.long));
    else sessions.set(day, hard[hardIndex] ?? easyRun());
  }
  return sessions;

  function hardRun(index: number, of: number): Session {
    const turn = week.weeksToRace ?? week.index;
    const workKm = HARD_SHARE * week.km;
    const isTempo = of === 2 ? index === 0 : goal.currentInjuries.length > 0 || turn % 2 === 1;
    return isTempo ? tempoRun(workKm, paces) : intervalRun(workKm, Math.floor(turn / (of === 2 ? 1 : 2)), paces);
  }
}
