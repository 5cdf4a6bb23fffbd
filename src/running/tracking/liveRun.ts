import type { Fix } from '@/native/location/types';

import type { AudioCueSettings } from '../cues/store';
import { formatPaceBare, kilometresBare } from '../format';
import type { RoutePoint } from '@/core/route';
import { pushElevationSample } from '../elevationProfile';
import type { GuideSegment } from './guide';
import { haversineM } from '@/core/route';
import {
  currentStepOf,
  newLiveRunState,
  statsOf,
  stepProgress,
  type LiveRunPhase,
  type LiveRunState,
  type LiveRunStats,
  type Position,
} from './liveRunState';

/** What a run needs of the phone and of its screen, so that a recorded one can be played without either. */
export interface LiveRunHost {
  /** Never goes backwards. */
  now(): number;
  /** Asked whenever one is needed, so that a change holds at once. */
  settings(): AudioCueSettings;
  speak(text: string): void;
  /** For what the runner may have switched off. */
  announce(text: string): void;
  updateRunNotification(state: 'running' | 'paused', force?: boolean): void;
  isTracking(): boolean;
  /** Fixes also come while the app isn't in front, though late. */
  isInBackground(): boolean;
  restartTracking(): Promise<void>;
  publish(change: LiveRunChange): void;
}

export type LiveRunChange = Partial<{
  accuracyM: number | null;
  center: RoutePoint;
  stats: LiveRunStats;
  splits: number[];
  route: RoutePoint[];
  stepIndex: number;
  phase: LiveRunPhase;
}>;

export interface LiveRun {
  state: LiveRunState;
  beginRun(afterCountdown?: boolean): void;
  handleFix(fix: Fix): void;
  /** Every second, and after every fix. */
  runTick(): void;
  pause(): void;
  resume(): Promise<void>;
  advanceStep(isSpoken?: boolean): void;
}

/** A fix that is less exact counts for nothing. */
const WORST_ACCURACY_M = 30;
const LEAST_STEP_M = 2;
const STANDING_MPS = 0.6;
/** Nobody runs faster: the fix has jumped. */
const FASTEST_MPS = 8;
const STILL_MS = 10_000;
/** Timers rest in the background. */
const SLEPT_MS = 5000;
/** Less is what two sources of fixes differ by. */
const SET_BACK_MS = 5000;
const RESUMES_AFTER_M = 15;
const WORST_ALTITUDE_ACCURACY_M = 12;
/** Less than this is the noise of the altitude, more than the other its error. */
const LEAST_CLIMB_M = 4;
const MOST_CLIMB_M = 30;
const MOST_ROUTE_POINTS = 6000;
const PACE_WINDOW_S = 45;
const PACE_TOLERANCE_S = 8;
const PACE_ALERT_EVERY_MS = 45_000;
const PUBLISH_EVERY_MS = 900;
const ALL_DONE = 'Session structure complete. Cool down and finish when ready.';

const distanceM = (from: Position, to: Position) => haversineM(from.lat, from.lon, to.lat, to.lon);
const rounded = (degrees: number) => Math.round(degrees * 100_000) / 100_000;

function cueOf({ label, paceLo, paceHi }: GuideSegment): string {
  if (!paceLo || !paceHi) return label;
  return `${label} at ${formatPaceBare(paceLo)} to ${formatPaceBare(paceHi)} per kilometer`;
}

/**
 * Turns location fixes into a run. It owns no timer: `runTick` is to be called every second while the run is on. A run
 * that the device has kept goes on from its `state`.
 */
export function createLiveRun(host: LiveRunHost, state = newLiveRunState()): LiveRun {
  const { settings, speak, announce, publish, updateRunNotification } = host;
  let isResuming = false;
  let lastTickMs = Infinity;
  /** While a fix is handled, it is the time of the fix: in the background they come late, and several at once. */
  let momentMs: number | null = null;
  /** From the time that a fix names to its arrival at the best of times. Its clock is not the phone's. */
  let leastDelayMs = Infinity;
  let lastTimestamp = 0;
  const now = () => momentMs ?? host.now();

  function momentOf({ timestamp }: Fix): number {
    const arrival = host.now();
    if (!timestamp) return arrival;
    // Fixes come one after another: an earlier time is that of a clock that was set back.
    if (timestamp < lastTimestamp - SET_BACK_MS) leastDelayMs = Infinity;
    lastTimestamp = timestamp;
    const delay = arrival - timestamp;
    leastDelayMs = Math.min(leastDelayMs, delay);
    return Math.max(state.startedAtMs, arrival - (delay - leastDelayMs));
  }

  const currentStep = () => currentStepOf(state);
  const progressOf = (step: GuideSegment) => stepProgress(step, state);

  function enter(phase: 'running' | 'paused', text: string): void {
    state.phase = phase;
    publish({ phase });
    updateRunNotification(phase, true);
    announce(text);
  }

  function endPause(): void {
    state.pausedTotalMs += Math.max(0, now() - state.pauseStartMs);
    // The pause may still be saved as one, when the runner doesn't wait for the location service.
    state.pauseStartMs = now();
    state.lastMoveMs = now();
    state.autoPaused = false;
    // A red light makes nobody slower.
    state.paceWindow = [];
  }

  function countTime(): void {
    state.elapsedS = Math.floor((now() - state.startedAtMs - state.pausedTotalMs) / 1000);
  }

  function publishStats(): void {
    state.lastPublishMs = now();
    // A fix tells of a moment that the runner may have seen pass already: for them the time never goes back.
    state.lastPublishedS = Math.max(state.lastPublishedS, state.elapsedS);
    publish({ stats: { ...statsOf(state), elapsedS: state.lastPublishedS } });
  }

  function advanceStep(isSpoken = true): void {
    state.stepIndex += 1;
    state.stepStart = { elapsed: state.elapsedS, distance: state.distanceM };
    publish({ stepIndex: state.stepIndex });
    if (isSpoken) speakStep();
  }

  function speakStep(): void {
    const step = currentStep();
    speak(step ? cueOf(step) : ALL_DONE);
  }

  function endTimeSteps(): void {
    const before = state.stepIndex;
    for (let step = currentStep(); step?.kind === 'time' && progressOf(step) >= step.target; step = currentStep()) {
      advanceStep(false);
    }
    if (state.stepIndex > before) speakStep();
  }

  function alertPace(): void {
    const step = currentStep();
    const { currentPace } = state;
    if (!step?.paceLo || !step.paceHi || !currentPace || !settings().paceAlerts) return;
    if (now() - state.lastPaceAlertMs < PACE_ALERT_EVERY_MS) return;
    const isFast = currentPace < step.paceLo - PACE_TOLERANCE_S;
    const isSlow = currentPace > step.paceHi + PACE_TOLERANCE_S;
    if (!isFast && !isSlow) return;
    state.lastPaceAlertMs = now();
    speak(
      isFast
        ? 'Ease off a little — you are ahead of target pace.'
        : 'Pick it up a little — you are behind target pace.',
    );
  }

  function runTick(): void {
    const hasSlept = host.now() - lastTickMs > SLEPT_MS;
    lastTickMs = host.now();
    if (state.phase !== 'running') return;
    // What happened meanwhile is still to come.
    if (hasSlept && momentMs === null && host.isInBackground()) state.lastMoveMs = now();
    countTime();
    if (settings().autoPause && state.distanceM > 0 && now() - state.lastMoveMs > STILL_MS) {
      state.autoPaused = true;
      state.pauseAnchor = state.lastPoint;
      state.pauseStartMs = now();
      publishStats();
      enter('paused', 'Auto paused.');
      return;
    }
    endTimeSteps();
    alertPace();
    if (state.elapsedS > state.lastPublishedS || now() - state.lastPublishMs >= PUBLISH_EVERY_MS) publishStats();
    updateRunNotification('running');
  }

  function countClimb(altitude: number): void {
    const climb = state.elevationBaseM === null ? 0 : altitude - state.elevationBaseM;
    if (climb >= LEAST_CLIMB_M) state.elevationGainM += Math.min(climb, MOST_CLIMB_M);
    // The base follows every descent; small rises add up over it.
    if (state.elevationBaseM === null || climb < 0 || climb >= LEAST_CLIMB_M) state.elevationBaseM = altitude;
  }

  function extendRoute([lat, lon]: RoutePoint): void {
    const last = state.lastRoutePoint;
    if (last && haversineM(last[0], last[1], lat, lon) < state.routeSpacingM) return;
    state.lastRoutePoint = [lat, lon];
    state.route.push([rounded(lat), rounded(lon)]);
    if (state.route.length > MOST_ROUTE_POINTS) {
      const end = state.route.length - 1;
      state.route = state.route.filter((_, index) => index % 2 === 0 || index === end);
      state.routeSpacingM *= 2;
      state.lastRoutePoint = null;
    }
    if (state.route.length % 3 === 0) publish({ route: [...state.route] });
  }

  function measurePace(): void {
    const t = now() / 1000;
    state.paceWindow.push({ t, d: state.distanceM });
    state.paceWindow = state.paceWindow.filter((entry) => entry.t >= t - PACE_WINDOW_S);
    const oldest = state.paceWindow[0]!;
    const metres = state.distanceM - oldest.d;
    const seconds = t - oldest.t;
    state.currentPace = metres > 5 && seconds > 5 ? (seconds / metres) * 1000 : null;
  }

  function countSplits(): void {
    const km = Math.floor(state.distanceM / 1000);
    const passed = km - state.lastSplit.km;
    if (passed <= 0) return;
    const each = (state.elapsedS - state.lastSplit.elapsed) / passed;
    state.lastSplit = { km, elapsed: state.elapsedS };
    state.splits = [...state.splits, ...Array<number>(passed).fill(Math.round(each * 10) / 10)];
    publish({ splits: state.splits });
  }

  function speakDistance(metres: number): void {
    const interval = settings().feedbackKm * 1000;
    const m = Math.floor(state.distanceM / interval) * interval;
    // The interval may have changed since the last update, which then stands at none of its marks.
    if (state.distanceM - metres >= m) return;
    const pace = (state.elapsedS - state.lastCue.elapsed) / ((m - state.lastCue.m) / 1000);
    state.lastCue = { m, elapsed: state.elapsedS };
    if (!settings().splits) return;
    const distance = m % 1000 === 0 ? `Kilometer ${m / 1000}` : `${kilometresBare(m, 1)} kilometers`;
    speak(`${distance}. ${formatPaceBare(pace)} per kilometer.`);
  }

  function moveOn({ coords }: Fix, metres: number, ts: number): void {
    const { latitude, longitude, accuracy, altitude, altitudeAccuracy } = coords;
    state.distanceM += metres;
    state.lastMoveMs = now();
    if (typeof altitude === 'number' && (altitudeAccuracy ?? 0) <= WORST_ALTITUDE_ACCURACY_M) {
      countClimb(altitude);
      state.elevationSamples = pushElevationSample(state.elevationSamples, state.distanceM, altitude);
    }
    extendRoute(state.smoother.push(latitude, longitude, accuracy ?? WORST_ACCURACY_M, ts));
    measurePace();
    countSplits();
    speakDistance(metres);
    const step = currentStep();
    if (step?.kind === 'distance' && progressOf(step) >= step.target) advanceStep();
  }

  /** A pause that began by itself ends once the runner is far enough away. The way there isn't counted. */
  function watchAutoPause(here: Position): void {
    if (!state.pauseAnchor) {
      // It began before any fix was good enough.
      state.pauseAnchor = here;
    } else if (distanceM(state.pauseAnchor, here) >= RESUMES_AFTER_M) {
      endPause();
      enter('running', 'Resuming.');
    }
  }

  function handleFix(fix: Fix): void {
    momentMs = momentOf(fix);
    try {
      takeFix(fix);
    } finally {
      momentMs = null;
    }
  }

  function takeFix(fix: Fix): void {
    const { latitude, longitude, accuracy, speed } = fix.coords;
    const here = { lat: latitude, lon: longitude };
    const ts = fix.timestamp || now();
    const anchorHere = () => {
      state.lastPoint = here;
      state.lastFixTs = ts;
    };
    publish({ accuracyM: accuracy ?? null, center: [latitude, longitude] });
    if ((accuracy ?? 0) > WORST_ACCURACY_M) {
      // Who can't be seen isn't standing still.
      state.lastMoveMs = now();
      return runTick();
    }
    if (state.phase === 'paused' && state.autoPaused) {
      watchAutoPause(here);
      return anchorHere();
    }
    if (state.phase !== 'running') return;
    // No timer may have counted since the last one.
    countTime();

    if (state.lastPoint) {
      const metres = distanceM(state.lastPoint, here);
      const isStanding =
        typeof speed === 'number' && speed >= 0 && speed < STANDING_MPS && metres < (accuracy ?? WORST_ACCURACY_M);
      // The anchor stays, so that small steps add up.
      if (metres < LEAST_STEP_M || isStanding) return runTick();
      const seconds = (ts - state.lastFixTs) / 1000;
      const isJump = seconds > 0 && metres / seconds > FASTEST_MPS;
      if (!isJump) moveOn(fix, metres, ts);
    }
    anchorHere();
    runTick();
  }

  return {
    state,
    handleFix,
    runTick,
    advanceStep,

    beginRun(afterCountdown = false) {
      state.smoother.reset();
      state.routeSpacingM = 5;
      state.startedAtMs = now();
      state.pausedTotalMs = 0;
      state.lastMoveMs = now();
      state.autoPaused = false;
      state.lastCue = { m: 0, elapsed: 0 };
      state.stepStart = { elapsed: 0, distance: 0 };
      state.phase = 'running';
      publish({ phase: 'running' });
      updateRunNotification('running', true);
      const step = currentStep();
      if (step) speak(`Starting session. ${step.label}.`);
      // After a countdown, "Go!" has said it.
      else if (!afterCountdown) announce('Run started.');
    },

    pause() {
      if (state.phase !== 'running') return;
      state.autoPaused = false;
      state.pauseStartMs = now();
      enter('paused', 'Paused.');
    },

    async resume() {
      if (state.phase !== 'paused' || isResuming) return;
      endPause();
      state.lastPoint = null;
      state.smoother.reset();
      if (!host.isTracking()) {
        isResuming = true;
        // Without fixes, the clock still runs.
        await host.restartTracking().catch(() => {});
        isResuming = false;
        // Saved or left meanwhile.
        if ((state.phase as LiveRunPhase) !== 'paused') return;
        state.lastMoveMs = now();
      }
      enter('running', 'Resuming.');
    },
  };
}
