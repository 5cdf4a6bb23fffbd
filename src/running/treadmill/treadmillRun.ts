/*
 * Keeps one treadmill run in a store: its phase, its figures and the actions of its screen. A
 * `TreadmillSession` does the reckoning; a tick each second hands it the time, copies its figures
 * into the state, lets the voice speak and has the keeper store the run on the device. `open`
 * comes first and looks for an interrupted run, and `start` does nothing until that is done. From
 * then on the phase goes between 'running' and 'paused', and through 'saving' to the end or, if
 * that fails, back to 'paused'.
 */
import { createContext, useContext } from 'react';

import { createScreenStore } from '@/core/accountStore';
import { logFailure } from '@/core/logFailure';
import { keepAwake } from '@/native/keepAwake';
import { lifecycle } from '@/native/lifecycle';

import { startCountdown } from '../cues/countdown';
import { useAudioCuesStore } from '../cues/store';
import { createVoice } from '../cues/voice';
import { formatPaceBare } from '../format';
import { useRunningStore } from '../store';
import { buildGuide, type GuideSegment } from '../tracking/guide';
import { stepsOf, type RunKind } from '../tracking/runKind';
import { createSteadyClock } from '../tracking/steadyClock';
import type { ChoosesRun } from '../tracking/useChosenRun';
import type { EndsRun } from '../tracking/useRunEnd';
import { createRunKeeper, type KeptRun, type RunKeeper } from '../unsaved/keptRun';
import { findRunToGoOn } from '../unsaved/store';
import { bandOf, cueOf, middleOf, toBeltSpeed } from './beltSpeed';
import { treadmillRequest, type KeptTreadmillRun } from './treadmillRequest';
import { TreadmillSession, type TreadmillTick } from './treadmillSession';

interface TreadmillState extends RunKind {
  /** An interrupted run has been looked for: until then it isn't known what the screen shows. */
  isReady: boolean;
  /**
   * Stays 'saving' after a successful save; it is `isOver` that tells the end.
   */
  phase: 'idle' | 'running' | 'paused' | 'saving';
  /** As of the last tick. */
  distanceM: number;
  elapsedS: number;
  /** Of the current segment, from 0 to 1. */
  progress: number;
  guide: readonly GuideSegment[];
  stepIndex: number;
  speedKmh: number;
  isVoiceOn: boolean;
  /** Being said before the start. */
  countdownValue: number | null;
  /** The runner is asked whether the run is over. */
  isFinishing: boolean;
  /** From 1 to 10. */
  effort: number | null;
  /** Kilometres on the treadmill's own display, as they were typed. */
  consoleText: string;
  /** A try to save it has failed. */
  isUnsaved: boolean;
  /** The run was saved, discarded or put aside: the screen may be left. */
  isOver: boolean;
}

/**
 * `save` and `putAside` are left out of `EndsRun` and declared anew because here they take the
 * console's distance.
 */
interface TreadmillActions extends ChoosesRun, Omit<EndsRun, 'save' | 'putAside'> {
  /** The screen is there. Gives what its closing ends. */
  open(): () => void;
  switchVoice(): void;
  start(): void;
  setSpeed(kmh: number): void;
  pause(): void;
  resume(): void;
  /** Stops the clock and asks whether the run is over. */
  finish(): void;
  rate(effort: number): void;
  typeConsole(text: string): void;
  /** With the distance that the treadmill itself shows, if the runner has typed one. */
  save(consoleM: number | null): ReturnType<EndsRun['save']>;
  putAside(consoleM: number | null): void;
}

const nothingYet: TreadmillState = {
  day: null,
  planDay: null,
  quickWorkout: null,
  mode: 'run',
  isReady: false,
  phase: 'idle',
  distanceM: 0,
  elapsedS: 0,
  progress: 0,
  guide: [],
  stepIndex: 0,
  speedKmh: 9,
  isVoiceOn: true,
  countdownValue: null,
  isFinishing: false,
  effort: null,
  consoleText: '',
  isUnsaved: false,
  isOver: false,
};

const ALL_DONE = 'Session structure complete. Cool down and finish when ready.';

/** From the start until the run is over: leaving the screen would interrupt it. */
export const isUnderWay = ({ phase, isOver }: Pick<TreadmillState, 'phase' | 'isOver'>): boolean =>
  !isOver && (phase === 'running' || phase === 'paused');

/** One run on a treadmill: what its screen shows, and everything that the phone does for it. */
export const createTreadmillRun = () =>
  createScreenStore<TreadmillState, TreadmillActions>(nothingYet, ({ get, set }) => {
    const voice = createVoice();
    // The clock for everything the session is told. It is replaced when a run is restored, so read
    // it through this variable and don't hold on to the function.
    let now = createSteadyClock();
    let session: TreadmillSession | undefined;
    let keeper: RunKeeper | undefined;
    // True from the tap on start until the run begins. The phase is still 'idle' then, so a second
    // tap would otherwise start a second countdown.
    let isStarting = false;
    let isClosed = false;
    let ticking: ReturnType<typeof setInterval> | undefined;
    let stopCountdown = () => {};

    // Copies the session's figures into the state. The session changes in place, so the screen
    // learns nothing of it before this is called.
    const show = () => {
      if (!session) return;
      const { distanceM, elapsedS, segProgress: progress, guideIdx: stepIndex } = session;
      set({ distanceM, elapsedS, progress, stepIndex });
    };
    // The way into each new phase. The old interval is cleared first, so two can't run side by
    // side, and the keeper stores the run with the phase already changed.
    const enter = (phase: TreadmillState['phase']) => {
      clearInterval(ticking);
      if (phase === 'running') ticking = setInterval(tick, 1000);
      set({ phase });
      show();
      keeper?.keep();
    };

    function announceProgress({ advanced, crossedSplits }: TreadmillTick): void {
      if (!session) return;
      const segment = session.guide[session.guideIdx];
      // The session has already moved on, so this is the segment that begins. Past the last one
      // there is none, and the end of the guide is announced instead.
      if (advanced > 0) voice.speak(segment ? cueOf(segment) : ALL_DONE);
      // A late tick may have crossed several kilometres. Just the last is spoken, though all of
      // them are in the session.
      if (crossedSplits.length > 0 && useAudioCuesStore.getState().splits) {
        voice.speak(`Kilometer ${session.splitAnchor.km}. ${formatPaceBare(crossedSplits.at(-1))} per kilometer.`);
      }
    }
    // Also called outside the interval, on return to the foreground and before a pause, hence the
    // check of the phase. The session gets the time and not a count of ticks, so a late one loses
    // nothing.
    function tick(): void {
      if (get().phase !== 'running' || !session) return;
      announceProgress(session.tick(now()));
      show();
      keeper?.keepOnTheWay();
    }

    // The callback reads state and session when the keeper asks, so it gives the run as it is by
    // then. The session has to exist before a keeper is created.
    const createKeeper = (found?: KeptRun<KeptTreadmillRun>) =>
      createRunKeeper(
        'treadmill',
        () => {
          const { day, planDay, quickWorkout, mode, effort, consoleText } = get();
          return { kind: { day, planDay, quickWorkout, mode }, session: session!, effort, consoleText };
        },
        found,
      );

    async function findInterruptedRun(): Promise<void> {
      const kept = await findRunToGoOn<KeptTreadmillRun>('treadmill');
      // The screen may have closed during the search. Going on would create a keeper that nobody
      // closes any more.
      if (isClosed) return;
      if (kept) {
        const { kind, effort, consoleText } = kept.run;
        session = TreadmillSession.restore(kept.run.session);
        // The clock goes on from the moment at which the restored session was paused, whatever the
        // phone's time says now.
        now = createSteadyClock(session.pauseStartMs);
        const speedKmh = toBeltSpeed(session.speedKmh);
        set({ ...kind, effort, consoleText, guide: session.guide, speedKmh, isUnsaved: kept.tried.length > 0 });
        keeper = createKeeper(kept);
        // Comes back paused even if it was running, so the runner decides when time counts again.
        enter('paused');
      }
      set({ isReady: true });
    }

    function begin(): void {
      isStarting = false;
      // Read after the countdown, so a speed set or a plan found during it still counts.
      const { guide, speedKmh } = get();
      session = new TreadmillSession(guide, speedKmh, now());
      keeper = createKeeper();
      set({ countdownValue: null });
      enter('running');
      const [first] = guide;
      if (first) voice.speak(`Starting session. ${cueOf(first)}.`);
      else voice.announce('Run started.');
    }
    function pause(): void {
      if (get().phase !== 'running') return;
      // A kilometre that has just ended counts, also when the run ends with it.
      tick();
      session?.pause(now());
      enter('paused');
    }
    // Does nothing before the start, while saving or after the end. If the run is already paused,
    // `pause` returns early and just the question is asked.
    function finish(): void {
      if (!isUnderWay(get())) return;
      pause();
      set({ isFinishing: true });
    }

    return {
      open() {
        const mayGoDark = keepAwake();
        void useAudioCuesStore.getState().load();
        void findInterruptedRun();
        // What was missed in the background is made up for at once.
        const stopFollowing = lifecycle.subscribe((state) => {
          if (state === 'active') tick();
        });
        return () => {
          // Tells a search that is still under way to drop its result.
          isClosed = true;
          clearInterval(ticking);
          stopCountdown();
          stopFollowing();
          voice.stop();
          mayGoDark();
          keeper?.close();
        };
      },

      // Before the start alone, as a session keeps the guide it began with. The kind is merged
      // into the state first, since the steps are derived from the whole of it.
      plan(kind) {
        if (get().phase !== 'idle') return;
        set(kind);
        const guide = buildGuide(stepsOf(get()));
        const band = bandOf(guide[0]);
        // Suggests the middle of the first segment's speeds: 9 to 10 km/h gives 9.5. Without such
        // a band the speed stays as it was.
        set({ guide, speedKmh: band ? middleOf(band) : get().speedKmh });
      },
      // The plan may arrive late. Before the start it brings its guide along; afterwards it just
      // names the day that the run belongs to, and one already chosen isn't replaced.
      recognize(day, planDay) {
        if (get().day !== day) return;
        if (get().phase === 'idle') get().plan({ planDay });
        else if (!get().planDay) set({ planDay });
      },
      switchVoice() {
        voice.turn(!get().isVoiceOn);
        set({ isVoiceOn: !get().isVoiceOn });
      },

      start() {
        if (isStarting || get().phase !== 'idle' || !get().isReady) return;
        isStarting = true;
        stopCountdown = startCountdown(voice, useAudioCuesStore.getState().countdownS, {
          onCount: (countdownValue) => set({ countdownValue }),
          onGo: begin,
        });
      },
      // Session and state get the same rounded and limited speed. Before the start there is no
      // session, and `begin` hands over the speed from the state.
      setSpeed(kmh) {
        const speedKmh = toBeltSpeed(kmh);
        session?.setSpeed(speedKmh, now());
        set({ speedKmh });
      },
      pause() {
        if (get().phase !== 'running') return;
        pause();
        voice.announce('Paused.');
      },
      resume() {
        if (get().phase !== 'paused') return;
        session?.resume(now());
        // By the end the treadmill shows another distance than the one that may have been typed.
        set({ isFinishing: false, consoleText: '' });
        enter('running');
        voice.announce('Resuming.');
      },
      finish,
      remindOfRun() {
        finish();
        voice.speak('Run still in progress. Finish or keep going.');
      },
      // The same number again takes the rating back: 7 and then 7 gives null.
      rate(effort) {
        set({ effort: get().effort === effort ? null : effort });
        keeper?.keep();
      },
      typeConsole(consoleText) {
        set({ consoleText });
        keeper?.keep();
      },

      async save(consoleM) {
        // 'saving' isn't under way, so a second tap during a save ends here with null.
        if (!session || !keeper || !isUnderWay(get())) return null;
        // The clock stops before the request is built, as a save needn't come after `finish`.
        session.pause(now());
        enter('saving');
        const request = treadmillRequest(get(), session, { consoleM, effort: get().effort });
        try {
          const result = await keeper.save(request);
          set({ isOver: true });
          voice.announce('Run saved. Great work.');
          // The celebration doesn't wait for the plan.
          const { fetchPlan } = useRunningStore.getState();
          fetchPlan().catch((error: unknown) => logFailure('The plan could not be loaded', error));
          return { ...result, request };
        } catch (error) {
          // Back to 'paused', so the run can be resumed, saved again or put aside. The keeper
          // stays the same, and with it the key under which the next try is sent. The error goes
          // on to the caller.
          set({ isFinishing: false, isUnsaved: true });
          enter('paused');
          throw error;
        }
      },
      discard() {
        if (!isUnderWay(get())) return;
        // Set before the keeper is called, so a second tap finds the run no longer under way.
        set({ isOver: true });
        keeper?.forget();
      },
      putAside(consoleM) {
        if (!session || !keeper || !isUnderWay(get())) return;
        set({ isOver: true });
        // Not waited for: the screen may be left at once.
        void keeper.putAside(treadmillRequest(get(), session, { consoleM, effort: get().effort }));
      },
    };
  });

type TreadmillRun = ReturnType<typeof createTreadmillRun>;
export const TreadmillRunContext = createContext<TreadmillRun | null>(null);

/**
 * Gives the store itself, for calling actions without following the state. Outside the provider it
 * throws, rather than let a part work on no run.
 */
export function useTreadmillRunStore(): TreadmillRun {
  const run = useContext(TreadmillRunContext);
  if (!run) throw new Error('This belongs onto the screen of a treadmill run.');
  return run;
}

export const useTreadmillRun = <Selected>(select: (run: TreadmillState & TreadmillActions) => Selected): Selected =>
  useTreadmillRunStore()(select);
