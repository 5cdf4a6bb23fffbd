import { addDays, daysBetween } from '../../../clock';
import type { Goal } from '../records';
import type { PaceBand, Paces } from './fitness';
import { placeRuns } from './placement';
import { intervalRun, raceRun, steadyRun, tempoRun, type Session } from './sessions';
import { MOST_LONG_SHARE, raceLongKm } from './capacity';
import { isEasyAfter, sum, type HardRace } from './history';
import type { WeekVolume } from './volume';

/** Beyond it a long run costs more than it gives. */
const LONGEST_KM = 33;
/** The long run comes to what the race asks by so much a week: faster than the week, from a smaller share of it. */
const LONG_GROWTH = 1.05;
/** The long run's share of a week, by the number of runs. */
const LONG_SHARE = [1, 1, 0.55, 0.42, 0.36, 0.32, 0.29];
/** An easy run is about so much of the long one, or there would be two of those. */
const EASY_OF_LONG = 0.7;
/** A week that is smaller than so much for each run has fewer of them. */
const SHORTEST_KM = 2.5;
/** One hard run holds a tenth of the week at its hard pace. */
const HARD_SHARE = 0.115;

/** The target's, as far as the runner is up to it. */
function racePace({ raceDistanceM, targetTimeS }: Goal, paces: Paces): PaceBand {
  const able = paces.race(raceDistanceM!);
  const even = ((targetTimeS ?? 0) / raceDistanceM!) * 1000;
  return even < able[0] ? able : [Math.round(even * 0.99), Math.round(even * 1.01)];
}

export const mostRunsFor = (ability: Goal['ability']) => (ability === 'new' || ability === 'beginner' ? 4 : 6);

export const runsIn = ({ ability, availableDays, runsPerWeek }: Goal, levelKm: number): number => {
  const wanted =
    runsPerWeek ?? (levelKm < 9 ? 2 : Math.min(mostRunsFor(ability), Math.max(3, Math.ceil(levelKm / 11))));
  return Math.min(wanted, availableDays.length || 7);
};

/** Four easy runs in five: a second hard one only from five runs a week on. */
function hardRunsIn({ ability, currentInjuries }: Goal, runs: number, { index, reason }: WeekVolume): number {
  // Who has only begun to run gets two weeks to get used to it.
  if (ability === 'new' || (ability === 'beginner' && index < 2)) return 0;
  if (runs < 3 || currentInjuries.length > 0 || reason === 'recovery' || reason === 'restart') return 0;
  const isCareful = ability === 'beginner' || reason === 'taper' || reason === 'race_week';
  return runs >= 5 && !isCareful ? 2 : 1;
}

const BRIEFINGS = {
  new: "Jog slowly enough to talk, and walk for a minute whenever you can't. That is part of the run, and every week you will need it less.",
  easy: 'Easy running builds the heart and the small vessels that every faster run lives on. Slower is fine, faster is not.',
  long: 'The long run teaches your body to last. Take it slowly, drink enough, and let the last kilometres feel like work.',
  recovery:
    'A race stays in the legs for about a day for each mile. Easy running brings the blood there and asks for nothing.',
  beforeRace: 'The work is done. This run only keeps the legs awake for the race.',
};

/** `count` hard runs, in their order. A small week has no room for them beside their warm-up: it is all easy. */
function hardSessions(week: WeekVolume, runs: number, count: number, paces: Paces): Session[] {
  if (count === 0) return [];
  const workKm = HARD_SHARE * week.km;
  const turn = week.weeksToRace ?? week.index;
  const tempo = tempoRun(workKm, paces);
  const intervals = (which: number) => intervalRun(workKm, which, paces);
  const hard = count === 2 ? [tempo, intervals(turn)] : [turn % 2 === 1 ? tempo : intervals(turn / 2)];
  const km = sum(hard.slice(0, count).map((session) => session.distanceKm));
  return km > 0.45 * week.km || week.km < 4 * runs ? [] : hard.slice(0, count);
}

/** Half kilometres, and tenths where half a one would be much. */
function neatly(km: number, round: (value: number) => number): number {
  const steps = km < 4 ? 10 : 2;
  return Math.max(1, round(km * steps) / steps);
}

/** What the race asks of the long run in this week; in an easier one it is shorter, like the week. */
function longDueIn({ km, levelKm, weeksToPeak }: WeekVolume, goal: Goal): number {
  if (weeksToPeak === null) return 0;
  return LONG_GROWTH ** -Math.max(0, weeksToPeak) * raceLongKm(goal) * Math.min(1, km / levelKm);
}

/** Shares out what the hard runs leave of a week. */
function easyDistances(week: WeekVolume, goal: Goal, runs: number, easyRuns: number, hardKm: number) {
  // What the race asks for wins over what is usual, up to half of the week.
  const raceKm = longDueIn(week, goal);
  const clearlyLongestKm = Math.min(MOST_LONG_SHARE * week.km, (week.km - hardKm) / (1 + EASY_OF_LONG * easyRuns));
  const usualKm = Math.min(LONGEST_KM, Math.max(LONG_SHARE[runs]! * week.km, clearlyLongestKm));
  const wantedKm = Math.max(usualKm, Math.min(raceKm, MOST_LONG_SHARE * week.km));
  const roomKm = Math.max((1.25 * week.km) / runs, week.km - hardKm - SHORTEST_KM * easyRuns);
  const mostKm = Math.max(week.mostLongKm, (1.1 * week.km) / runs);
  const longKm = neatly(Math.min(wantedKm, roomKm, mostKm), Math.round);
  const easyKm = neatly((week.km - hardKm - longKm) / Math.max(1, easyRuns), Math.round);
  return { longKm, easyKm: Math.min(easyKm, neatly(0.85 * longKm, Math.ceil)) };
}

/** A week's sessions by day, whatever has been run of them. */
export function scheduleWeek(
  week: WeekVolume,
  goal: Goal,
  races: readonly HardRace[],
  paces: Paces,
): Map<string, Session> {
  const isRaceWeek = week.reason === 'race_week';
  // The race is one of the runs, and takes nothing of the week's kilometres.
  const room = Math.floor(week.km / SHORTEST_KM) + (isRaceWeek ? 1 : 0);
  const runs = Math.min(runsIn(goal, week.levelKm), Math.max(2, room));
  const wanted = placeRuns(goal.availableDays, runs, hardRunsIn(goal, runs, week));
  const hard = hardSessions(week, runs, wanted.hard.length, paces);
  const placement = hard.length === wanted.hard.length ? wanted : placeRuns(goal.availableDays, runs, 0);
  const hardKm = sum(hard.map((session) => session.distanceKm));
  const { easyKm, longKm } = easyDistances(week, goal, runs, placement.easy.length, hardKm);

  const isNew = goal.ability === 'new';
  const easyRun = steadyRun('easy', easyKm, paces, isNew ? BRIEFINGS.new : BRIEFINGS.easy);
  const usual = new Map<number, Session>([
    [placement.long, steadyRun('long', longKm, paces, isNew ? BRIEFINGS.new : BRIEFINGS.long)],
    ...placement.easy.map((weekday) => [weekday, easyRun] as const),
    ...placement.hard.map((weekday, index) => [weekday, hard[index]!] as const),
  ]);
  const easyInstead = ({ distanceKm }: Session, briefing: string) =>
    steadyRun('easy', neatly(Math.min(easyKm, distanceKm), Math.floor), paces, briefing);

  const sessions = new Map<string, Session>();
  for (let weekday = 0; weekday < 7; weekday += 1) {
    const day = addDays(week.monday, weekday);
    const session = usual.get(weekday);
    const toRace = goal.goalType === 'race' && goal.raceDate ? daysBetween(day, goal.raceDate) : -1;
    if (toRace === 0) sessions.set(day, raceRun(goal.raceDistanceM!, racePace(goal, paces)));
    // A day of rest on either side of a race. Before it nothing is hard for three days, and nothing long for twelve.
    else if (!session || toRace === 1 || (isRaceWeek && toRace === -1)) continue;
    else if (races.some((race) => isEasyAfter(race, day))) {
      // The weeks after a race are small enough as they are.
      const isNewWeek = races.every(({ date }) => date < week.monday || date > day);
      const { distanceKm } = isNewWeek ? session : easyInstead(session, BRIEFINGS.recovery);
      sessions.set(day, steadyRun('easy', distanceKm, paces, BRIEFINGS.recovery));
    } else if (toRace > 0 && toRace <= (session.runType === 'long' ? 6 : 3)) {
      sessions.set(day, easyInstead(session, BRIEFINGS.beforeRace));
    } else if (toRace > 0 && toRace <= 12 && session.runType === 'long') {
      sessions.set(day, steadyRun('easy', longKm, paces, BRIEFINGS.beforeRace));
    } else sessions.set(day, session);
  }
  if (isRaceWeek) fillRaceWeek(sessions, week, goal.raceDate!, runs, paces);
  return sessions;
}

/** There is no long run: its kilometres go to the easy ones before the race, up to those of a usual run. */
function fillRaceWeek(
  sessions: Map<string, Session>,
  week: WeekVolume,
  raceDate: string,
  runs: number,
  paces: Paces,
): void {
  const others = [...sessions].filter(([, { runType }]) => runType !== 'race');
  const easy = others.filter(([day, { runType }]) => runType === 'easy' && day < raceDate);
  const leftKm = week.km - sum(others.map(([, one]) => one.distanceKm)) + sum(easy.map(([, one]) => one.distanceKm));
  const eachKm = neatly(Math.min(leftKm / easy.length, week.levelKm / runs), Math.round);
  for (const [day, { briefing }] of easy) sessions.set(day, steadyRun('easy', eachKm, paces, briefing));
}
