import { addDays, mondayOf } from '../../../clock';
import type { Goal, RunType } from '../records';
import type { PlanRun } from './fitness';

/** How hard each kind of run should feel. */
const EXPECTED_EFFORT: Record<RunType, number> = { walk: 3, easy: 4, long: 5, tempo: 7, interval: 8, race: 9 };

export const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** What a runner did week by week, by the week's Monday. */
export class History {
  private readonly km = new Map<string, number>();
  private readonly strain = new Map<string, number[]>();

  /** Runs before the day `since` change nothing any more. */
  constructor(runs: readonly PlanRun[], since: string) {
    for (const { date, distanceM, effort, runType } of runs) {
      if (runType === 'walk') continue;
      if (date < since) continue;
      const monday = mondayOf(date);
      this.km.set(monday, this.kmIn(monday) + distanceM / 1000);
      if (effort === null) continue;
      this.strain.set(monday, [...(this.strain.get(monday) ?? []), effort - EXPECTED_EFFORT[runType]]);
    }
  }

  kmIn(monday: string): number {
    return this.km.get(monday) ?? 0;
  }

  feltHard(monday: string): boolean {
    const strain = this.strain.get(monday) ?? [];
    return strain.length >= 2 && sum(strain) / strain.length >= 1.5;
  }
}

export interface Race {
  date: string;
  distanceM: number;
}

/** A race that asks for recovery. */
export interface HardRace extends Race {
  easyUntil: string;
}

/** One easy day for each mile. */
export const recoveredOn = ({ date, distanceM }: Race) => addDays(date, Math.round(distanceM / 1609.344));

const SHORTEST_RACE_M = 3000;

/** Whether a run was that race, as far as its distance tells. */
export const isRunOf = ({ distanceM }: Race, run: PlanRun) => Math.abs(run.distanceM / distanceM - 1) < 0.15;

/**
 * The races since that day which the runner recovers from: those that were run, and the one of the plan, unless its day
 * has passed without it.
 */
export function racesSince(since: string, goal: Goal, runs: readonly PlanRun[], today: string): HardRace[] {
  const races: Race[] = runs.filter(
    ({ date, distanceM, runType }) => runType === 'race' && date >= since && distanceM >= SHORTEST_RACE_M,
  );
  const { goalType, raceDate, raceDistanceM } = goal;
  if (goalType === 'race' && raceDate && raceDistanceM) {
    const race = { date: raceDate, distanceM: raceDistanceM };
    if (raceDate >= today || runs.some((run) => run.date === raceDate && isRunOf(race, run))) races.push(race);
  }
  return races.map(({ date, distanceM }) => ({ date, distanceM, easyUntil: recoveredOn({ date, distanceM }) }));
}

export const isEasyAfter = ({ date, easyUntil }: HardRace, day: string) => date < day && day <= easyUntil;
