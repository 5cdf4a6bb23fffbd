import { client } from '@/core/api/client';
import { madeId } from '@/core/queue/madeIds';
import { discardFailedAction } from '@/core/queue/store';

import type { SessionSetLog, SetLog } from '../sessionRecords';
import { defineSessionEdit } from './defineSessionEdit';
import { pathOf, type ExerciseTarget } from './exerciseEdits';
import { changeExercise, withSet, type AnySession } from './sessionChanges';

export interface LoggedSet extends ExerciseTarget {
  set: SetLog;
  /** When it was done. */
  at: string;
}

const logOf = ({ set, at }: LoggedSet, { coachUsername }: AnySession): SessionSetLog => ({
  setNumber: set.setNumber,
  repsActual: set.repsActual ?? null,
  weightKgActual: set.weightKgActual ?? null,
  isCompleted: set.isCompleted ?? true,
  completedAt: set.isCompleted === false ? null : at,
  loggedByUsername: coachUsername,
});

/** A set that is logged, corrected or taken back. */
export const queueSetLog = defineSessionEdit<LoggedSet>('coaching.session-set.log', {
  sessionOf: ({ sessionId }) => sessionId,
  change: (session, logged) =>
    changeExercise(session, logged.exerciseId, (exercise) =>
      withSet(exercise, { ...logOf(logged, session), unsaved: 'waiting' }),
    ),
  // What was entered is there for another try. A set that the server has stays as it is.
  refused: (session, logged) =>
    changeExercise(session, logged.exerciseId, (exercise) => {
      const log = logOf(logged, session);
      const isKnown = exercise.loggedSets.some((set) => set.setNumber === log.setNumber && set.isCompleted);
      if (isKnown || !log.isCompleted) return exercise;
      return withSet(exercise, { ...log, isCompleted: false, completedAt: null, unsaved: 'refused' });
    }),
  accept: (session, logged) =>
    changeExercise(session, logged.exerciseId, (exercise) => withSet(exercise, logOf(logged, session))),
  async send({ set, at, ...target }, isCurrent) {
    await client.post(`${await pathOf(target, isCurrent)}sets/`, {
      set_number: set.setNumber,
      reps_actual: set.repsActual,
      weight_kg_actual: set.weightKgActual,
      rest_sec_actual: set.restSecActual,
      is_completed: set.isCompleted,
      notes: set.notes,
      happened_at: at,
    });
  },
});

const idOf = ({ exerciseId }: ExerciseTarget) => madeId(exerciseId) ?? exerciseId;

/** Drops what the server has refused of one set, or of all sets of a session. */
export function forgetRefused(gone: LoggedSet | { sessionId: string }): void {
  const isGone = (log: LoggedSet) =>
    log.sessionId === gone.sessionId &&
    (!('set' in gone) || (log.set.setNumber === gone.set.setNumber && idOf(log) === idOf(gone)));
  for (const { id, payload } of queueSetLog.refused()) if (isGone(payload)) void discardFailedAction(id);
}
