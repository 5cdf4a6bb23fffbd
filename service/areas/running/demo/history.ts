import { addDays, mondayOf } from '../../../clock';
import { timeOver } from '../plan/fitness';
import type { RunType } from '../records';
import { demoRun, type DemoRun, type Outing } from './oneRun';
import type { DemoRace, DemoRunner } from './runners';

/** By the letters that a runner's week is written in. A long run has more of the week's kilometres. */
const KINDS: Record<string, { runType: RunType; share: number; slowerThan5k: number }> = {
  e: { runType: 'easy', share: 1, slowerThan5k: 1.28 },
  l: { runType: 'long', share: 1.7, slowerThan5k: 1.28 },
  t: { runType: 'tempo', share: 1, slowerThan5k: 1.1 },
  i: { runType: 'interval', share: 1, slowerThan5k: 1.1 },
};

const between = ([from, to]: [number, number], share: number) => from + (to - from) * share;

interface Week {
  monday: string;
  /** Seven letters. */
  days: string;
  km: number;
  k5S: number;
  by: Outing['by'];
  maxHr: number;
  climbPerKm: number | undefined;
  /** On its Sunday. */
  race: DemoRace | undefined;
}

function outingOn(weekday: number, week: Week, random: () => number): Outing | null {
  const { by, climbPerKm, days, k5S, km, maxHr, monday, race } = week;
  const outing = { date: addDays(monday, weekday), by, maxHr };
  if (race && weekday === 6) {
    const [raceKm, timeS] = [race.distanceM / 1000, timeOver(race.distanceM, k5S)];
    return { ...outing, runType: 'race', km: raceKm, paceSPerKm: timeS / raceKm, notes: race.notes ?? race.name };
  }
  if (race && weekday === 5) return null;

  const isUnusual = random() < 0.05;
  const kind = KINDS[days[weekday]!];
  if (!kind) return isUnusual ? { ...outing, runType: 'walk', km: 3 + 2 * random(), paceSPerKm: 640 } : null;
  if (isUnusual) return null;

  const shares = [...days].reduce((sum, letter) => sum + (KINDS[letter]?.share ?? 0), 0);
  const rains = kind.runType === 'easy' && by === 'gps' && random() < 0.07;
  return {
    ...outing,
    by: rains ? 'treadmill' : by,
    runType: kind.runType,
    climbPerKm: kind.runType === 'long' ? climbPerKm : undefined,
    km: ((km * kind.share) / shares) * (0.93 + 0.14 * random()),
    paceSPerKm: (k5S / 5) * kind.slowerThan5k * (0.98 + 0.04 * random()),
  };
}

/** What somebody ran before `today`, as long as they followed no plan. Oldest first. */
export function historyOf(runner: DemoRunner, today: string, random: () => number): DemoRun[] {
  const { climbPerKm, k5S, maxHr, phases, plan, races = [] } = runner;
  const weeks = phases.flatMap((phase) => Array.from({ length: phase.weeks }, (_, index) => ({ ...phase, index })));
  const weeksSince = plan ? plan.weeks + 1 : 0;

  return weeks
    .flatMap((phase, place) => {
      const weeksAgo = weeks.length - 1 - place + weeksSince;
      const isEasier = phase.index % 4 === 3;
      const week: Week = {
        monday: addDays(mondayOf(today), -7 * weeksAgo),
        days: phase.week,
        km: between(phase.km, phase.index / phase.weeks) * (isEasier ? 0.75 : 1),
        k5S: between(k5S, place / weeks.length),
        by: phase.by,
        maxHr,
        climbPerKm,
        race: races.find((race) => race.weeksAgo === weeksAgo),
      };
      return [0, 1, 2, 3, 4, 5, 6].flatMap((weekday) => outingOn(weekday, week, random) ?? []);
    })
    .filter(({ date }) => date < today)
    .map((outing) => demoRun(outing, random));
}
