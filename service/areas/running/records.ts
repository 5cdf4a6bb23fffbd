import type { RunGoal } from '../../../src/core/contract/goals';
import type { Data } from '../../data';
import { defineTable, once } from '../../table';

export const RUN_TYPES = ['easy', 'long', 'tempo', 'interval', 'race', 'walk'] as const;
export type RunType = (typeof RUN_TYPES)[number];

export interface RunRow {
  id: string;
  personId: number;
  /** The runner's own day, "YYYY-MM-DD". */
  date: string;
  distanceM: number;
  durationS: number;
  runType: RunType;
  avgHr: number | null;
  notes: string;
  source: 'manual' | 'gps' | 'health' | 'gpx';
  /** Seconds of each whole kilometre. */
  splits: number[];
  /** Latitude and longitude, five decimals. */
  route: [number, number][];
  environment: 'outdoor' | 'treadmill';
  /** The health platform's name for it, when it came from there or was merged with a run from there. */
  externalId: string;
  /** False while only the health platform has told of it. */
  isLogged: boolean;
  shoeId: string | null;
  /** How hard it felt, from 1 to 10. */
  effort: number | null;
  elevationGainM: number;
  elevationProfile: number[];
  consoleDistanceM: number | null;
  createdAt: string;
}

/** A run from the health platform that its runner has deleted: every sync sends it again. */
interface DeletedImport {
  id: string;
  personId: number;
  externalId: string;
}

export interface ShoeRow {
  id: string;
  personId: number;
  name: string;
  lifespanKm: number;
  retired: boolean;
}

export type Progression = 'gradual' | 'steady' | 'progressive';
export type Ability = 'new' | 'beginner' | 'intermediate' | 'advanced' | 'elite';

/** What the runner has chosen. The plan is computed from it and from the runs. */
export interface Goal {
  goalType: RunGoal;
  raceDistanceM: number | null;
  raceDate: string | null;
  targetTimeS: number | null;
  /** Null leaves it to the plan. */
  runsPerWeek: number | null;
  includeStrength: boolean;
  ability: Ability | '';
  /** What the runner said they can run, as a time over 5 km. */
  seedK5S: number | null;
  /** When they said it: it counts for less as time goes by. */
  seedOn: string | null;
  /** 0 is Monday; empty is any. */
  availableDays: number[];
  progression: Progression;
  currentInjuries: string[];
  pastInjuries: string[];
  enabled: boolean;
  lastCheckIn: string | null;
  /** The day on which the plan began. Its weeks are counted from here. */
  startedOn: string;
  /** The day of the last change, before which nothing that it plans can be missed. */
  changedOn: string;
  /** Its race was taken off the calendar: nothing there stands for it any more. */
  offCalendar?: Pick<RaceRow, 'date' | 'distanceM'>;
  /** Days whose session was made easy. */
  swappedDays: string[];
  paceAdjustSPerKm: number;
  /** The day of the last answer to a pace insight. Only later runs lead to the next one. */
  paceInsightAnsweredOn: string | null;
}

/** One for each person. */
export interface GoalRow extends Goal {
  id: string;
  personId: number;
  /** What the last change replaced; null when there is nothing to undo. */
  former: Goal | null;
}

/** A race in somebody's calendar. The one of the goal's day and distance is the one that they train for. */
export interface RaceRow {
  id: string;
  personId: number;
  name: string;
  date: string;
  distanceM: number;
}

/** The workout that was made of a day's strength session. */
export interface StrengthWorkoutRow {
  id: string;
  personId: number;
  day: string;
  workoutId: string;
}

export const deletedImports = defineTable<DeletedImport>('deletedRunImports', String);
export const shoes = defineTable<ShoeRow>('shoes', String);
export const goals = defineTable<GoalRow>('runningGoals', String);
export const races = defineTable<RaceRow>('races', String);
export const strengthWorkouts = defineTable<StrengthWorkoutRow>('strengthWorkouts', String);

/** What a run has when nobody says otherwise. */
export const NEW_RUN: Omit<RunRow, 'id' | 'personId' | 'date' | 'distanceM' | 'durationS' | 'createdAt'> = {
  runType: 'easy',
  avgHr: null,
  notes: '',
  source: 'manual',
  splits: [],
  route: [],
  environment: 'outdoor',
  externalId: '',
  isLogged: true,
  shoeId: null,
  effort: null,
  elevationGainM: 0,
  elevationProfile: [],
  consoleDistanceM: null,
};

export const runs = defineTable<RunRow>('runs', String, NEW_RUN);

const newestFirst = once((rows: readonly Readonly<RunRow>[]) =>
  rows.toSorted((a, b) => b.date.localeCompare(a.date) || b.createdAt.localeCompare(a.createdAt)),
);

/** Newest first. */
export function runsOf(data: Data, personId: number, since = ''): readonly Readonly<RunRow>[] {
  const all = newestFirst(data.table(runs).having('personId', personId));
  const end = all.findIndex((run) => run.date < since);
  return end < 0 ? all : all.slice(0, end);
}

/** Seconds per kilometre. */
export const paceOf = ({ distanceM, durationS }: Pick<RunRow, 'distanceM' | 'durationS'>) =>
  Math.round((durationS / distanceM) * 1000);
