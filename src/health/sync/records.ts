import type { LocalDate } from '@/core/localDate';
import type { RoutePoint } from '@/core/route';

/** A run or walk as the phone's health platform knows it. */
export interface HealthRun {
  /** The id of its record there. */
  externalId: string;
  date: LocalDate;
  distanceM: number;
  durationS: number;
  avgHr: number | null;
  elevationGainM: number;
  steps: number | null;
  runType: 'walk' | null;
  environment: 'treadmill' | null;
}

export interface HealthWeight {
  date: LocalDate;
  weightKg: number;
}

/** What a watch has measured of the night that ended on a day, and on that day. */
export interface HealthWellnessDay {
  date: LocalDate;
  hrvRmssdMs: number | null;
  sleepMinutes: number | null;
  restingHr: number | null;
}

export interface HealthRoute {
  /** Empty, or at least two points. */
  route: RoutePoint[];
  /** Seconds for each full kilometre; empty when they can't be told. */
  splits: number[];
}
