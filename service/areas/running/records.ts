import { defineTable } from '../../table';

export type RunType = 'easy' | 'tempo' | 'interval' | 'long' | 'race' | 'walk';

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
  externalId: string;
  shoeId: string | null;
  /** How hard it felt, from 1 to 10. */
  effort: number | null;
  elevationGainM: number;
  elevationProfile: number[];
  consoleDistanceM: number | null;
  createdAt: string;
}

export interface ShoeRow {
  id: string;
  personId: number;
  name: string;
  lifespanKm: number;
  retired: boolean;
}

export type GoalType = 'race' | 'fitness' | 'beginner';
export type Progression = 'gradual' | 'steady' | 'progressive';
export type Ability = 'new' | 'beginner' | 'intermediate' | 'advanced' | 'elite';

/** What the runner has chosen. One for each person; the plan is computed from it. */
export interface GoalRow {
  id: string;
  personId: number;
  goalType: GoalType;
  raceDistanceM: number | null;
  raceLabel: string;
  raceDate: string | null;
  targetTimeS: number | null;
  runsPerWeek: number | null;
  includeStrength: boolean;
  ability: Ability | '';
  /** What the runner said they can run, as a time over 5 km. */
  seedK5S: number | null;
  /** 0 is Monday; empty is any. */
  availableDays: number[];
  progression: Progression;
  currentInjuries: string[];
  pastInjuries: string[];
  enabled: boolean;
  lastCheckIn: string | null;
  /** The day on which the plan began. */
  startedOn: string;
  /** Days whose session was made easy. */
  swappedDays: string[];
  paceAdjustSPerKm: number;
  /** The day of the last answer to a pace insight, which isn't asked again for a while. */
  paceInsightAnsweredOn: string | null;
  /** What the last change replaced; null when there is nothing to undo. */
  former: Omit<GoalRow, 'id' | 'personId' | 'former'> | null;
}

/** A race in somebody's calendar. */
export interface RaceRow {
  id: string;
  personId: number;
  name: string;
  date: string;
  distanceM: number;
  isPrimary: boolean;
}

export const runs = defineTable<RunRow>('runs', String);
export const shoes = defineTable<ShoeRow>('shoes', String);
export const goals = defineTable<GoalRow>('runningGoals', String);
export const races = defineTable<RaceRow>('races', String);
