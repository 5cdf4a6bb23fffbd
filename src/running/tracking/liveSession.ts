import { createContext, useContext } from 'react';

import { createScreenStore } from '@/core/accountStore';
import { logFailure } from '@/core/logFailure';
import { lifecycle } from '@/native/lifecycle';
import { location } from '@/native/location';
import type { Fix } from '@/native/location/types';
import { color } from '@/shell/theme';

import { startCountdown } from '../cues/countdown';
import { useAudioCuesStore } from '../cues/store';
import { createVoice } from '../cues/voice';
import type { QuickWorkout } from '../quickWorkouts';
import type { RoutePoint } from '@/core/route';
import { useRunningStore } from '../store';
import { createRunKeeper, type KeptRun, type RunKeeper } from '../unsaved/keptRun';
import { findRunToGoOn } from '../unsaved/store';
import { buildGuide, type GuideSegment } from './guide';
import { continueKeptRun, keepableRun, pausedRun, shownOf, type KeptLiveRun } from './keptLiveRun';
import { createLiveRun } from './liveRun';
import type { LiveRunPhase, LiveRunState, LiveRunStats } from './liveRunState';
import { chooseMode, createLocating, type LocatingMode } from './locating';
import { previewLocation } from './locationPreview';
import { isWalk, labelOf, stepsOf, type RunKind } from './runKind';
import { createRunNotice, noticeBody } from './runNotice';
import { gpsRunRequest } from './runRequest';
import { createSteadyClock } from './steadyClock';
import type { ChoosesRun } from './useChosenRun';
import type { EndsRun } from './useRunEnd';

interface LiveSessionState extends RunKind {
  /** A run that was interrupted has been looked for: until then it isn't known what the screen shows. */
  isReady: boolean;
  permission: 'pending' | 'granted' | 'denied';
  phase: LiveRunPhase;
  /** Metres. */
  accuracyM: number | null;
  center: RoutePoint | null;
  stats: LiveRunStats;
  splits: number[];
  route: readonly RoutePoint[];
  guide: readonly GuideSegment[];
  stepIndex: number;
  isVoiceOn: boolean;
  /** The start was tapped. */
  isStarting: boolean;
  /** Being said before the start. */
  countdownValue: number | null;
  /**
   * The run as it was when "Finish" was tapped, while the runner is asked whether it is over. If it is, this is what counts;
   * if not, the run has gone on all the while.
   */
  atFinish: LiveRunState | null;
  /** From 1 to 10. */
  effort: number | null;
  /** A try to save it has failed. */
  isUnsaved: boolean;
  /** The run was saved, discarded or put aside: the screen may be left. */
  isOver: boolean;
}

interface LiveSessionActions extends ChoosesRun, EndsRun {
  /** The run's first screen is there. Gives what ends everything that is done for the run. */
  open(): () => void;
  /** Its screen has gone without anybody leaving it, and the phone still tells where the runner is. */
  goesOnWithoutScreen(): boolean;
  pickQuickWorkout(workout: QuickWorkout): void;
  /** Somebody who refused to be located wants to allow it. */
  allowLocation(): Promise<boolean>;
  switchVoice(): void;
  /** Rejects when the phone can't be located. */
  start(): Promise<void>;
  pause(): void;
  resume(): void;
  finish(): void;
  goOn(): void;
  rate(effort: number): void;
}

const nothingYet: LiveSessionState = {
  day: null,
  planDay: null,
  quickWorkout: null,
  mode: 'run',
  isReady: false,
  permission: 'pending',
  phase: 'idle',
  accuracyM: null,
  center: null,
  stats: { distanceM: 0, elapsedS: 0, currentPace: null, guideProgress: 0 },
  splits: [],
  route: [],
  guide: [],
  stepIndex: 0,
  isVoiceOn: true,
  isStarting: false,
  countdownValue: null,
  atFinish: null,
  effort: null,
  isUnsaved: false,
  isOver: false,
};

/** From the start until the run is over: leaving the screen would interrupt it. */
export const isUnderWay = ({ phase, isOver }: Pick<LiveSessionState, 'phase' | 'isOver'>): boolean =>
  !isOver && (phase === 'running' || phase === 'paused');

/** One live run: what its screen shows, and everything that the phone does for it. */
export const createLiveSession = () =>
  createScreenStore<LiveSessionState, LiveSessionActions>(nothingYet, ({ get, set, isCurrent }) => {
    const voice = createVoice();
    let now = createSteadyClock();
    let keeper: RunKeeper | undefined;
    let isClosed = false;
    let ticking: ReturnType<typeof setInterval> | undefined;
    let stopCountdown = () => {};
    let endPreview = () => {};

    const locating = createLocating((fix) => takeFix(fix));
    const notify = createRunNotice(() => now());
    const startLocating = (mode: LocatingMode) =>
      locating.start(mode, {
        title: `${labelOf(get())} in progress`,
        body: noticeBody({ distanceM: 0, elapsedS: 0, guide: [], stepIndex: 0 }),
        color: color.accent,
      });
    const restartLocating = async () => startLocating(await chooseMode());

    const host: Parameters<typeof createLiveRun>[0] = {
      now: () => now(),
      settings: useAudioCuesStore.getState,
      speak: (text) => voice.speak(text),
      announce: (text) => voice.announce(text),
      updateRunNotification(state, force) {
        if (locating.isInBackground()) void notify(labelOf(get()), run.state, state, force);
      },
      isTracking: locating.isActive,
      isInBackground: locating.isInBackground,
      restartTracking: restartLocating,
      publish(change) {
        set(change);
        if (change.phase) enterPhase(change.phase);
      },
    };
    let run = createLiveRun(host);

    const createKeeper = (found?: KeptRun<KeptLiveRun>) =>
      createRunKeeper('live', () => keepableRun(get(), run.state, now()), found);

    function enterPhase(phase: LiveRunPhase): void {
      clearInterval(ticking);
      if (phase === 'running') ticking = setInterval(tick, 1000);
      keeper?.keep();
    }
    function tick(): void {
      run.runTick();
      keeper?.keepOnTheWay();
    }
    // The phone's timers may rest while the app is in the background; the fixes come all the same.
    function takeFix(fix: Fix): void {
      run.handleFix(fix);
      keeper?.keepOnTheWay();
    }

    function permit(isGranted: boolean): boolean {
      if (isClosed) return false;
      set({ permission: isGranted ? 'granted' : 'denied' });
      endPreview();
      if (isGranted && get().phase === 'idle') {
        endPreview = previewLocation(({ coords: { latitude, longitude, accuracy = null } }) =>
          set({ accuracyM: accuracy, center: [latitude, longitude] }),
        );
      }
      // A run that an earlier app began goes on before anybody is asked.
      if (isGranted && get().phase === 'running' && !locating.isActive()) void restartLocating().catch(() => {});
      return isGranted;
    }
    const askWith = async (ask: () => Promise<boolean>) => permit(await ask().catch(() => false));
    const requestPermission = () => askWith(() => location.requestPermission('exact'));

    const choose = (kind: Partial<RunKind>) => {
      set(kind);
      set({ guide: buildGuide(stepsOf(get())) });
    };
    const isOpenToChange = () => get().phase === 'idle' && !get().isStarting;

    async function findInterruptedRun(): Promise<void> {
      const kept = await findRunToGoOn<KeptLiveRun>('live');
      if (isClosed) return;
      if (kept) {
        endPreview();
        now = createSteadyClock(kept.run.at);
        const { kind, state, shown } = continueKeptRun(kept.run);
        run = createLiveRun(host, state);
        keeper = createKeeper(kept);
        set({ ...kind, ...shown, isUnsaved: kept.tried.length > 0 });
      }
      set({ isReady: true });
    }

    const ask = (atFinish: LiveRunState | null) => {
      set({ atFinish });
      keeper?.keep();
    };
    function finish(): void {
      if (isUnderWay(get()) && !get().atFinish) ask(pausedRun(run.state, now()));
    }
    /** The run has been over since "Finish" was tapped: what came after it goes. */
    function end(): void {
      Object.assign(run.state, get().atFinish ?? pausedRun(run.state, now()));
      set({ ...shownOf(run.state), atFinish: null });
      locating.stop();
    }

    async function launch(located: Promise<void>, afterCountdown: boolean): Promise<void> {
      try {
        await located;
      } catch (error) {
        if (!isClosed) throw error;
      } finally {
        set({ isStarting: false, countdownValue: null });
      }
      if (isClosed) return;
      endPreview();
      run.state.guide = get().guide;
      keeper = createKeeper();
      run.beginRun(afterCountdown);
    }

    return {
      open() {
        void useAudioCuesStore.getState().load();
        void findInterruptedRun();
        location
          .hasPermission('exact')
          .catch(() => false)
          .then((isGranted) => (isGranted ? permit(true) : requestPermission()))
          .catch((error: unknown) => console.error('The position could not be asked for', error));
        const stopFollowing = lifecycle.subscribe((state) => {
          if (state !== 'active') return;
          // What was missed in the background is made up for at once.
          tick();
          // The phone's settings may have been the reason to leave.
          if (get().permission === 'denied') void askWith(() => location.hasPermission('exact'));
        });
        return () => {
          isClosed = true;
          clearInterval(ticking);
          stopCountdown();
          stopFollowing();
          endPreview();
          locating.stop();
          voice.stop();
          keeper?.close();
        };
      },
      goesOnWithoutScreen: () =>
        isCurrent() && isUnderWay(get()) && locating.isInBackground() && lifecycle.current() !== 'active',

      plan(kind) {
        if (isOpenToChange()) choose(kind);
      },
      recognize(day, planDay) {
        if (get().day !== day) return;
        if (get().phase === 'idle') choose({ planDay });
        else if (!get().planDay) set({ planDay });
      },
      pickQuickWorkout(workout) {
        const isChosen = get().quickWorkout?.key === workout.key;
        get().plan({ quickWorkout: isChosen ? null : workout, mode: 'run' });
      },
      allowLocation: () => askWith(() => location.allow('exact')),
      switchVoice() {
        voice.turn(!get().isVoiceOn);
        set({ isVoiceOn: !get().isVoiceOn });
      },

      async start() {
        if (!isOpenToChange()) return;
        set({ isStarting: true });
        if (get().permission !== 'granted' && !(await requestPermission())) return set({ isStarting: false });
        const mode = await chooseMode();
        if (isClosed) return;
        const located = startLocating(mode);
        // Its failure counts after the countdown.
        located.catch(() => {});
        const { countdownS } = useAudioCuesStore.getState();
        await new Promise<void>((resolve) => {
          stopCountdown = startCountdown(voice, countdownS, {
            onCount: (countdownValue) => set({ countdownValue }),
            onGo: resolve,
          });
        });
        await launch(located, countdownS > 0);
      },

      pause: () => run.pause(),
      resume: () => void run.resume(),
      finish,
      goOn: () => ask(null),
      rate(effort) {
        set({ effort: get().effort === effort ? null : effort });
        keeper?.keep();
      },

      async save() {
        const { state } = run;
        if (!keeper || !isUnderWay(get())) return null;
        end();
        const enter = (phase: 'saving' | 'paused') => {
          state.phase = phase;
          host.publish({ phase });
        };
        enter('saving');
        const request = gpsRunRequest(get(), state, get().effort);
        try {
          const result = await keeper.save(request);
          set({ isOver: true });
          voice.announce(`${isWalk(get()) ? 'Walk' : 'Run'} saved. Great work.`);
          // The celebration doesn't wait for the plan.
          const { fetchPlan } = useRunningStore.getState();
          fetchPlan().catch((error: unknown) => logFailure('The plan could not be loaded', error));
          return { ...result, request };
        } catch (error) {
          enter('paused');
          set({ isUnsaved: true });
          throw error;
        }
      },
      discard() {
        if (!isUnderWay(get())) return;
        set({ isOver: true });
        keeper?.forget();
        locating.stop();
      },
      putAside() {
        if (!keeper || !isUnderWay(get())) return;
        end();
        set({ isOver: true });
        void keeper.putAside(gpsRunRequest(get(), run.state, get().effort));
      },
      remindOfRun() {
        finish();
        voice.speak('Run still in progress. Finish or keep going.');
      },
    };
  });

export type LiveSession = ReturnType<typeof createLiveSession>;
export const LiveSessionContext = createContext<LiveSession | null>(null);

export function useLiveSessionStore(): LiveSession {
  const session = useContext(LiveSessionContext);
  if (!session) throw new Error('This belongs onto the screen of a live run.');
  return session;
}

export const useLiveSession = <Selected>(
  select: (session: LiveSessionState & LiveSessionActions) => Selected,
): Selected => useLiveSessionStore()(select);
