import { newLiveRunState, statsOf, type LiveRunState } from './liveRunState';
import type { RunKind } from './runKind';

/** A live run as the device keeps it. */
export interface KeptLiveRun {
  kind: RunKind;
  state: Omit<LiveRunState, 'smoother'>;
  /** Missing where an earlier version kept it. */
  effort?: number | null;
  /** When it was written. */
  at: number;
}

export function keepableRun(
  { day, planDay, quickWorkout, mode, effort }: RunKind & Pick<KeptLiveRun, 'effort'>,
  run: LiveRunState,
  at: number,
): KeptLiveRun {
  const { smoother, ...state } = run;
  return { kind: { day, planDay, quickWorkout, mode }, state, effort, at };
}

/** The run goes on as a paused one, from the last moment that is known of it. */
export function continueKeptRun({ kind, state: kept, effort = null, at }: KeptLiveRun) {
  const state: LiveRunState = {
    ...newLiveRunState(),
    ...kept,
    phase: 'paused',
    autoPaused: false,
    pauseStartMs: kept.phase === 'running' ? at : kept.pauseStartMs,
  };
  const { phase, splits, route, guide, stepIndex } = state;
  return { kind, state, shown: { phase, splits, route, guide, stepIndex, effort, stats: statsOf(state) } };
}
