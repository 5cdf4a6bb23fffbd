import { localDateOf } from '@/core/localDate';

import type { RunLogRequest } from '../records';
import { resampleElevationProfile } from '../elevationProfile';
import type { LiveRunState } from './liveRunState';
import { notesOf, runTypeOf, type RunKind } from './runKind';
import { simplifyRouteForSave } from './simplifyRoute';

/** A tracked run as it is saved. Without a day of its own it counts for the day on which it began. */
export const gpsRunRequest = (kind: RunKind, run: LiveRunState, effort: number | null): RunLogRequest => ({
  date: kind.day ?? localDateOf(new Date(run.startedAtMs)),
  distance_m: Math.round(run.distanceM),
  duration_s: run.elapsedS,
  run_type: runTypeOf(kind),
  source: 'gps',
  splits: run.splits,
  route: simplifyRouteForSave(run.route),
  effort,
  elevation_gain_m: Math.round(run.elevationGainM),
  elevation_profile: resampleElevationProfile(run.elevationSamples),
  notes: notesOf(kind),
});
