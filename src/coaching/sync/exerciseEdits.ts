import { ApiRequestError, client, stopOthers } from '@/core/api/client';
import { deleteAt } from '@/core/api/deleteAt';
import { findMade } from '@/core/api/findMade';
import { madeId } from '@/core/queue/madeIds';

import {
  sessionExerciseFrom,
  type NewSessionExercise,
  type SessionExercise,
  type SessionExerciseChanges,
} from '../sessionRecords';
import { defineSessionEdit } from './defineSessionEdit';
import { changeExercise, withExerciseChanges, type AnySession } from './sessionChanges';
import { answered } from './sessionEdits';
import { livePath, sessionExercisePath, sessionPath } from './sessionPaths';

export interface AddedExercise {
  sessionId: string;
  /** What this phone calls it until the server has given it an id. */
  clientId: string;
  name: string;
  /** How many exercises stand before it. */
  place: number;
  exercise: NewSessionExercise;
}

export interface ExerciseTarget {
  sessionId: string;
  exerciseId: string;
  /** Of an exercise that the server didn't know yet. */
  added?: AddedExercise;
}
interface ExerciseUpdate extends ExerciseTarget {
  payload: SessionExerciseChanges;
}

const sessionOf = ({ sessionId }: { sessionId: string }) => sessionId;

/** As the server reads them: what is missing stays as it is, and null clears. */
const exerciseBody = (changes: SessionExerciseChanges) => ({
  name_override: changes.nameOverride,
  sets: changes.sets,
  reps: changes.reps,
  duration_sec: changes.durationSec,
  rest_sec: changes.restSec,
  weight_kg: changes.weightKg,
  coach_notes: changes.coachNotes,
  order: changes.order,
});

/** An earlier send may have made it, though nobody heard so. */
async function findAdded({ sessionId, name, place }: AddedExercise, since = 0): Promise<SessionExercise | undefined> {
  const found = await findMade(since, {
    path: livePath(sessionId),
    listIn: 'exercises',
    isIt: ({ text }, index) => index >= place && text('exerciseName') === name,
  });
  return found && sessionExerciseFrom(found.data);
}

/** What the server doesn't know yet goes by this phone's name for it, so what it was added with goes along. */
export const targetOf = (sessionId: string, exerciseId: string): ExerciseTarget => ({
  sessionId,
  exerciseId: madeId(exerciseId) ?? exerciseId,
  added: [...queueExerciseAdd.waiting(), ...queueExerciseAdd.refused()].find(
    ({ payload }) => payload.clientId === exerciseId,
  )?.payload,
});

/** What stood before it may have been removed since it was added. */
const findMoved = async (added: AddedExercise) => (await findAdded(added)) ?? (await findAdded({ ...added, place: 0 }));

const NOT_THERE = 'This exercise is not in the session.';

/** For what is sent next, so it rejects once somebody else has signed in. */
export async function pathOf(
  { sessionId, exerciseId, added }: ExerciseTarget,
  isCurrent: () => boolean,
): Promise<string> {
  const id = added ? (madeId(added.clientId) ?? (await findMoved(added))?.id) : exerciseId;
  stopOthers(isCurrent);
  if (id === undefined) throw new ApiRequestError(NOT_THERE, { status: 404, data: { detail: NOT_THERE } });
  return sessionExercisePath(sessionId, id);
}

/** Where the server has it already, it only gets this phone's name for it. */
function withAdded<Session extends AnySession>(
  session: Session,
  { clientId, name, place }: AddedExercise,
  made: SessionExercise,
): Session {
  const { exercises } = session;
  const known = exercises.findIndex(
    (one, index) => one.addedAs === clientId || (one.addedAs === '' && index >= place && one.exerciseName === name),
  );
  const added = { ...(exercises[known] ?? made), addedAs: clientId };
  const [before, after] = known < 0 ? [place, place] : [known, known + 1];
  return { ...session, exercises: [...exercises.slice(0, before), added, ...exercises.slice(after)] };
}

/** What the server chooses where a coach says nothing else. */
const USUAL = { sets: 3, reps: 10, restSec: 60 };

export const queueExerciseAdd = defineSessionEdit<AddedExercise, SessionExercise>('coaching.session-exercise.add', {
  sessionOf,
  change: (session, added) =>
    withAdded(
      session,
      added,
      sessionExerciseFrom({ ...USUAL, exerciseName: added.name, ...added.exercise, id: added.clientId }),
    ),
  accept: withAdded,
  find: findAdded,
  async send({ sessionId, clientId, exercise }) {
    const body = {
      session: sessionId,
      exercise: exercise.exercise || undefined,
      ...exerciseBody(exercise),
      name_override: exercise.nameOverride || undefined,
    };
    const path = `${sessionPath(sessionId)}exercises/`;
    return sessionExerciseFrom((await client.post<object>(path, body, { idempotencyKey: clientId })).data);
  },
});

export const queueExerciseUpdate = defineSessionEdit<ExerciseUpdate, SessionExercise>(
  'coaching.session-exercise.update',
  {
    sessionOf,
    change: (session, { exerciseId, payload }) =>
      changeExercise(session, exerciseId, (exercise) => withExerciseChanges(exercise, payload)),
    accept: (session, { exerciseId, payload }, answer) =>
      changeExercise(session, exerciseId, (exercise) => ({
        ...exercise,
        ...answered(answer, { displayName: '', ...payload }),
      })),
    async send({ payload, ...target }, isCurrent) {
      const path = await pathOf(target, isCurrent);
      return sessionExerciseFrom((await client.patch<object>(path, exerciseBody(payload))).data);
    },
  },
);

export const queueExerciseDelete = defineSessionEdit<ExerciseTarget>('coaching.session-exercise.delete', {
  sessionOf,
  change: (session, { exerciseId }) => changeExercise(session, exerciseId, () => null),
  send: async (target, isCurrent) => deleteAt(await pathOf(target, isCurrent)),
});
