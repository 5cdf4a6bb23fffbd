import { createScreenStore } from '@/core/accountStore';
import { ApiRequestError } from '@/core/api/client';
import { isGone } from '@/core/api/deleteAt';
import { serverNow } from '@/core/api/serverClock';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { logFailure } from '@/core/logFailure';
import { alsoChanges } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';
import { reuseEqual } from '@/core/reuseEqual';

import type { LiveSession, SessionExerciseChanges } from '../sessionRecords';
import { useCoachingStore } from '../store';
import { withExerciseChanges, type ExerciseTarget } from '../sync/sessionChanges';
import { queueExerciseDelete, queueExerciseUpdate } from '../sync/sessionEdits';
import { changeExercise, withoutSets, withSet } from './changes';
import { restsAfter, type Rests } from './rests';

type Shown = LiveSession | null;

interface LiveState {
  /** As the server has it, with what is on its way there. Null before the first answer. */
  session: Shown;
  /** Why there is no session to show. */
  failure: 'unreachable' | 'missing' | null;
  rests: Rests;
  /** A set, an exercise or a restart is on its way to the server. Further sets have to wait. */
  isPending: boolean;
  /** What the coach did and the server didn't take. */
  notice: string | null;
  /** Goes up with each restart. */
  round: number;
}

export interface SetValues {
  reps: number;
  weightKg: number;
}

export interface LiveActions {
  /** Asks for the session, and starts it for a coach whose appointment has come. Never rejects. */
  follow(): Promise<void>;
  /** After a failure: shows that it tries again. */
  retry(): Promise<void>;
  /** Null takes the set back. */
  logSet(exerciseId: string, setNumber: number, done: SetValues | null): Promise<void>;
  changeSetCount(exerciseId: string, step: 1 | -1): void;
  addExercise(exerciseId: string): Promise<void>;
  /** Clears all sets and starts the clock anew. This and `end` reject when it fails. */
  restart(): Promise<void>;
  end(): Promise<void>;
  extendRest(exerciseId: string): void;
  endRest(exerciseId: string): void;
  forgetNotice(): void;
}

const EXTRA_REST_SEC = 30;

/** The same for all, so that they reach the server one after another. */
const subject = 'session';
const unchanged = (shown: Shown) => shown;

/** A refusal will be repeated, while a lost connection comes back. */
const isRefused = (error: unknown) =>
  error instanceof ApiRequestError && error.response !== undefined && error.response.status < 500;

/** What is as it was stays the same object, so that an answer without news draws nothing. */
function reused(before: Shown, answer: LiveSession): LiveSession {
  const next = { ...answer, exercises: reuseEqual(before?.exercises, [...answer.exercises]) };
  return before && JSON.stringify(before) === JSON.stringify(next) ? before : next;
}

/** The coach's edits that wait for the server, made here or in the schedule. */
function queuedEdits(id: string) {
  type Update = ExerciseTarget & { payload: SessionExerciseChanges };
  return [
    alsoChanges<Shown, Update, unknown>(queueExerciseUpdate, {
      change: (shown, { sessionId, exerciseId, payload }, entry) =>
        shown && sessionId === id && !isGivenUp(entry)
          ? changeExercise(shown, exerciseId, (exercise) => withExerciseChanges(exercise, payload))
          : shown,
    }),
    alsoChanges<Shown, ExerciseTarget, unknown>(queueExerciseDelete, {
      change: (shown, { sessionId, exerciseId }, entry) =>
        shown && sessionId === id && !isGivenUp(entry) ? changeExercise(shown, exerciseId, () => null) : shown,
    }),
  ];
}

/** One session while it takes place, as the coach's or the client's phone follows it. For one screen. */
export const createLiveSession = (id: string) =>
  createScreenStore<LiveState, LiveActions>(
    { session: null, failure: null, rests: {}, isPending: false, notice: null, round: 0 },
    ({ get, set, isCurrent }) => {
      const coaching = useCoachingStore.getState;
      const display = (session: Shown) =>
        set((state) =>
          session === state.session
            ? state
            : { session, rests: restsAfter(state.rests, state.session, session, Date.now()) },
        );
      const copy = createEditedCopy<Shown>(null, display, { isCurrent, actions: queuedEdits(id) });

      let asked = 0;
      let newest = 0;
      const ask = async () => {
        const number = ++asked;
        return { number, session: await coaching().getLiveSession(id) };
      };
      const load = async () => {
        try {
          // Each question has a name of its own, so that none waits for one that hangs. The older answer is dropped.
          await copy.read({ name: `${asked}`, subject, ask }, (saved, { number, session }) => {
            if (number < newest) return saved;
            newest = number;
            return reused(saved, session);
          });
          copy.show();
          if (get().failure) set({ failure: null });
        } catch (error) {
          logFailure('Failed to load the live session', error);
          const isMissing = isGone(error);
          if (get().session && !isMissing) return;
          // The coach has deleted it: whoever follows it mustn't go on waiting for the next set.
          copy.update(() => null);
          copy.show();
          set({ failure: isMissing ? 'missing' : 'unreachable' });
        }
      };

      let mayStart = true;
      const startIfDue = async () => {
        const { session } = get();
        if (!mayStart || session?.viewerRole !== 'coach' || session.status !== 'upcoming') return;
        mayStart = false;
        try {
          const save = () => coaching().startLiveSession(id);
          await copy.edit({ subject, change: unchanged, save, accept: unchanged });
          await load();
        } catch (error) {
          // The next answer that still says "upcoming" makes up for it.
          mayStart = !isRefused(error);
          logFailure('Failed to start the session', error);
        }
      };

      const follow = async () => {
        await load();
        await startIfDue();
      };

      let pending = 0;
      const whilePending = async (work: () => Promise<unknown>) => {
        pending += 1;
        set({ isPending: true });
        try {
          await work();
        } finally {
          pending -= 1;
          set({ isPending: pending > 0 });
        }
      };
      /** Tells of a failure, and whether it went through. */
      const attempt = async (work: () => Promise<unknown>, notice: string): Promise<boolean> => {
        let isSaved = true;
        try {
          await whilePending(work);
        } catch (error) {
          isSaved = false;
          logFailure(notice, error);
          set({ notice });
        }
        // It may have arrived all the same, when only its answer was lost.
        void load();
        return isSaved;
      };
      const findExercise = (exerciseId: string) => get().session?.exercises.find((one) => one.id === exerciseId);

      return {
        follow,
        async retry() {
          set({ failure: null });
          await follow();
        },

        async logSet(exerciseId, setNumber, done) {
          const exercise = findExercise(exerciseId);
          if (!exercise || get().isPending) return;
          const values = { repsActual: done?.reps ?? null, weightKgActual: done?.weightKg ?? null };
          const log = { setNumber, ...values, isCompleted: done !== null };
          const logged = {
            ...log,
            completedAt: done && new Date(serverNow()).toISOString(),
            loggedByUsername: get().session?.coachUsername ?? '',
          };
          const change = (shown: Shown) => shown && changeExercise(shown, exerciseId, (one) => withSet(one, logged));
          const save = () => coaching().logSessionSet(id, exerciseId, log);
          const resting = get().rests[exerciseId];
          const isSaved = await attempt(
            () => copy.edit({ subject, change, save, accept: change }),
            `Set ${setNumber} of ${exercise.displayName} was not saved.`,
          );
          // It goes on as if nobody had touched the set.
          if (!isSaved && resting) set(({ rests }) => ({ rests: { ...rests, [exerciseId]: resting } }));
        },

        changeSetCount(exerciseId, step) {
          const exercise = findExercise(exerciseId);
          const sets = Math.max(1, (exercise?.sets ?? 0) + step);
          if (exercise && sets !== exercise.sets) void coaching().updateSessionExercise(id, exerciseId, { sets });
        },

        addExercise: async (exercise) => {
          await attempt(() => {
            const order = get().session?.exercises.length ?? 0;
            const added = { exercise, sets: 3, reps: 10, restSec: 60, weightKg: 0, order };
            return copy.edit({
              subject,
              change: unchanged,
              save: () => coaching().addSessionExercise(id, added),
              accept: (saved, made) => saved && { ...saved, exercises: [...saved.exercises, made] },
            });
          }, 'The exercise was not added.');
        },

        async restart() {
          mayStart = true;
          await whilePending(async () => {
            const save = () => coaching().restartSession(id);
            await copy.edit({ subject, change: unchanged, save, accept: (saved) => saved && withoutSets(saved) });
            set(({ round }) => ({ round: round + 1 }));
            await load();
          });
        },

        async end() {
          await copy.edit({
            subject,
            change: unchanged,
            save: () => coaching().endLiveSession(id),
            accept: (saved, { status }) => saved && { ...saved, status },
          });
          void load();
          void coaching().loadMySessions();
          void coaching().loadCoachSessions();
        },

        extendRest: (exerciseId) =>
          set(({ rests }) => {
            const rest = rests[exerciseId];
            if (!rest) return {};
            return { rests: { ...rests, [exerciseId]: { ...rest, durationSec: rest.durationSec + EXTRA_REST_SEC } } };
          }),
        endRest: (exerciseId) => set(({ rests: { [exerciseId]: ended, ...rests } }) => ({ rests })),
        forgetNotice: () => set({ notice: null }),
      };
    },
  );
