import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { readKept } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';
import { alsoChanges } from '@/core/queue/defineAction';

import type { WorkoutDetailPayload } from '../records';
import { planSet, type PlannedSet } from '../sync/planSet';
import { changeExercise } from './changeExercise';
import { complete } from './completeAction';
import { logSet } from './logSet';
import { isServerSession, synthesizeSession, type WorkoutLoggingSession } from './records';
import {
  isOfDay,
  isToldOf,
  withAnswer,
  withPlannedSet,
  type ExerciseSessionPatch,
  type Sessions,
} from './sessionChanges';
import { requestSession, SESSION_LIMIT, sessionKey, SESSIONS_PATH } from './sessionRequests';
import { inlineLoggingErrorMessage } from './setRules';
import { trainingDate, useTrainingDay } from './trainingDay';

interface LoggingState {
  sessionsByWorkoutId: Sessions;
  loadingByWorkoutId: Record<string, boolean>;
  /** Why the last load failed, for the user. */
  error: string | null;
}

interface LoggingActions {
  /**
   * Today's session; the one at hand unless `force` is set. What the device keeps shows at once. Without an answer it is
   * that, or one made from the workout. Rejects when there is neither.
   */
  loadSession(workoutId: string | number, options?: { force?: boolean }): Promise<WorkoutLoggingSession>;
  /**
   * Brings in all that was trained today, also on other devices, where the server tells of it; otherwise what the device
   * knows of these workouts. Never rejects.
   */
  loadDay(workoutIds: readonly string[]): Promise<void>;
  /** Shows at once and reaches the server whenever there is a connection. Resolves when the device keeps it. */
  updateExercise(
    workoutId: string | number,
    workoutExerciseId: string | number,
    patch: ExerciseSessionPatch,
  ): Promise<void>;
  clearError(): void;
}

const planForToday = alsoChanges<Sessions, PlannedSet, void>(planSet, {
  change(shown, { workoutId, ...planned }) {
    const session = shown[workoutId];
    return session ? { ...shown, [workoutId]: withPlannedSet(session, planned) } : shown;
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
      actions: [planForToday, logSet, changeExercise, complete],
    });

    /** A session as the workout plans it, for when nobody has told of today's. */
    const plan = async (workoutId: string, date: LocalDate): Promise<boolean> => {
      const workout = await readKept<WorkoutDetailPayload>(cacheKeyForRequest(`/api/workouts/${workoutId}/`));
      const session = workout?.value && synthesizeSession(workoutId, date, workout.value);
      if (!session) return false;
      copy.update((saved) => {
        const known = saved[workoutId];
        // The server may have told of it in the meantime.
        return known?.date === date && isServerSession(known) ? saved : { ...saved, [workoutId]: session };
      });
      copy.show();
      return true;
    };

    const load = async (workoutId: string): Promise<WorkoutLoggingSession> => {
      const date = trainingDate();
      let failure: unknown = new Error('Network Error');
      await copy
        .load<object>(
          {
            path: SESSIONS_PATH,
            params: { workoutId, date },
            ttlMs: CACHE_TTL.day,
            async ask() {
              const answer = await requestSession(workoutId, date);
              // What the device keeps of this day says more than another day's session.
              if (!isOfDay(answer, date)) throw new Error("Today's training could not be loaded.");
              return answer;
            },
          },
          (saved, answer) => withAnswer(saved, workoutId, date, answer),
        )
        .catch((error: unknown) => {
          failure = error;
        });
      if (sessionOf(workoutId, date) || (await plan(workoutId, date))) return get().sessionsByWorkoutId[workoutId]!;
      set({ error: inlineLoggingErrorMessage(failure) });
      throw failure;
    };

    /** A session that the app still has from another day is over. */
    const sessionOf = (workoutId: string, date: LocalDate) => {
      const known = get().sessionsByWorkoutId[workoutId];
      return known && isToldOf(known) && known.date === date ? known : undefined;
    };

    const setLoading = (workoutId: string, isLoading: boolean) =>
      set(({ loadingByWorkoutId }) => ({ loadingByWorkoutId: { ...loadingByWorkoutId, [workoutId]: isLoading } }));

    return {
      async loadSession(id, { force = false } = {}) {
        const workoutId = String(id);
        const known = sessionOf(workoutId, trainingDate());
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

      async loadDay(workoutIds) {
        const date = trainingDate();
        const name = `${SESSIONS_PATH}?date=${date}`;
        const ask = async () => {
          const { data } = await client.get<object | null>(name, SESSION_LIMIT);
          if (!data || !('sessions' in data)) throw new Error('This says nothing of the day.');
          return data;
        };
        try {
          await copy.read({ name, ask }, (saved, day) =>
            read(day)
              .list('sessions', (session) => session)
              .reduce<Sessions>(
                (sessions, session) => withAnswer(sessions, read(session).text('workoutId'), date, session),
                saved,
              ),
          );
        } catch {
          // No reception, or a server that doesn't tell of a whole day.
          const kept = await Promise.all(workoutIds.map((id) => readKept<object>(sessionKey(id, date))));
          if (!isCurrent()) return;
          copy.update((saved) =>
            workoutIds.reduce<Sessions>(
              (sessions, id, index) =>
                sessions[id]?.date === date ? sessions : withAnswer(sessions, id, date, kept[index]?.value),
              saved,
            ),
          );
        }
        copy.show();
      },

      async updateExercise(id, workoutExerciseId, patch) {
        const workoutId = String(id);
        // Who goes on over midnight trains by what they have changed before.
        useTrainingDay.getState().noteTrained(workoutId);
        const date = trainingDate();
        await Promise.all([
          // First of all: the app may be closed at once.
          changeExercise({ workoutId, workoutExerciseId: String(workoutExerciseId), date, patch }),
          // While the server's answer is on its way, the other values are as the workout plans them.
          sessionOf(workoutId, date) ?? plan(workoutId, date),
        ]);
      },

      clearError: () => set({ error: null }),
    };
  },
);
