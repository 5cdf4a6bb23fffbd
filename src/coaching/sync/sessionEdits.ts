import { client } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';

import { sessionFrom, type CoachingSession, type SessionChanges } from '../sessionRecords';
import { defineSessionEdit } from './defineSessionEdit';
import { withoutSets, withStatus, type AnySession } from './sessionChanges';
import { sessionPath } from './sessionPaths';

interface SessionTarget {
  id: string;
}
interface SessionUpdate extends SessionTarget {
  payload: SessionChanges;
  /** When the coach did it. Earlier versions didn't say. */
  at?: string;
}

const sessionOf = ({ id }: SessionTarget) => id;

/** Of the answer only what was changed: something else may have been done since it was given. */
export const answered = <Item extends object>(answer: Item, changes: object): Partial<Item> =>
  Object.fromEntries(Object.entries(answer).filter(([name]) => name in changes)) as Partial<Item>;

const withChanges = <Session extends AnySession>(
  session: Session,
  changes: Partial<CoachingSession>,
  at = null as string | null,
) => {
  const changed = { ...session, ...changes };
  return changes.status ? withStatus(changed, changes.status, at) : changed;
};

export const queueSessionUpdate = defineSessionEdit<SessionUpdate, CoachingSession>('coaching.session.update', {
  sessionOf,
  change: (session, { payload, at }) => withChanges(session, payload, at),
  accept: (session, { payload, at }, answer) => withChanges(session, answered(answer, payload), at),
  async send({ id, payload, at }) {
    const { scheduledAt, durationMinutes, sessionType, ...others } = payload;
    const { data } = await client.patch<object>(sessionPath(id), {
      scheduled_at: scheduledAt,
      duration_minutes: durationMinutes,
      session_type: sessionType,
      ...others,
      happened_at: payload.status && at,
    });
    return sessionFrom(data);
  },
});

/** Clears all sets, and the clock starts anew. */
export const queueSessionRestart = defineSessionEdit<SessionTarget & { at: string }>('coaching.session.restart', {
  sessionOf,
  change: (session, { at }) => withStatus(withStatus(withoutSets(session), 'upcoming', null), 'live', at),
  async send({ id, at }) {
    await client.patch(sessionPath(id), { action: 'restart', happened_at: at });
  },
});

export const queueSessionDelete = defineSessionEdit<SessionTarget>('coaching.session.delete', {
  sessionOf,
  change: () => null,
  send: ({ id }) => deleteAt(sessionPath(id)),
});

/** The coach decides then whether to try again. */
export const hasRefusedStart = (sessionId: string): boolean =>
  queueSessionUpdate.refused().some(({ payload: { id, payload } }) => id === sessionId && payload.status === 'live');
