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
  private readonly firstMonday: string;

  /** Runs before the day `since` only say that there were some. */
  constructor(runs: readonly PlanRun[], since: string) {
    let firstDay = '9999-12-27';
    for (const { date, distanceM, effort, runType } of runs) {
      if (runType === 'walk') continue;
      if (date < firstDay) firstDay = date;
      if (date < since) continue;
      const monday = mondayOf(date);
      this.km.set(monday, this.kmIn(monday) + distanceM / 1000);
      if (effort === null) continue;
      this.strain.set(monday, [...(this.strain.get(monday) ?? []), effort - EXPECTED_EFFORT[runType]]);
    }
    this.firstMonday = mondayOf(firstDay);
  }

  kmIn(monday: string): number {
    return this.km.get(monday) ?? 0;
  }

  /** Of the last four weeks, those that the runner has told of: whoever has just come ran before, too. */
  weeksBefore(monday: string): string[] {
    const mondays = [7, 14, 21, 28].map((days) => addDays(monday, -days));
    return mondays.filter((one, index) => index === 0 || one >= this.firstMonday);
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

/** The races since that day which the runner recovers from: those that were run, and the one of the plan. */
export function racesSince(since: string, goal: Goal, runs: readonly PlanRun[]): HardRace[] {
  const races: Race[] = runs.filter(
    ({ date, distanceM, runType }) => runType === 'race' && date >= since && distanceM >= SHORTEST_RACE_M,
  );
  const { goalType, raceDate, raceDistanceM } = goal;
  if (goalType === 'race' && raceDate && raceDistanceM) races.push({ date: raceDate, distanceM: raceDistanceM });
  return races.map(({ date, distanceM }) => ({ date, distanceM, easyUntil: recoveredOn({ date, distanceM }) }));
}

export const isEasyAfter = ({ date, easyUntil }: HardRace, day: string) => date < day && day <= easyUntil;
