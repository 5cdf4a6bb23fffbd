import { newLiveRunState, statsOf, type LiveRunState } from './liveRunState';
import { RouteSmoother } from './routeSmoother';
import type { RunKind } from './runKind';

/** All of a run that can be written down. */
type RunRecord = Omit<LiveRunState, 'smoother'>;

/** A live run as the device keeps it. */
export interface KeptLiveRun {
  kind: RunKind;
  state: RunRecord;
  /** Missing where an earlier version kept it. */
  effort?: number | null;
  /** When it was written. */
  at: number;
  /** While the runner is asked whether the run is over: as it was when they tapped "Finish". */
  atFinish?: RunRecord | null;
}

export function keepableRun(
  { day, planDay, quickWorkout, mode, effort, atFinish }: RunKind & Pick<KeptLiveRun, 'effort' | 'atFinish'>,
  run: LiveRunState,
  at: number,
): KeptLiveRun {
  const { smoother, ...state } = run;
  return { kind: { day, planDay, quickWorkout, mode }, state, effort, at, atFinish };
}

/** The run as a paused one, from this moment on. What becomes of `run` afterwards doesn't change it. */
export const pausedRun = (run: RunRecord, at: number): LiveRunState => ({
  ...newLiveRunState(),
  ...run,
  smoother: new RouteSmoother(),
  route: [...run.route],
  elevationSamples: [...run.elevationSamples],
  phase: 'paused',
  autoPaused: false,
  pauseStartMs: run.phase === 'running' ? at : run.pauseStartMs,
});

/** What the screen shows of a run that it hasn't followed. */
export function shownOf(state: LiveRunState) {
  const { phase, splits, route, guide, stepIndex } = state;
  return { phase, splits, route, guide, stepIndex, stats: statsOf(state) };
}

/** The run goes on as a paused one, from the last moment that is known of it. */
export function continueKeptRun({ kind, state: kept, effort = null, at, atFinish }: KeptLiveRun) {
  const state = pausedRun(kept, at);
  return { kind, state, shown: { ...shownOf(state), effort, atFinish: atFinish ? pausedRun(atFinish, at) : null } };
}
