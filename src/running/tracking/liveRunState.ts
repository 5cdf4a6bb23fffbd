import type { RoutePoint } from '@/core/route';
import type { ElevationSample } from '../elevationProfile';
import type { GuideSegment } from './guide';
import { RouteSmoother } from './routeSmoother';

export type LiveRunPhase = 'idle' | 'running' | 'paused' | 'saving';

export interface Position {
  lat: number;
  lon: number;
}

/** All that is known of one run. Names that end in Ms are moments or periods of the clock, S is moving time. */
export interface LiveRunState {
  phase: LiveRunPhase;
  distanceM: number;
  elapsedS: number;
  startedAtMs: number;
  /** All pauses that have ended. */
  pausedTotalMs: number;
  pauseStartMs: number;
  /** Since then nothing has moved, as far as a fix could tell. */
  lastMoveMs: number;
  /** The pause began by itself, and ends by itself once the runner is far enough from where it began. */
  autoPaused: boolean;
  pauseAnchor: Position | null;
  /** Where the next movement is measured from. */
  lastPoint: Position | null;
  lastFixTs: number;
  smoother: RouteSmoother;
  route: RoutePoint[];
  /** Doubles whenever the route becomes too long. */
  routeSpacingM: number;
  lastRoutePoint: RoutePoint | null;
  /** Where the runner was in the last seconds: `t` in seconds, `d` in metres. */
  paceWindow: { t: number; d: number }[];
  /** Seconds per kilometre. */
  currentPace: number | null;
  lastSplit: { km: number; elapsed: number };
  splits: number[];
  lastCue: { m: number; elapsed: number };
  elevationGainM: number;
  elevationBaseM: number | null;
  elevationSamples: ElevationSample[];
  /** Set before the start. */
  guide: readonly GuideSegment[];
  /** The guide's length once all is done. */
  stepIndex: number;
  stepStart: { elapsed: number; distance: number };
  lastPaceAlertMs: number;
  lastPublishMs: number;
  lastPublishedS: number;
}

/** What the screen shows. */
export interface LiveRunStats {
  distanceM: number;
  elapsedS: number;
  currentPace: number | null;
  /** Of the current step, from 0 to 1. */
  guideProgress: number;
}

export const newLiveRunState = (): LiveRunState => ({
  phase: 'idle',
  distanceM: 0,
  elapsedS: 0,
  startedAtMs: 0,
  pausedTotalMs: 0,
  pauseStartMs: 0,
  lastMoveMs: 0,
  autoPaused: false,
  pauseAnchor: null,
  lastPoint: null,
  lastFixTs: 0,
  smoother: new RouteSmoother(),
  route: [],
  routeSpacingM: 5,
  lastRoutePoint: null,
  paceWindow: [],
  currentPace: null,
  lastSplit: { km: 0, elapsed: 0 },
  splits: [],
  lastCue: { m: 0, elapsed: 0 },
  elevationGainM: 0,
  elevationBaseM: null,
  elevationSamples: [],
  guide: [],
  stepIndex: 0,
  stepStart: { elapsed: 0, distance: 0 },
  lastPaceAlertMs: 0,
  lastPublishMs: 0,
  lastPublishedS: -1,
});

export const currentStepOf = ({ guide, stepIndex }: Pick<LiveRunState, 'guide' | 'stepIndex'>) => guide[stepIndex];

/** Seconds or metres since the step began. */
export const stepProgress = ({ kind }: GuideSegment, run: LiveRunState): number =>
  kind === 'time' ? run.elapsedS - run.stepStart.elapsed : run.distanceM - run.stepStart.distance;

export function statsOf(run: LiveRunState): LiveRunStats {
  const { distanceM, elapsedS, currentPace } = run;
  const step = currentStepOf(run);
  return {
    distanceM,
    elapsedS,
    currentPace,
    guideProgress: step ? Math.min(stepProgress(step, run) / step.target, 1) : 0,
  };
}
