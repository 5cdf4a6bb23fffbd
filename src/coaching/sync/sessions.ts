import type { AccountStoreAccess } from '@/core/accountStore';
import type { SessionStatus } from '@/core/contract/sessions';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade } from '@/core/api/findMade';
import { eachOf } from '@/core/api/paging';
import { persist } from '@/core/api/persist';

import { byTime, liveSessionFrom, sessionExerciseFrom, sessionFrom, type CoachingSession } from '../sessionRecords';
import { wallTimeFrom } from '../wallTime';
import type { AnswersSync } from './answers';
import { isEarlier, joinSessions, recentSince } from './recentSessions';
import { replaceSession } from './sessionChanges';
import {
  editsArrived,
  exerciseBody,
  queueExerciseDelete,
  queueExerciseUpdate,
  queueSessionDelete,
  queueSessionUpdate,
} from './sessionEdits';
import { MY_SESSIONS_PATH, sessionExercisePath, sessionPath, SESSIONS_PATH } from './sessionPaths';
import { PATIENCE } from './sources';
import type { CoachingStore, EarlierLoads, SessionActions } from './types';

/** Two people stand there and wait: a request that hangs has failed then. */
const LIVE_TIMEOUT_MS = 10_000;

type Sessions = readonly CoachingSession[];

/** The appointments of a coach, and what happens in them. */
export function createSessions(
  { get }: AccountStoreAccess<CoachingStore>,
  { loadPart, write }: AnswersSync,
): SessionActions & EarlierLoads {
  const once = createOnce();

  const run = async (sessionId: string, body: object, status: SessionStatus) => {
    await editsArrived(sessionId, LIVE_TIMEOUT_MS);
    return write({
      subject: 'sessions',
      meanwhile: (shown) => ({
        ...shown,
        coachSessions: shown.coachSessions.map((session) =>
          session.id === sessionId ? { ...session, status } : session,
        ),
      }),
      send: async () => {
        const { data } = await persist(() =>
          client.patch<object>(sessionPath(sessionId), body, { timeout: LIVE_TIMEOUT_MS }),
        );
        return sessionFrom(data);
      },
      changes: (session) => ({ coachSessions: replaceSession(session), mySessions: replaceSession(session) }),
    });
  };

  return {
    loadEarlierSessions: () =>
      loadPart(MY_SESSIONS_PATH, 'sessions', (saved, answer) => ({
        ...saved,
        earlierSessions: eachOf(answer, sessionFrom),
      })),
    loadEarlierCoachSessions: () =>
      loadPart(`${SESSIONS_PATH}?to=${recentSince()}`, 'sessions', (saved, answer) => ({
        ...saved,
        knowsEarlierCoachSessions: true,
        coachSessions: joinSessions(
          eachOf(answer, sessionFrom),
          saved.coachSessions.filter((session) => !isEarlier(session)),
        ),
      })),

    async createSession(session) {
      const body = {
        client: session.client,
        scheduled_at: session.scheduledAt,
        duration_minutes: session.durationMinutes,
        session_type: session.sessionType,
        location: session.location ?? '',
        notes: session.notes ?? '',
        recurrence: session.recurrence ?? 'none',
        occurrences: session.occurrences ?? 8,
      };
      await write({
        subject: 'sessions',
        send: async () => {
          const { data } = await once(
            body,
            (options) => client.post<object | object[]>(SESSIONS_PATH, body, { ...options, ...PATIENCE }),
            // Nobody meets a client twice at the same time. The others of a series come with the next load.
            (since) =>
              findMade(since, {
                path: SESSIONS_PATH,
                isIt: ({ number, text }) =>
                  number('client') === session.client &&
                  wallTimeFrom(text('scheduledAt')) === session.scheduledAt &&
                  text('status') === 'upcoming',
              }),
          );
          return [data].flat().map(sessionFrom);
        },
        changes: (made) => {
          const isMade = ({ id }: CoachingSession) => made.some((one) => one.id === id);
          const withMade = (sessions: Sessions) => [...sessions.filter((one) => !isMade(one)), ...made].sort(byTime);
          return { coachSessions: withMade };
        },
      });
    },

    async updateSession(id, payload) {
      await queueSessionUpdate({ id, payload });
    },
    async deleteSession(id) {
      await queueSessionDelete({ id });
    },
    async updateSessionExercise(sessionId, exerciseId, payload) {
      await queueExerciseUpdate({ sessionId, exerciseId, payload });
    },
    async removeSessionExercise(sessionId, exerciseId) {
      await queueExerciseDelete({ sessionId, exerciseId });
    },

    addSessionExercise: (sessionId, exercise) => {
      const path = `${sessionPath(sessionId)}exercises/`;
      const body = {
        session: sessionId,
        exercise: exercise.exercise || undefined,
        ...exerciseBody(exercise),
        name_override: exercise.nameOverride || undefined,
      };
      return write({
        subject: 'sessions',
        send: async () => {
          const { data } = await once(
            body,
            (options) => client.post<object>(path, body, { ...options, timeout: LIVE_TIMEOUT_MS }),
            (since, before) =>
              findMade(since, {
                path: `${sessionPath(sessionId)}live/`,
                listIn: 'exercises',
                before,
                isIt: (_, index) => index >= (exercise.order ?? 0),
              }),
            () => (get().coachSessions.find(({ id }) => id === sessionId)?.exercises ?? []).map(({ id }) => id),
          );
          return sessionExerciseFrom(data);
        },
        changes: (made) => ({
          coachSessions: (sessions) =>
            sessions.map((session) =>
              session.id === sessionId ? { ...session, exercises: [...session.exercises, made] } : session,
            ),
        }),
      });
    },

    getLiveSession: async (sessionId) => {
      const { data } = await client.get<object>(`${sessionPath(sessionId)}live/`, { timeout: LIVE_TIMEOUT_MS });
      return liveSessionFrom(data);
    },
    startLiveSession: (sessionId) => run(sessionId, { status: 'live' }, 'live'),
    restartSession: (sessionId) => run(sessionId, { action: 'restart' }, 'live'),
    endLiveSession: (sessionId) => run(sessionId, { status: 'completed' }, 'completed'),

    async logSessionSet(sessionId, exerciseId, set) {
      const body = {
        set_number: set.setNumber,
        reps_actual: set.repsActual,
        weight_kg_actual: set.weightKgActual,
        rest_sec_actual: set.restSecActual,
        is_completed: set.isCompleted,
        notes: set.notes,
      };
      const path = `${sessionExercisePath(sessionId, exerciseId)}sets/`;
      await persist(() => client.post(path, body, { timeout: LIVE_TIMEOUT_MS }));
    },
  };
}
