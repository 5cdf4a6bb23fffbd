import { addDays, daysBetween } from '../../../clock';
import type { Ability, Goal, RunRow, RunType } from '../records';

/** What the plan reads of a run. */
export type PlanRun = Pick<RunRow, 'date' | 'distanceM' | 'durationS' | 'runType' | 'avgHr' | 'effort'>;

/** From the faster to the slower end, in seconds per kilometre. */
export type PaceBand = readonly [number, number];

/** Riegel's rule: twice the distance takes a little more than twice the time. */
const ENDURANCE = 1.06;
export const timeOver = (distanceM: number, k5S: number) => k5S * (distanceM / 5000) ** ENDURANCE;
const k5Of = (distanceM: number, timeS: number) => timeS * (5000 / distanceM) ** ENDURANCE;

/** The time over 5 km that stands for all fitness stays within what people run. */
const clampK5 = (k5S: number) => Math.min(4000, Math.max(720, k5S));

const K5_OF_ABILITY: Record<Ability | '', number> = {
  new: 2400,
  beginner: 2040,
  intermediate: 1620,
  advanced: 1320,
  elite: 1050,
  '': 1800,
};

/** How much slower than over 5 km each kind of run is on the whole, and how much it tells of somebody's fitness. */
const TELLS: Record<Exclude<RunType, 'race' | 'walk'>, { slower: number; weight: number }> = {
  tempo: { slower: 1.1, weight: 2 },
  interval: { slower: 1.1, weight: 1 },
  long: { slower: 1.28, weight: 1 },
  easy: { slower: 1.28, weight: 1 },
};
const RACE_WEIGHT = 5;
const SEED_WEIGHT = 5;
const ABILITY_WEIGHT = 2;
/** Of an ability that nobody has named. */
const GUESS_WEIGHT = 0.5;

const WINDOW_DAYS = 56;
const HALF_LIFE_DAYS = 21;
const SHORTEST_M = 1500;

interface Evidence {
  k5S: number;
  weight: number;
}

function evidenceOf(run: PlanRun): Evidence | null {
  if (run.runType === 'walk' || run.distanceM < SHORTEST_M) return null;
  if (run.runType === 'race') return { k5S: k5Of(run.distanceM, run.durationS), weight: RACE_WEIGHT };
  const { slower, weight } = TELLS[run.runType];
  return { k5S: ((run.durationS / run.distanceM) * 5000) / slower, weight };
}

/** The weighted mean of the middle half, so that no single run changes much. */
function middleOf(evidence: Evidence[]): number {
  const quarter = evidence.reduce((sum, { weight }) => sum + weight, 0) / 4;
  let from = 0;
  let total = 0;
  for (const { k5S, weight } of evidence.toSorted((a, b) => a.k5S - b.k5S)) {
    const counted = Math.min(from + weight, 3 * quarter) - Math.max(from, quarter);
    total += k5S * Math.max(0, counted);
    from += weight;
  }
  return total / (2 * quarter);
}

export interface Fitness {
  /** The time over 5 km that the runner is good for. */
  k5S: number;
  /** There are enough runs to judge by. */
  fromRuns: boolean;
  /** There is one at least. */
  hasRuns: boolean;
}

type Said = Pick<Goal, 'ability' | 'seedK5S' | 'seedOn' | 'startedOn'>;

/**
 * What the runs of the eight weeks before `day` say, each one less the older it is, together with what the runner said
 * at the set-up. A run with a pushchair or a wrong distance hardly counts.
 */
export function fitnessOn(day: string, runs: readonly PlanRun[], said: Said): Fitness {
  const since = addDays(day, -WINDOW_DAYS);
  const faded = (weight: number, from: string) =>
    weight * 0.5 ** (Math.max(0, daysBetween(from, day)) / HALF_LIFE_DAYS);
  const evidence: Evidence[] = [];
  let lastRun = '';
  for (const run of runs) {
    if (run.date < since || run.date >= day) continue;
    const told = evidenceOf(run);
    if (!told) continue;
    evidence.push({ k5S: told.k5S, weight: faded(told.weight, run.date) });
    if (run.date > lastRun) lastRun = run.date;
  }
  const [fromRuns, hasRuns] = [evidence.length >= 3, evidence.length > 0];
  evidence.push(
    said.seedK5S
      ? { k5S: said.seedK5S, weight: faded(SEED_WEIGHT, said.seedOn ?? said.startedOn) }
      : {
          k5S: K5_OF_ABILITY[said.ability],
          weight: faded(said.ability ? ABILITY_WEIGHT : GUESS_WEIGHT, said.startedOn),
        },
  );
  const k5S = middleOf(evidence) * (lastRun ? lossAfter(daysBetween(lastRun, day)) : 1);
  return { k5S: clampK5(Math.round(k5S)), fromRuns, hasRuns };
}

/** A week off costs nothing, each one after it a hundredth. */
const lossAfter = (days: number) => 1 + Math.min(0.1, 0.01 * Math.max(0, Math.floor(days / 7) - 1));

/** What training adds until a race: four thousandths a week, up to a twenty-fifth. */
export const projectedTime = (distanceM: number, k5S: number, weeks: number): number =>
  Math.round(timeOver(distanceM, k5S) * (1 - Math.min(0.04, 0.004 * Math.max(0, weeks))));

/** A target a little faster than today's fitness sets the paces; one far ahead of it would only hurt. */
const LARGEST_STRETCH = 0.03;
export function trainingK5(k5S: number, goal: Goal): number {
  if (goal.goalType !== 'race' || !goal.raceDistanceM || !goal.targetTimeS) return k5S;
  return Math.min(k5S, Math.max(k5S * (1 - LARGEST_STRETCH), k5Of(goal.raceDistanceM, goal.targetTimeS)));
}

export interface Paces {
  easy: PaceBand;
  long: PaceBand;
  tempo: PaceBand;
  interval: PaceBand;
  /** The jog between hard repetitions. */
  jogSPerKm: number;
  race(distanceM: number): PaceBand;
}

/** Each as a share of the pace over 5 km. */
export function pacesFor(k5S: number, adjustSPerKm: number): Paces {
  const pace = k5S / 5;
  const band = (fast: number, slow: number): PaceBand => [
    Math.round(pace * fast + adjustSPerKm),
    Math.round(pace * slow + adjustSPerKm),
  ];
  return {
    easy: band(1.22, 1.34),
    long: band(1.22, 1.34),
    tempo: band(1.06, 1.1),
    interval: band(0.983, 1.018),
    jogSPerKm: pace * 1.45,
    race: (distanceM) => {
      const even = timeOver(distanceM, k5S) / distanceM / (pace / 1000);
      return band(even * 0.99, even * 1.01);
    },
  };
}
