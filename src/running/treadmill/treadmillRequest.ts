import { localDateOf } from '@/core/localDate';

import type { RunLogRequest } from '../records';
import { runTypeOf, type RunKind } from '../tracking/runKind';
import { keepsSplits } from './consoleDistance';
import type { TreadmillSession } from './treadmillSession';

/** A treadmill run as the device keeps it. */
export interface KeptTreadmillRun {
  kind: RunKind;
  session: TreadmillSession;
  effort: number | null;
  /** Kilometres on the treadmill's own display, as they were typed. */
  consoleText: string;
}

function notesOf({ planDay, quickWorkout }: RunKind): string {
  if (planDay) return 'Guided session (treadmill)';
  return quickWorkout ? `${quickWorkout.label} (treadmill)` : 'Treadmill run';
}

/** A run as it is saved. Without a day of its own it counts for the day on which it began. */
export function treadmillRequest(
  kind: RunKind,
  session: TreadmillSession,
  { consoleM, effort }: { consoleM: number | null; effort: number | null },
): RunLogRequest {
  const estimateM = Math.round(session.distanceM);
  return {
    date: kind.day ?? localDateOf(new Date(session.startMs)),
    distance_m: consoleM ?? estimateM,
    duration_s: session.elapsedS,
    run_type: runTypeOf(kind),
    source: 'manual',
    environment: 'treadmill',
    console_distance_m: consoleM,
    splits: keepsSplits(consoleM, estimateM) ? session.splits : [],
    effort,
    notes: notesOf(kind),
  };
}
