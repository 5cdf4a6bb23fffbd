import type { AccountStoreAccess } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade } from '@/core/api/findMade';
import { eachOf } from '@/core/api/paging';
import { serverNow } from '@/core/api/serverClock';
import { secureRandomUuid } from '@/core/installation';

import { byTime, liveSessionFrom, sessionFrom, type CoachingSession } from '../sessionRecords';
import { wallTimeFrom } from '../wallTime';
import type { AnswersSync } from './answers';
import { queueExerciseAdd, queueExerciseDelete, queueExerciseUpdate, targetOf } from './exerciseEdits';
import { isEarlier, joinSessions, recentSince } from './recentSessions';
import { queueSessionDelete, queueSessionRestart, queueSessionUpdate } from './sessionEdits';
import { livePath, MY_SESSIONS_PATH, SESSIONS_PATH } from './sessionPaths';
import { forgetRefused, queueSetLog } from './setLogs';
import { PATIENCE } from './sources';
import type { CoachingStore, EarlierLoads, SessionActions } from './types';

/** Whoever follows a session asks again then. */
const LIVE_TIMEOUT_MS = 10_000;

type Sessions = readonly CoachingSession[];

const now = () => new Date(serverNow()).toISOString();

/** The appointments of a coach, and what happens in them. */
export function createSessions(
  { get }: AccountStoreAccess<CoachingStore>,
  { load, loadPart, write }: AnswersSync,
): SessionActions & EarlierLoads {
  const once = createOnce(SESSIONS_PATH);

  return {
    loadEarlierSessions: () =>
      loadPart({ path: MY_SESSIONS_PATH }, 'sessions', (saved, answer) => ({
        ...saved,
        earlierSessions: eachOf(answer, sessionFrom),
      })),
    loadEarlierCoachSessions: () =>
      loadPart({ path: SESSIONS_PATH, params: () => ({ to: recentSince() }) }, 'sessions', (saved, answer) => ({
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
            // Nobody meets a client twice at the same time.
            (since) =>
              findMade(since, {
                path: SESSIONS_PATH,
                isIt: ({ number, text }) =>
                  number('client') === session.client &&
                  wallTimeFrom(text('scheduledAt')) === session.scheduledAt &&
                  text('status') === 'upcoming',
              }),
          );
          const series = eachOf(data, sessionFrom);
          return series.length > 0 ? series : [sessionFrom(data)];
        },
        changes: (made) => {
          const isMade = ({ id }: CoachingSession) => made.some((one) => one.id === id);
          const withMade = (sessions: Sessions) => [...sessions.filter((one) => !isMade(one)), ...made].sort(byTime);
          return { coachSessions: withMade };
        },
      });
      // Where its answer was lost, only the first of a series was found.
      if (body.recurrence !== 'none') void load('coachSessions');
    },

    async updateSession(id, payload) {
      await queueSessionUpdate({ id, payload, at: now() });
    },
    startLiveSession: (id) => get().updateSession(id, { status: 'live' }),
    endLiveSession: (id) => get().updateSession(id, { status: 'completed' }),
    async deleteSession(id) {
      await queueSessionDelete({ id });
    },
    async restartSession(id) {
      forgetRefused({ sessionId: id });
      await queueSessionRestart({ id, at: now() });
    },
    async addSessionExercise(sessionId, { id, name }, planned = {}) {
      const place = planned.order ?? get().coachSessions.find((one) => one.id === sessionId)?.exercises.length ?? 0;
      const exercise = { exercise: id, ...planned };
      await queueExerciseAdd({ sessionId, clientId: secureRandomUuid(), name, place, exercise });
    },
    async updateSessionExercise(sessionId, exerciseId, payload) {
      await queueExerciseUpdate({ ...targetOf(sessionId, exerciseId), payload });
    },
    async removeSessionExercise(sessionId, exerciseId) {
      await queueExerciseDelete(targetOf(sessionId, exerciseId));
    },
    async logSessionSet(sessionId, exerciseId, set) {
      const log = { ...targetOf(sessionId, exerciseId), set, at: now() };
      // It takes the place of an earlier try.
      forgetRefused(log);
      await queueSetLog(log);
    },

    getLiveSession: async (sessionId) => {
      const { data } = await client.get<object>(livePath(sessionId), { timeout: LIVE_TIMEOUT_MS });
      return liveSessionFrom(data);
    },
  };
}
