/*
 * Lets a coach build and correct the exercise list of a session and log the sets that were done. A
 * request's snake_case fields are first checked and renamed, then merged into a copy of the
 * exercise, and the whole list is written back to the session's row. Each of these writes ends in
 * save, which also hands a completed session to keepTraining, so a correction made afterwards gets
 * there too. The list's order is the order of training, and an exercise's id is its number within
 * the session.
 */
import type { Area } from '../../area';
import { now } from '../../clock';
import type { Data } from '../../data';
import { addExercise, exerciseFor, ownExercises } from '../exercises/records';
import { changes, flag, id, nullable, number, optional, record, text, title } from '../../input';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import {
  coachingSessions,
  exerciseRecord,
  liveRecord,
  NEW_EXERCISE,
  ownSession,
  pastMoment,
  sessionFor,
  type CoachingSession,
  type SessionExercise,
  type SetLog,
} from './sessions';
import { keepTraining } from './training';

const MAX_EXERCISES = 100;
const MAX_SETS = 100;
const count = number({ min: 0, max: 100_000, whole: true });
const weight = number({ min: 0, max: 100_000 });
const words = text({ max: 5000 });

const readPlanned = changes({
  name_override: nullable(text({ max: 200 }), ''),
  sets: number({ min: 1, max: MAX_SETS, whole: true }),
  reps: nullable(count, null),
  duration_sec: nullable(count, null),
  rest_sec: count,
  weight_kg: weight,
  coach_notes: words,
  order: count,
});
/**
 * A null exercise counts like one that wasn't sent, so exerciseIn goes on to the name.
 */
const readLibrary = record({ exercise: optional(nullable(id, undefined), undefined) });
const readName = record({ name_override: title });
const readSet = record({
  set_number: number({ min: 1, max: MAX_SETS, whole: true }),
  reps_actual: optional(nullable(count, null), null),
  weight_kg_actual: optional(nullable(weight, null), null),
  rest_sec_actual: optional(nullable(count, null), null),
  is_completed: optional(flag, true),
  notes: optional(words, ''),
  happened_at: optional(pastMoment, undefined),
});
const readNotes = record({ actual_notes: words });

/** The planned values as the session holds them; what wasn't sent stays out. */
function plannedIn(body: unknown): { order: number | undefined; values: Partial<SessionExercise> } {
  // The order is a place in the list and no field of the exercise, so it goes back separately.
  const { order, ...sent } = readPlanned(body);
  const names = {
    name_override: 'nameOverride',
    sets: 'sets',
    reps: 'reps',
    duration_sec: 'durationSec',
    rest_sec: 'restSec',
    weight_kg: 'weightKg',
    coach_notes: 'coachNotes',
  } as const;
  // Only keys that were sent are renamed, so spreading the values over an exercise leaves its
  // other fields alone: { sets: 4, rest_sec: 90 } becomes { sets: 4, restSec: 90 }.
  const values = Object.entries(sent).map(([key, value]) => [names[key as keyof typeof names], value]);
  return { order, values: Object.fromEntries(values) as Partial<SessionExercise> };
}

/** The exercise that a request names. A name alone becomes one of the coach's own. */
function exerciseIn(data: Data, viewer: Person, body: unknown): string {
  const { exercise } = readLibrary(body);
  if (exercise !== undefined) return exerciseFor(data, viewer, exercise).id;
  // The name is read as a title only when no exercise was given; in a request with an exercise it
  // is just an override of the name.
  const { name_override: name } = readName(body);
  // Upper and lower case don't matter here: "bench press" finds the coach's "Bench Press" instead
  // of adding a second one.
  const known = ownExercises(data, viewer).find((one) => one.name.toLowerCase() === name.toLowerCase());
  return (known ?? addExercise(data, { ownerId: viewer.id, name, muscleGroup: '', createdAt: now() })).id;
}

type ById = { Params: { id: string } };
type ByExercise = { Params: { id: string; exerciseId: string } };

/** What a coach does with the exercises of a session, beforehand and while it takes place. */
export const area: Area = {
  routes(app, { data }) {
    // Changes to a session have to go through here. Writing to the table directly would leave
    // keepTraining without the new state of a completed session.
    const save = (session: Readonly<CoachingSession>, changed: Partial<CoachingSession>) => {
      const saved = data.table(coachingSessions).update(session.id, changed);
      if (saved.status === 'completed') keepTraining(data, saved);
      return saved;
    };
    const exerciseOf = (session: Readonly<CoachingSession>, exerciseId: string) => {
      const exercise = session.exercises.find((one) => one.id === exerciseId);
      if (!exercise) throw new Refusal(404, 'This exercise is no longer in the session.');
      return exercise;
    };
    // Refuses with 404 before anything is written when the exercise is gone. The merged exercise
    // is returned because the session passed in may still hold the old one.
    const change = (session: Readonly<CoachingSession>, exerciseId: string, values: Partial<SessionExercise>) => {
      const changed = { ...exerciseOf(session, exerciseId), ...values };
      save(session, { exercises: session.exercises.map((one) => (one.id === exerciseId ? changed : one)) });
      return changed;
    };

    // Reading goes through sessionFor, while every change below goes through ownSession.
    app.get<ById>('/api/coaching/sessions/:id/live/', ({ params, viewer }) =>
      liveRecord(data, viewer, sessionFor(data, viewer, params.id)),
    );

    app.post<ById>('/api/coaching/sessions/:id/exercises/', ({ body, params, viewer }, reply) => {
      const session = ownSession(data, viewer, params.id);
      if (session.exercises.length >= MAX_EXERCISES) throw new Refusal(400, 'This session is full.');
      // Without an order it is Infinity, which toSpliced cuts down to the list's length, so the
      // exercise lands at the end.
      const { order = Infinity, values } = plannedIn(body);
      // This may add an exercise to the coach's own, so it comes after the checks above: a full
      // session or a bad value leaves none behind.
      const exerciseId = exerciseIn(data, viewer, body);
      // Counts what was ever added, not what is there. After three additions and one removal the
      // next id is "4", so it can't meet the id of an exercise still in the list.
      const exercisesAdded = session.exercisesAdded + 1;
      const added = { ...NEW_EXERCISE, ...values, exerciseId, id: String(exercisesAdded) };
      save(session, { exercises: session.exercises.toSpliced(order, 0, added), exercisesAdded });
      reply.code(201);
      return exerciseRecord(data, added);
    });

    app.patch<ByExercise>('/api/coaching/sessions/:id/exercises/:exerciseId/', ({ body, params, viewer }) => {
      const session = ownSession(data, viewer, params.id);
      const { order, values } = plannedIn(body);
      const changed = change(session, params.exerciseId, values);
      if (order !== undefined) {
        // The order counts places in the list without the moved exercise: A moved to 1 in A, B, C
        // gives B, A, C. The session was read before the change above, so the changed exercise is
        // put in by hand and not taken from it.
        const others = session.exercises.filter((one) => one.id !== changed.id);
        save(session, { exercises: others.toSpliced(order, 0, changed) });
      }
      return exerciseRecord(data, changed);
    });

    app.delete<ByExercise>('/api/coaching/sessions/:id/exercises/:exerciseId/', ({ params, viewer }, reply) => {
      const session = ownSession(data, viewer, params.id);
      // An exercise that is already gone gets a 404 here instead of a save that changes nothing.
      const { id: removed } = exerciseOf(session, params.exerciseId);
      save(session, { exercises: session.exercises.filter((one) => one.id !== removed) });
      reply.code(204).send();
    });

    // There is one record for each set, however often a thumb or a phone sends it.
    app.post<ByExercise>('/api/coaching/sessions/:id/exercises/:exerciseId/sets/', ({ body, params, viewer }) => {
      const session = ownSession(data, viewer, params.id);
      const sent = readSet(body);
      const { logged } = exerciseOf(session, params.exerciseId);
      // The record as it was, needed for its moment of completion: a repeated set keeps that one,
      // a new one takes happened_at if sent, or else the present. Sending a set as not completed
      // clears the moment. The other values are replaced whole, so repetitions left out become
      // null.
      const before = logged.find((set) => set.setNumber === sent.set_number);
      const set: SetLog = {
        setNumber: sent.set_number,
        reps: sent.reps_actual,
        weightKg: sent.weight_kg_actual,
        restSec: sent.rest_sec_actual,
        notes: sent.notes,
        completedAt: sent.is_completed ? (before?.completedAt ?? sent.happened_at ?? now()) : null,
      };
      // The new record replaces the one with the same number, and sorting puts late ones in their
      // place: 1 and 3, then 2, are kept as 1, 2, 3.
      const others = logged.filter((one) => one.setNumber !== set.setNumber);
      const changed = change(session, params.exerciseId, {
        logged: [...others, set].sort((a, b) => a.setNumber - b.setNumber),
      });
      return exerciseRecord(data, changed);
    });

    app.patch<ByExercise>('/api/coaching/sessions/:id/exercises/:exerciseId/notes/', ({ body, params, viewer }) => {
      const { actual_notes: actualNotes } = readNotes(body);
      return exerciseRecord(data, change(ownSession(data, viewer, params.id), params.exerciseId, { actualNotes }));
    });
  },
};
