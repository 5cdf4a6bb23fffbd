import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL, deleteJsonCache } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { client, SessionFailure } from '@/core/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { localToday, type LocalDate } from '@/core/localDate';
import { useProfileStore } from '@/core/profile/store';
import { alsoChanges, defineAction } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';

import type { WorkoutDetailPayload } from '../records';
import { planSet, type PlannedSet } from '../sync/planSet';
import {
  isServerSession,
  normalizeSession,
  synthesizeSession,
  withLoggedSet,
  type WorkoutLoggingSession,
  type WorkoutSetAction,
} from './records';
import { inlineLoggingErrorMessage } from './setRules';

type Sessions = Readonly<Record<string, WorkoutLoggingSession>>;

interface LoggingState {
  sessionsByWorkoutId: Sessions;
  loadingByWorkoutId: Record<string, boolean>;
  /** Why the last load or change failed, for the user. */
  error: string | null;
}

/** One of the four values, for all sets of an exercise. */
export interface ExerciseSessionPatch {
  setCount?: number;
  reps?: number;
  weightKg?: number;
  /** Becomes the viewer's rest after every set of every exercise. */
  restSec?: number;
  /** Changes the workout itself too, not only this day. */
  saveAsDefault: boolean;
}

interface LoggingActions {
  /**
   * Today's session; the one at hand unless `force` is set. Without an answer it is the one that the device keeps, or
   * one made from the workout. Rejects when there is neither.
   */
  loadSession(workoutId: string | number, options?: { force?: boolean }): Promise<WorkoutLoggingSession>;
  /** Rejects when the server doesn't save it; the session then stays as it was. */
  updateExercise(
    workoutId: string | number,
    workoutExerciseId: string | number,
    patch: ExerciseSessionPatch,
  ): Promise<WorkoutLoggingSession>;
  clearError(): void;
}

const PATH = '/api/workout-sessions/';
/** With bad reception nobody waits longer for an answer than for the next set. */
const LIMIT = { timeout: 20_000 };

const sessionKey = (workoutId: string, date: LocalDate) => cacheKeyForRequest(PATH, { workoutId, date });

const KIND = 'workout.set';

/** Logs one set for its day, now or when the server can be reached again. */
export const logSet = defineAction<WorkoutSetAction, Sessions, object>(KIND, {
  strategy: 'replace',
  dedupeKey: ({ workoutId, workoutExerciseId, setNumber }) => `${KIND}:${workoutId}:${workoutExerciseId}:${setNumber}`,
  async send(action) {
    const key = sessionKey(action.workoutId, action.date);
    const { data } = await client.post<object>('/api/workout-session-sets/', action);
    keep(key, data, CACHE_TTL.day);
    return data;
  },
  change(shown, { workoutId, date, ...set }) {
    const session = shown[workoutId];
    return session?.date === date ? { ...shown, [workoutId]: withLoggedSet(session, set) } : shown;
  },
  reconcile(saved, answer, { workoutId }) {
    const session = normalizeSession(answer);
    const shownDate = saved[workoutId]?.date;
    // A set of an earlier day, sent late, is no reason to show that day.
    return !shownDate || shownDate === session.date ? { ...saved, [workoutId]: session } : saved;
  },
});

/** What was entered for a set counts for today as well, as long as that hasn't been done. */
const planForToday = alsoChanges<Sessions, PlannedSet, void>(planSet, {
  change(shown, { workoutId, ...planned }, entry) {
    const session = shown[workoutId];
    const isOpen = session?.sets.some(
      ({ workoutExerciseId, setNumber, isCompleted }) =>
        workoutExerciseId === planned.workoutExerciseId && setNumber === planned.setNumber && !isCompleted,
    );
    if (!session || !isOpen || isGivenUp(entry)) return shown;
    return { ...shown, [workoutId]: withLoggedSet(session, { ...planned, isCompleted: false }) };
  },
});

const initial: LoggingState = { sessionsByWorkoutId: {}, loadingByWorkoutId: {}, error: null };

/** What the viewer trains today, by workout. */
export const useWorkoutLoggingStore = createAccountStore<LoggingState, LoggingActions>(
  initial,
  ({ get, set, isCurrent }) => {
    const loads = new Map<string, Promise<WorkoutLoggingSession>>();

    const copy = createEditedCopy<Sessions>({}, (sessionsByWorkoutId) => set({ sessionsByWorkoutId }), {
      isCurrent,
      actions: [planForToday, logSet],
    });

    /** Gives the session as it shows, with the sets that wait in the queue. */
    const hold = (workoutId: string, session: WorkoutLoggingSession): WorkoutLoggingSession => {
      copy.update((saved) => ({ ...saved, [workoutId]: session }));
      copy.show();
      return get().sessionsByWorkoutId[workoutId] ?? session;
    };

    const report = (error: unknown): never => {
      set({ error: inlineLoggingErrorMessage(error) });
      throw error;
    };

    const askServer = async (workoutId: string): Promise<WorkoutLoggingSession> => {
      const key = sessionKey(workoutId, localToday());
      const before = get().sessionsByWorkoutId[workoutId];
      const { data } = await client.post<object>(PATH, { workoutId }, LIMIT);
      keep(key, data, CACHE_TTL.day);
      const now = get().sessionsByWorkoutId[workoutId];
      // A change was saved meanwhile, which this answer may be older than.
      return now && now !== before ? now : hold(workoutId, normalizeSession(data));
    };

    /** Today's session as the device knows it. */
    const findKept = async (workoutId: string): Promise<WorkoutLoggingSession | null> => {
      const today = localToday();
      const answer = await readKept<object>(sessionKey(workoutId, today));
      if (answer?.value) return normalizeSession(answer.value);
      const workout = await readKept<WorkoutDetailPayload>(cacheKeyForRequest(`/api/workouts/${workoutId}/`));
      return workout?.value ? synthesizeSession(workoutId, today, workout.value) : null;
    };

    const load = async (workoutId: string): Promise<WorkoutLoggingSession> => {
      try {
        return await askServer(workoutId);
      } catch (error) {
        const known = get().sessionsByWorkoutId[workoutId];
        // It has the changes as well, which the device doesn't keep.
        if (known && isServerSession(known) && known.date === localToday()) return known;
        const session = await findKept(workoutId);
        return session ? hold(workoutId, session) : report(error);
      }
    };

    const setLoading = (workoutId: string, isLoading: boolean) =>
      set(({ loadingByWorkoutId }) => ({ loadingByWorkoutId: { ...loadingByWorkoutId, [workoutId]: isLoading } }));

    return {
      async loadSession(id, { force = false } = {}) {
        const workoutId = String(id);
        const known = get().sessionsByWorkoutId[workoutId];
        if (known && (!force || loads.has(workoutId))) return known;
        if (loads.has(workoutId)) throw new Error('Workout logging session is already loading.');
        set({ error: null });
        setLoading(workoutId, true);
        const loading = load(workoutId);
        loads.set(workoutId, loading);
        try {
          return await loading;
        } finally {
          loads.delete(workoutId);
          setLoading(workoutId, false);
        }
      },

      async updateExercise(id, workoutExerciseId, patch) {
        const workoutId = String(id);
        const known =
          get().sessionsByWorkoutId[workoutId] ?? (await (loads.get(workoutId) ?? get().loadSession(workoutId)));
        set({ error: null });
        try {
          // The server has never heard of a session that was made on the device.
          const { sessionId } = isServerSession(known) ? known : await askServer(workoutId);
          if (!isCurrent()) throw new SessionFailure('The signed-in account has changed.');
          const path = `${PATH}${sessionId}/exercise-items/${workoutExerciseId}/`;
          const { data } = await client.put<object>(path, patch, LIMIT);
          const { restSec } = patch;
          if (restSec !== undefined && isCurrent()) {
            useProfileStore.setState({ defaultWorkoutRestSec: restSec });
            deleteJsonCache(cacheKeyForRequest('/api/me/')).catch((error: unknown) =>
              console.warn('The kept profile could not be dropped', error),
            );
          }
          return hold(workoutId, normalizeSession(data));
        } catch (error) {
          return report(error);
        }
      },

      clearError: () => set({ error: null }),
    };
  },
);
