import { createScreenStore } from '@/core/accountStore';
import { isGone } from '@/core/api/deleteAt';
import { getIsOnline } from '@/core/connectivity';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { localDateOf, localToday } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { ensureOutboxLoaded } from '@/core/queue/store';
import { reuseEqual } from '@/core/reuseEqual';

import type { CoachingExerciseResult } from '../planRecords';
import { exerciseKey, type LiveSession } from '../sessionRecords';
import { useCoachingStore } from '../store';
import { sessionEdits } from '../sync/allSessionEdits';
import { editsArrived } from '../sync/defineSessionEdit';
import { keepLive, readLive } from '../sync/keptLive';
import { hasRefusedStart } from '../sync/sessionEdits';
import { restsAfter, type Rests } from './rests';

type Shown = LiveSession | null;

interface LiveState {
  /** As the server has it, with what is on its way there. Null before the phone knows anything of it. */
  session: Shown;
  /** Why there is no session to show. */
  failure: 'unreachable' | 'missing' | null;
  /** By the keys of their exercises. */
  rests: Rests;
  /** Goes up with each restart. */
  round: number;
  /** Whether the session starts by itself is not clear yet. */
  isOpening: boolean;
}

export interface SetValues {
  reps: number;
  weightKg: number;
}

/** Exercises go by their keys. What a coach does shows at once and reaches the server as soon as it can. */
export interface LiveActions {
  /** Asks for the session, and starts it for a coach whose appointment is today's. Never rejects. */
  follow(): Promise<void>;
  /** After a failure: shows that it tries again. */
  retry(): Promise<void>;
  start(): void;
  /** Null takes the set back. */
  logSet(exercise: string, setNumber: number, done: SetValues | null): void;
  changeSetCount(exercise: string, step: 1 | -1): void;
  addExercise(exercise: CoachingExerciseResult): void;
  /** Clears all sets and starts the clock anew. */
  restart(): void;
  end(): void;
  extendRest(exercise: string): void;
  endRest(exercise: string): void;
}

const EXTRA_REST_SEC = 30;

/** What is as it was stays the same object, so that an answer without news draws nothing. */
function reused(before: Shown, session: Shown): Shown {
  if (!before || !session) return session;
  const next = { ...session, exercises: reuseEqual(before.exercises, [...session.exercises]) };
  return JSON.stringify(before) === JSON.stringify(next) ? before : next;
}

/** The server doesn't know what this phone calls an exercise. */
const withOwnNames = (before: Shown, answer: LiveSession): LiveSession => ({
  ...answer,
  exercises: answer.exercises.map((exercise) => ({
    ...exercise,
    addedAs: before?.exercises.find(({ id }) => id === exercise.id)?.addedAs ?? '',
  })),
});

/** One session while it takes place, as the coach's or the client's phone follows it. For one screen. */
export const createLiveSession = (id: string) =>
  createScreenStore<LiveState, LiveActions>(
    { session: null, failure: null, rests: {}, round: 0, isOpening: true },
    ({ get, set, isCurrent }) => {
      const coaching = useCoachingStore.getState;
      const display = (next: Shown) =>
        set((state) => {
          const session = reused(state.session, next);
          if (session === state.session) return state;
          return { session, rests: restsAfter(state.rests, state.session, session, Date.now()) };
        });
      const copy = createEditedCopy<Shown>(null, display, {
        isCurrent,
        actions: sessionEdits.map((edit) => edit.inLive(id)),
      });

      let kept: Shown = null;
      /** Shows what is known, and keeps it for the next start without reception. */
      const showAndKeep = () => {
        copy.update((saved) => {
          if (saved !== kept && isCurrent()) keepLive(id, saved);
          kept = saved;
          return saved;
        });
        copy.show();
      };

      let asked = 0;
      let newest = 0;
      const ask = async () => {
        const number = ++asked;
        return { number, session: await coaching().getLiveSession(id) };
      };

      /** What the phone knows shows until there is an answer. */
      const readKept = async () => {
        const [known] = await Promise.all([readLive(id), ensureOutboxLoaded()]);
        if (newest > 0 || !known) return;
        copy.update(() => known);
        showAndKeep();
        // Otherwise the server is about to say whether the session has taken place, perhaps on another device.
        if (!getIsOnline()) startIfDue();
      };
      let beginning: Promise<void> | undefined;

      const load = async () => {
        beginning ??= readKept();
        try {
          // Each question has a name of its own, so that none waits for one that hangs. The older answer is dropped.
          await copy.read({ name: `${asked}`, ask }, (saved, { number, session }) => {
            if (number < newest) return saved;
            newest = number;
            return reused(saved, withOwnNames(saved, session));
          });
          // What waits for the server is known then. Without it sets would seem lost for a moment.
          await beginning;
          showAndKeep();
          if (get().failure) set({ failure: null });
        } catch (error) {
          logFailure('Failed to load the live session', error);
          await beginning;
          const isMissing = isGone(error);
          if (get().session && !isMissing) return;
          // The coach has deleted it: whoever follows it mustn't go on waiting for the next set.
          copy.update(() => null);
          showAndKeep();
          set({ failure: isMissing ? 'missing' : 'unreachable' });
        }
      };

      let mayStart = true;
      /** Another day's is started by hand, and so is one whose start the server has refused. */
      const startIfDue = () => {
        const { session } = get();
        if (!session) return;
        if (mayStart && session.viewerRole === 'coach' && session.status === 'upcoming') {
          mayStart = false;
          if (localDateOf(session.scheduledAt) === localToday() && !hasRefusedStart(id)) start();
        }
        set({ isOpening: false });
      };
      const start = () => void coaching().startLiveSession(id);

      const follow = async () => {
        await load();
        await beginning;
        startIfDue();
      };
      const findExercise = (key: string) => get().session?.exercises.find((one) => exerciseKey(one) === key);

      return {
        follow,
        async retry() {
          set({ failure: null });
          await follow();
        },
        start,

        logSet(key, setNumber, done) {
          const exercise = findExercise(key);
          if (!exercise) return;
          const values = { repsActual: done?.reps ?? null, weightKgActual: done?.weightKg ?? null };
          void coaching().logSessionSet(id, exercise.id, { setNumber, ...values, isCompleted: done !== null });
        },

        changeSetCount(key, step) {
          const exercise = findExercise(key);
          const sets = Math.max(1, (exercise?.sets ?? 0) + step);
          if (exercise && sets !== exercise.sets) void coaching().updateSessionExercise(id, exercise.id, { sets });
        },

        addExercise(exercise) {
          const order = get().session?.exercises.length ?? 0;
          const planned = { sets: 3, reps: 10, restSec: 60, weightKg: 0, order };
          void coaching().addSessionExercise(id, exercise, planned);
        },

        restart() {
          mayStart = true;
          set(({ round }) => ({ round: round + 1 }));
          void coaching().restartSession(id);
        },

        end() {
          void coaching()
            .endLiveSession(id)
            .then(() => editsArrived(id))
            // Its summary takes the place of the phone's own.
            .then(load);
        },

        extendRest: (key) =>
          set(({ rests }) => {
            const rest = rests[key];
            if (!rest) return {};
            return { rests: { ...rests, [key]: { ...rest, durationSec: rest.durationSec + EXTRA_REST_SEC } } };
          }),
        endRest: (key) => set(({ rests: { [key]: ended, ...rests } }) => ({ rests })),
      };
    },
  );
