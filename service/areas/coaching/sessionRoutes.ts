/*
 * Books, lists, changes and removes the sessions of a coach with a client. Times of appointments
 * are kept as local text without a zone and compared as text, while starts and ends are moments. A
 * change goes through `withStatus`, is stored, and then brings the client's training into line: a
 * completed session writes it, any other status takes it back. Notices come last, and only for
 * days that haven't passed. Each request can arrive twice or late, so the steps depend on the
 * status before and after, not on the request alone.
 */
import type { NotificationKind } from '../../../src/core/contract/notifications';
import { SESSION_STATUSES, SESSION_TYPES } from '../../../src/core/contract/sessions';
import type { Area } from '../../area';
import { addDays, dayOf, now } from '../../clock';
import { changes, day, number, oneOf, optional, record, text, type Reader } from '../../input';
import { raiseLevel } from '../leagues/levels';
import { notify } from '../notifications/records';
import { people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { seedSessions } from './demo/sessions';
import { clientFor, clientIdsOf } from './records';
import {
  coachingSessions,
  inOrder,
  NEW_SESSION,
  ownSession,
  pastMoment,
  sessionRecord,
  type CoachingSession,
} from './sessions';
import { keepTraining, takeTrainingBack } from './training';

/** A moment on the coach's own clock, which stays as it was sent. */
const localTime: Reader<string> = (value, name) => {
  // Hours run from 00 to 23, so "24:00:00" fails. Without a match the empty array leaves `time`
  // undefined, and the next line refuses the value.
  const [, date, time] = /^([\d-]+)T((?:[01]\d|2[0-3]):[0-5]\d:[0-5]\d)$/.exec(String(value)) ?? [];
  if (!time) throw new Refusal(400, `"${name}" must be a date and time such as "2026-05-04T18:30:00".`);
  // The pattern lets through any digits and dashes as a date. It is `day` that turns down a date
  // such as 2027-02-29.
  return `${day(date, name)}T${time}`;
};

const words = text({ max: 5000 });
const FIELDS = {
  scheduled_at: localTime,
  duration_minutes: number({ min: 5, max: 480, whole: true }),
  session_type: oneOf(...SESSION_TYPES),
  location: words,
  notes: words,
};
/**
 * The later keys replace those from `FIELDS`, so place and notes may be missing here. A series
 * without a number of occurrences gets 8.
 */
const readBooking = record({
  ...FIELDS,
  client: number({ min: 1, max: 1e15, whole: true }),
  location: optional(words, ''),
  notes: optional(words, ''),
  recurrence: optional(oneOf('none', 'weekly', 'biweekly'), 'none' as const),
  occurrences: optional(number({ min: 1, max: 104, whole: true }), 8),
});
/**
 * Takes any part of the fields. What isn't sent stays as it was, through the `??` in the route.
 */
const readChanges = changes({
  ...FIELDS,
  status: oneOf(...SESSION_STATUSES),
  action: oneOf('restart'),
  happened_at: pastMoment,
});
/**
 * The bounds are compared as text, and every date with a year before 9999 sorts before "9999", so
 * a missing `to` sets no limit.
 */
const readRange = record({ from: optional(day, ''), to: optional(day, '9999') });
/**
 * At least 1, because `slice(0, -0)` is empty: a 0 would leave out nothing and return every past
 * session.
 */
const readPast = record({ past: optional(number({ min: 1, max: 1000, whole: true }), undefined) });
const DAYS_BETWEEN = { none: 0, weekly: 7, biweekly: 14 };

type ById = { Params: { id: string } };

/** The appointments of coaches and clients, from the booking to the end. */
export const area: Area = {
  after: ['coaching', 'exercises', 'workouts'],
  demo: ({ data }) => seedSessions(data),

  routes(app, { data }) {
    const sessions = data.table(coachingSessions);

    // Only the date is compared, so a session from earlier today is still announced.
    const tellClient = (session: Readonly<CoachingSession>, coach: Person, type: NotificationKind, title: string) => {
      // Nobody needs to hear what becomes of an appointment that has passed.
      if (session.scheduledAt.slice(0, 10) < dayOf(now())) return;
      notify(data, {
        personId: session.clientId,
        type,
        actorId: coach.id,
        title,
        body: inWords(session.scheduledAt),
        data: { route: '/(tabs)/profile/my_sessions' },
      });
    };

    app.get('/api/coaching/sessions/', ({ query, viewer }) => {
      const { from, to } = readRange(query);
      const clients = clientIdsOf(data, viewer.id);
      // Both bounds include their day: "2026-05-04T18:30:00" sorts after "2026-05-04", and for
      // `to` the time is cut off first. Sessions with former clients are hidden, though they stay
      // in the table.
      const isShown = ({ clientId, coachId, scheduledAt }: CoachingSession) =>
        coachId === viewer.id && clients.has(clientId) && scheduledAt >= from && scheduledAt.slice(0, 10) <= to;
      return inOrder(sessions.filter(isShown)).map((session) => sessionRecord(data, session));
    });

    /** With `past` only so many of those that are over, the latest. */
    app.get('/api/coaching/my-sessions/', ({ query, viewer }) => {
      const { past } = readPast(query);
      const own = inOrder([...sessions.having('clientId', viewer.id)]);
      const isOver = ({ status }: CoachingSession) => status !== 'live' && status !== 'upcoming';
      // Relies on the order by time. Of five that are over, `past` = 2 leaves out the first three.
      // If `past` exceeds their number, the slice is empty and all are shown.
      const left = new Set(past === undefined ? [] : own.filter(isOver).slice(0, -past));
      return own.filter((one) => !left.has(one)).map((one) => sessionRecord(data, one));
    });

    app.post('/api/coaching/sessions/', ({ body, viewer }, reply) => {
      const { client, occurrences, recurrence, ...wanted } = readBooking(body);
      // Refuses anybody who isn't an active client, before a single session is inserted.
      const { id: clientId } = clientFor(data, viewer, client);
      const [date, time] = wanted.scheduled_at.split('T') as [string, string];
      // One row for each appointment, independent of the others afterwards. Weekly from May 4 with
      // 3 occurrences adds 0, 7 and 14 days.
      const booked = Array.from({ length: recurrence === 'none' ? 1 : occurrences }, (_, index) =>
        sessions.insert({
          ...NEW_SESSION,
          coachId: viewer.id,
          clientId,
          // Days are added to the date alone, so that the time of day stays when the clocks change.
          scheduledAt: `${addDays(date, index * DAYS_BETWEEN[recurrence])}T${time}`,
          durationMinutes: wanted.duration_minutes,
          sessionType: wanted.session_type,
          location: wanted.location,
          notes: wanted.notes,
        }),
      );
      const what = booked.length === 1 ? 'a session' : `${booked.length} sessions`;
      // A series is announced once, with the time of its first session.
      tellClient(booked[0]!, viewer, 'coach_session', `${viewer.username} booked ${what} with you`);
      reply.code(201);
      const answer = booked.map((session) => sessionRecord(data, session));
      return recurrence === 'none' ? answer[0] : answer;
    });

    /** What a new status brings with it. Each can come twice, from a phone that heard no answer. */
    const withStatus = (session: Readonly<CoachingSession>, status: CoachingSession['status'], at: string) => {
      // A repeated status brings no change, so the first start or end keeps its time.
      if (status === session.status) return {};
      // A start that arrives late opens nothing again.
      if (status === 'live') return session.status === 'upcoming' ? { status, startedAt: at } : {};
      // The start is left as it is, so a session may be completed without ever having been live.
      if (status === 'completed') return { status, endedAt: at };
      // Back to upcoming, a session has neither start nor end. Cancelling clears only the end.
      return status === 'upcoming' ? { status, startedAt: null, endedAt: null } : { status, endedAt: null };
    };

    app.patch<ById>('/api/coaching/sessions/:id/', ({ body, params, viewer }) => {
      // A copy, so that the comparisons below still see the old values after the update.
      const before = { ...ownSession(data, viewer, params.id) };
      // Without a moment of its own the change counts as happening now.
      const { happened_at: at = now(), ...wanted } = readChanges(body);
      // A restart ignores any other field sent with it and returns early, so it sends no notice.
      if (wanted.action === 'restart') {
        takeTrainingBack(data, before);
        // The exercises stay planned as they were, and only their logged sets are dropped.
        const exercises = before.exercises.map((exercise) => ({ ...exercise, logged: [] }));
        const restarted = { exercises, status: 'live', startedAt: at, endedAt: null } as const;
        return sessionRecord(data, sessions.update(before.id, restarted));
      }

      // With `??` only a missing field keeps its old value, so an empty text does clear the place
      // or the notes.
      const session = sessions.update(before.id, {
        scheduledAt: wanted.scheduled_at ?? before.scheduledAt,
        durationMinutes: wanted.duration_minutes ?? before.durationMinutes,
        sessionType: wanted.session_type ?? before.sessionType,
        location: wanted.location ?? before.location,
        notes: wanted.notes ?? before.notes,
        ...withStatus(before, wanted.status ?? before.status, at),
      });
      const isMoved = session.scheduledAt !== before.scheduledAt;
      // Training is rewritten when the session becomes completed or when a completed one moves to
      // another time. A change of the notes alone leaves it untouched.
      if (session.status !== 'completed') takeTrainingBack(data, session);
      else if (before.status !== 'completed' || isMoved) {
        keepTraining(data, session);
        raiseLevel(data, data.table(people).get(session.clientId)!);
      }
      // At most one notice for each change. A session that is moved and cancelled in one request
      // is only reported as cancelled.
      if (session.status === 'cancelled' && before.status !== 'cancelled') {
        tellClient(session, viewer, 'coach_session_cancelled', `${viewer.username} cancelled your session`);
      } else if (session.status === 'upcoming' && before.status === 'cancelled') {
        tellClient(session, viewer, 'coach_session', `Your session with ${viewer.username} takes place after all`);
      } else if (session.status === 'upcoming' && isMoved) {
        tellClient(session, viewer, 'coach_session_moved', `${viewer.username} moved your session`);
      }
      return sessionRecord(data, session);
    });

    app.delete<ById>('/api/coaching/sessions/:id/', ({ params, viewer }, reply) => {
      const session = ownSession(data, viewer, params.id);
      sessions.remove(session.id);
      // Uses the row read before the removal. Sessions that were cancelled, live or completed go
      // without a notice.
      if (session.status === 'upcoming') {
        tellClient(session, viewer, 'coach_session_cancelled', `${viewer.username} cancelled your session`);
      }
      reply.code(204).send();
    });
  },
};

/** "Mon, May 4, 6:30 PM", on the clock of those who meet. */
const inWords = (scheduledAt: string) =>
  new Date(`${scheduledAt}Z`).toLocaleString('en-US', {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
    timeZone: 'UTC',
  });
