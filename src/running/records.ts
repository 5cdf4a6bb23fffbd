import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';
import { routeFrom, type RoutePoint } from '@/core/route';

export type RunType = 'easy' | 'tempo' | 'interval' | 'long' | 'race' | 'walk';

/** A saved run. */
export interface Run {
  id: string;
  date: LocalDate;
  distance_m: number;
  duration_s: number;
  run_type: RunType;
  avg_hr: number | null;
  notes: string;
  /** "manual", "gps" (tracked live), "health" (from the phone's health platform) or "gpx". */
  source: string;
  pace_s_per_km: number | null;
  /** Seconds of each whole kilometre. */
  splits: number[];
  route: RoutePoint[];
  environment: 'outdoor' | 'treadmill';
  externalId: string;
  /** The list has only a sketch of its way, and may lack its splits; they come with the run itself. */
  isOutline?: boolean;
  /** It is on this device alone, and goes out by itself. Its id is then the key by which it is saved. */
  isWaiting?: boolean;
  /** The id that it had while it waited: its page may still be open. */
  waitedAs?: string;
}

/** Whether a run has more to show than its row in a list. */
export const hasRunDetail = ({ route, splits }: Run): boolean => route.length > 1 || splits.length > 0;

export type PrKind = 'fastest_1k' | 'fastest_5k' | 'fastest_10k' | 'longest_run';

export interface PersonalRecord {
  kind: PrKind;
  /** Seconds; metres for "longest_run". */
  value: number;
  runId?: string;
  achievedAt?: string;
}

/** A record that a saved run has set. */
export interface NewPr {
  kind: PrKind;
  value: number;
  /** What it beat. */
  previous?: number | null;
}

/** Null where no run gives it. */
interface BestRuns {
  longestKm: number | null;
  bestPaceSPerKm: number | null;
  est5kS: number | null;
  est10kS: number | null;
}

export interface RunSummary {
  weeklyVolume: { weekStart: LocalDate; distanceKm: number }[];
  records: BestRuns;
  /** Weeks in a row with running. */
  streak: { currentWeeks: number; longestWeeks: number };
  personalRecords: PersonalRecord[];
  paceTrend: { weekStart: LocalDate; bestPaceSPerKm: number }[];
  yearKm: number;
  /** Kilometres of the last 90 days. */
  typeSplit: Partial<Record<RunType, number>>;
}

export interface Shoe {
  id: string;
  name: string;
  lifespan_km: number;
  /** Stays in the list, and isn't offered for new runs. */
  retired: boolean;
  total_km: number;
}

/** What a screen saves. */
export interface RunLogRequest {
  date: LocalDate;
  distance_m: number;
  duration_s: number;
  run_type: RunType;
  avg_hr?: number | null;
  notes?: string;
  shoe?: string | null;
  source?: 'gps' | 'manual';
  environment?: 'treadmill';
  console_distance_m?: number | null;
  splits?: number[];
  route?: RoutePoint[];
  effort?: number | null;
  elevation_gain_m?: number;
  elevation_profile?: number[];
}

export interface RunLogResult {
  run: Run;
  newPrs: NewPr[];
  /** The server had this run already, under the same id. */
  merged: boolean;
  isFirstRun: boolean;
}

export function normalizeRun(answer: unknown): Run {
  const { flag, text, number, numbers, value } = read(answer);
  return {
    ...(flag('isOutline') && { isOutline: true }),
    id: text('id'),
    date: text('date'),
    distance_m: number('distanceM'),
    duration_s: number('durationS'),
    run_type: text('runType', 'easy') as RunType,
    avg_hr: number('avgHr', null),
    notes: text('notes'),
    source: text('source', 'manual'),
    pace_s_per_km: number('paceSPerKm', null),
    splits: numbers('splits'),
    route: routeFrom(value('route')),
    environment: text('environment') === 'treadmill' ? 'treadmill' : 'outdoor',
    externalId: text('externalId'),
  };
}

function recordFrom(answer: object): PersonalRecord {
  const { number, text } = read(answer);
  return {
    kind: text('kind') as PrKind,
    value: number('value'),
    runId: text('runId', undefined),
    achievedAt: text('achievedAt', undefined),
  };
}

function newRecordFrom(answer: object): NewPr {
  const { number, text } = read(answer);
  return { kind: text('kind') as PrKind, value: number('value'), previous: number('previous', null) };
}

export function normalizeRunSummary(answer: unknown): RunSummary {
  const { list, number, value } = read(answer);
  const records = read(value('records'));
  const streak = read(value('streak'));
  return {
    weeklyVolume: list('weeklyVolume', (week) => {
      const volume = read(week);
      return { weekStart: volume.text('weekStart'), distanceKm: volume.number('distanceKm') };
    }),
    records: {
      longestKm: records.number('longestKm', null),
      bestPaceSPerKm: records.number('bestPaceSPerKm', null),
      est5kS: records.number('est5kS', null),
      est10kS: records.number('est10kS', null),
    },
    streak: { currentWeeks: streak.number('currentWeeks'), longestWeeks: streak.number('longestWeeks') },
    personalRecords: list('personalRecords', recordFrom),
    paceTrend: list('paceTrend', (week) => {
      const pace = read(week);
      return { weekStart: pace.text('weekStart'), bestPaceSPerKm: pace.number('bestPaceSPerKm') };
    }),
    yearKm: number('yearKm'),
    typeSplit: Object.fromEntries(
      Object.entries(Object(value('typeSplit'))).map(([type, distanceKm]) => [type, Number(distanceKm)]),
    ),
  };
}

export function normalizeShoe(answer: unknown): Shoe {
  const { text, number, flag } = read(answer);
  return {
    id: text('id'),
    name: text('name'),
    lifespan_km: number('lifespanKm', 700),
    retired: flag('retired'),
    total_km: number('totalKm'),
  };
}

export function normalizeLogResult(answer: unknown): RunLogResult {
  const { flag, list } = read(answer);
  return {
    run: normalizeRun(answer),
    newPrs: list('newPrs', newRecordFrom),
    merged: flag('merged'),
    isFirstRun: flag('isFirstRun'),
  };
}
