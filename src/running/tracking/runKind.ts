import type { LocalDate } from '@/core/localDate';

import { RUN_TYPE_LABEL } from '../format';
import type { RunPlanDay, RunStep } from '../plan';
import type { QuickWorkout } from '../quickWorkouts';
import type { RunType } from '../records';

/** What is being run: a session of the plan, a quick workout, a walk, or just a run. */
export interface RunKind {
  /** The day that the run counts for; it may have no session. */
  day: LocalDate | null;
  planDay: Pick<RunPlanDay, 'runType' | 'steps'> | null;
  quickWorkout: QuickWorkout | null;
  mode: 'run' | 'walk';
}

export const isWalk = ({ planDay, quickWorkout, mode }: RunKind): boolean =>
  !planDay && !quickWorkout && mode === 'walk';

export const stepsOf = ({ planDay, quickWorkout }: RunKind): RunStep[] => (planDay ?? quickWorkout)?.steps ?? [];

export const runTypeOf = (kind: RunKind): RunType =>
  (kind.planDay ?? kind.quickWorkout)?.runType ?? (isWalk(kind) ? 'walk' : 'easy');

export const titleOf = (kind: RunKind): string =>
  kind.planDay ? 'Guided run' : (kind.quickWorkout?.label ?? (isWalk(kind) ? 'Walk' : 'GPS run'));

/** What the phone's notification calls it. */
export const labelOf = (kind: RunKind): string =>
  kind.planDay ? `${RUN_TYPE_LABEL[kind.planDay.runType]} run` : titleOf(kind);

export function notesOf(kind: RunKind): string {
  if (kind.planDay) return 'Guided session (GPS)';
  if (kind.quickWorkout) return `${kind.quickWorkout.label} (GPS)`;
  return isWalk(kind) ? 'GPS walk' : 'GPS run';
}
