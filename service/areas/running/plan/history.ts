import { addDays, mondayOf } from '../../../clock';
import type { Goal, RunType } from '../records';
import type { PlanRun } from './fitness';

/** How hard each kind of run should feel. */
const EXPECTED_EFFORT: Record<RunType, number> = { walk: 3, easy: 4, long: 5, tempo: 7, interval: 8, race: 9 };

export const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** What a runner did week by week, by the week's Monday. */
export class History {
  private readonly km = new Map<string, number>();
  private readonly longest = new Map<string, number>();
  private readonly strain = new Map<string, number[]>();

  constructor(runs: readonly PlanRun[]) {
    for (const { date, distanceM, effort, runType } of runs) {
      if (runType === 'walk') continue;
      const monday = mondayOf(date);
      this.km.set(monday, this.kmIn(monday) + distanceM / 1000);
      this.longest.set(monday, Math.max(this.longestIn(monday), distanceM / 1000));
      if (effort === null) continue;
      this.strain.set(monday, [...(this.strain.get(monday) ?? []), effort - EXPECTED_EFFORT[runType]]);
    }
  }

  kmIn(monday: string): number {
    return this.km.get(monday) ?? 0;
  }

  longestIn(monday: string): number {
    return this.longest.get(monday) ?? 0;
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

/** Whether a run was that race, as far as its distance tells. */
export const isRunOf = ({ distanceM }: Race, run: PlanRun) => Math.abs(run.distanceM / distanceM - 1) < 0.15;

/** A watch calls every run an easy one. What was run of a race on its day was the race. */
export const withRacesNamed = (runs: readonly PlanRun[], races: readonly Race[]): readonly PlanRun[] =>
  runs.map((run) => {
    const isRace = run.runType !== 'walk' && races.some((race) => race.date === run.date && isRunOf(race, run));
    return isRace ? { ...run, runType: 'race' } : run;
  });

/** The race that a plan leads to. */
export const raceOf = ({ goalType, raceDate, raceDistanceM }: Goal): Race | null =>
  goalType === 'race' && raceDate && raceDistanceM ? { date: raceDate, distanceM: raceDistanceM } : null;

/** A shorter race is a hard run like others, unless the plan led to it. */
const SHORTEST_RACE_M = 6000;

/** The races that a runner recovers from: those that were run, and the one of the plan, unless its day has passed without it. */
export function hardRaces(goal: Goal, runs: readonly PlanRun[], today: string): HardRace[] {
  const races: Race[] = runs.filter(({ distanceM, runType }) => runType === 'race' && distanceM >= SHORTEST_RACE_M);
  const own = raceOf(goal);
  if (own && (own.date >= today || runs.some((run) => run.date === own.date && isRunOf(own, run)))) races.push(own);
  return races.map(({ date, distanceM }) => ({ date, distanceM, easyUntil: recoveredOn({ date, distanceM }) }));
}

export const isEasyAfter = ({ date, easyUntil }: HardRace, day: string) => date < day && day <= easyUntil;
