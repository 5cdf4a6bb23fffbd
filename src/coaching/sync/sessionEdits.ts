import { client } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';
import { defineAction } from '@/core/queue/defineAction';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { useSocialOutbox, waitingActions } from '@/core/queue/state';

import {
  sessionExerciseFrom,
  sessionFrom,
  type CoachingSession,
  type SessionChanges,
  type SessionExercise,
  type SessionExerciseChanges,
} from '../sessionRecords';
import {
  changeExercise,
  changeSession,
  replaceSession,
  withExerciseChanges,
  type ExerciseTarget,
} from './sessionChanges';
import { sessionExercisePath, sessionPath } from './sessionPaths';
import { changeKept } from './sources';
import type { CoachingState } from './types';

interface SessionTarget {
  id: string;
}
interface SessionUpdate extends SessionTarget {
  payload: SessionChanges;
}
interface ExerciseUpdate extends ExerciseTarget {
  payload: SessionExerciseChanges;
}

type Change = ReturnType<typeof changeSession>;

const keyOf = (sessionId: string) => `coaching.session:${sessionId}`;
/** All that is done to a session reaches the server in its order. What that refuses stays, for `RefusedEdits` to tell. */
const ofSession = { dedupeKey: ({ id }: SessionTarget) => keyOf(id), keepsRefused: true };
const ofExercise = { dedupeKey: ({ sessionId }: ExerciseTarget) => keyOf(sessionId), keepsRefused: true };

const changed = (state: CoachingState, change: Change): CoachingState => ({
  ...state,
  coachSessions: change(state.coachSessions),
});

const unlessRefused =
  <Payload>(changeOf: (payload: Payload) => Change) =>
  (shown: CoachingState, payload: Payload, entry: OutboxEntry): CoachingState =>
    isGivenUp(entry) ? shown : changed(shown, changeOf(payload));

/** Of the answer only what was changed: something else may have been done since it was given. */
const answered = <Item extends object>(answer: Item, ...names: string[]): Partial<Item> =>
  Object.fromEntries(Object.entries(answer).filter(([name]) => names.includes(name))) as Partial<Item>;

export const queueSessionUpdate = defineAction<SessionUpdate, CoachingState, CoachingSession>(
  'coaching.session.update',
  {
    ...ofSession,
    change: unlessRefused(({ id, payload }) => changeSession(id, (session) => ({ ...session, ...payload }))),
    reconcile: (saved, answer, { id, payload }) =>
      changed(
        saved,
        changeSession(id, (session) => ({ ...session, ...answered(answer, ...Object.keys(payload)) })),
      ),
    async send({ id, payload }, isCurrent) {
      const { scheduledAt, durationMinutes, sessionType, ...others } = payload;
      const { data } = await client.patch<object>(sessionPath(id), {
        scheduled_at: scheduledAt,
        duration_minutes: durationMinutes,
        session_type: sessionType,
        ...others,
      });
      const session = sessionFrom(data);
      if (isCurrent()) await changeKept('coachSessions', replaceSession(session));
      return session;
    },
  },
);

const withoutSession = ({ id }: SessionTarget) => changeSession(id, () => null);

export const queueSessionDelete = defineAction<SessionTarget, CoachingState>('coaching.session.delete', {
  ...ofSession,
  change: unlessRefused(withoutSession),
  async send(session, isCurrent) {
    await deleteAt(sessionPath(session.id));
    if (isCurrent()) await changeKept('coachSessions', withoutSession(session));
  },
});

/** As the server reads them: what is missing stays as it is, and null clears. */
export const exerciseBody = (changes: SessionExerciseChanges) => ({
  name_override: changes.nameOverride,
  sets: changes.sets,
  reps: changes.reps,
  duration_sec: changes.durationSec,
  rest_sec: changes.restSec,
  weight_kg: changes.weightKg,
  coach_notes: changes.coachNotes,
  order: changes.order,
});

const withExercise = (target: ExerciseTarget, exercise: SessionExercise) => changeExercise(target, () => exercise);

export const queueExerciseUpdate = defineAction<ExerciseUpdate, CoachingState, SessionExercise>(
  'coaching.session-exercise.update',
  {
    ...ofExercise,
    change: unlessRefused(({ payload, ...target }) =>
      changeExercise(target, (exercise) => withExerciseChanges(exercise, payload)),
    ),
    reconcile: (saved, answer, { payload, ...target }) =>
      changed(
        saved,
        changeExercise(target, (exercise) => ({
          ...exercise,
          ...answered(answer, 'displayName', ...Object.keys(payload)),
        })),
      ),
    async send({ payload, ...target }, isCurrent) {
      const path = sessionExercisePath(target.sessionId, target.exerciseId);
      const { data } = await client.patch<object>(path, exerciseBody(payload));
      const exercise = sessionExerciseFrom(data);
      if (isCurrent()) await changeKept('coachSessions', withExercise(target, exercise));
      return exercise;
    },
  },
);

const withoutExercise = (target: ExerciseTarget) => changeExercise(target, () => null);

export const queueExerciseDelete = defineAction<ExerciseTarget, CoachingState>('coaching.session-exercise.delete', {
  ...ofExercise,
  change: unlessRefused(withoutExercise),
  async send(target, isCurrent) {
    await deleteAt(sessionExercisePath(target.sessionId, target.exerciseId));
    if (isCurrent()) await changeKept('coachSessions', withoutExercise(target));
  },
});

export const sessionEdits = [queueSessionUpdate, queueSessionDelete, queueExerciseUpdate, queueExerciseDelete];

/** Resolves once the server has heard of the session's edits, so that what follows isn't undone by them. */
export async function editsArrived(sessionId: string, patienceMs: number): Promise<void> {
  const isWaiting = () => waitingActions().some((entry) => entry.dedupeKey === keyOf(sessionId) && !isGivenUp(entry));
  if (!isWaiting()) return;
  await new Promise<void>((resolve, reject) => {
    const giveUp = () => {
      stop();
      reject(new Error('Earlier changes still wait for the server.'));
    };
    const timer = setTimeout(giveUp, patienceMs);
    const stop = useSocialOutbox.subscribe(() => {
      if (isWaiting()) return;
      clearTimeout(timer);
      stop();
      resolve();
    });
  });
}
