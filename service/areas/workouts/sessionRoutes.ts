/*
 * Lets a person open or complete a workout's session for a day, list what they trained on a day,
 * change or log sets, and look up earlier lifts of an exercise. The routes that write look up what
 * was asked for before they store anything. Changed sets go through resizeSets and asLogged into
 * logSets, which replaces that exercise's whole entry in the session. Apart from the history,
 * answers are built by sessionRecord.
 */
import type { Area } from '../../area';
import { now, ownDay } from '../../clock';
import { changes, day, flag, id, inCamelCase, number, optional, record } from '../../input';
import { raiseLevel } from '../leagues/levels';
import { people } from '../people/records';
import { Refusal } from '../../refusal';
import {
  itemFor,
  itemsOf,
  MAX_SETS,
  ownWorkout,
  plannedSets,
  resizeSets,
  workoutFor,
  workoutItems,
  workouts,
  type PlannedSet,
} from './records';
import {
  asLogged,
  completeSession,
  isPlanned,
  isTrained,
  lastLifted,
  logSets,
  sessionOn,
  sessionRecord,
  setsOn,
  volumeOf,
  wantedCountOn,
  workoutSessions,
} from './sessions';
import { SET_VALUES } from './itemRoutes';

const setNumber = number({ min: 1, max: MAX_SETS, whole: true });
const readSession = record({ workoutId: id, date: optional(day, undefined), complete: optional(flag, false) });
const readDay = record({ date: day });
const readChange = changes({
  ...SET_VALUES,
  setCount: setNumber,
  restSec: number({ min: 0, max: 3600, whole: true }),
  saveAsDefault: flag,
});
const readSet = record({
  ...SET_VALUES,
  workoutId: id,
  workoutExerciseId: id,
  setNumber,
  date: day,
  isCompleted: flag,
});
const readHistory = record({
  currentWorkoutId: optional(id, undefined),
  limit: optional(number({ min: 1, max: 100, whole: true }), 10),
});

type ById = { Params: { id: string } };
type ByItem = { Params: { id: string; itemId: string } };

/** What people do of their workouts day by day, and how much they lifted before. */
export const area: Area = {
  routes(app, { data }) {
    const sessions = data.table(workoutSessions);

    app.post('/api/workout-sessions/', ({ body, viewer }) => {
      // Without a date the session falls on the service's own day, which can differ from the day
      // where the person is.
      const { workoutId, date = ownDay(), complete } = readSession(inCamelCase(body));
      const workout = workoutFor(data, viewer, workoutId);
      const session = sessionOn(data, viewer.id, workout.id, date);
      // True only when this request completes the session, as completeSession returns false for
      // one that already is. A request sent again therefore changes neither updatedAt nor the
      // level.
      const isNews = complete && completeSession(data, session);
      if (isNews && workout.ownerId === viewer.id) data.table(workouts).update(workout.id, { updatedAt: now() });
      if (isNews) raiseLevel(data, viewer);
      return sessionRecord(data, viewer, session);
    });

    app.get('/api/workout-sessions/', ({ query, viewer }) => {
      const { date } = readDay(query);
      const trained = sessions.filter((one) => one.personId === viewer.id && one.date === date && isTrained(one));
      return { sessions: trained.map((session) => sessionRecord(data, viewer, session)) };
    });

    app.put<ByItem>('/api/workout-sessions/:id/exercise-items/:itemId/', ({ body, params, viewer }) => {
      const session = sessions.get(params.id);
      // A missing session yields undefined here, which equals no person's id, so it gets the same
      // answer as somebody else's.
      if (session?.personId !== viewer.id) throw new Refusal(404, 'This training does not exist.');
      const workout = workoutFor(data, viewer, session.workoutId);
      const item = itemFor(data, workout, params.itemId);
      const { restSec, saveAsDefault, setCount, ...values } = readChange(inCamelCase(body));
      // The rest time is kept with the person and not with the exercise. The request ends here, so
      // set values sent along are not stored.
      if (restSec !== undefined) {
        data.table(people).update(viewer.id, { defaultWorkoutRestSec: restSec });
        return sessionRecord(data, viewer, session);
      }

      // An exercise without sets gets its first one here, or there would be nothing to hold the new value.
      const change = <Known extends PlannedSet>(sets: Known[]) =>
        resizeSets(sets, setCount ?? Math.max(1, sets.length), item).map((set) => ({ ...set, ...values }));
      if (saveAsDefault) ownWorkout(data, viewer, workout.id);
      // With saveAsDefault, a day that still follows the plan needs no entry, since setsOn falls
      // back to the plan saved below. A day with sets of its own would go on showing those, so
      // they change too.
      if (!saveAsDefault || !isPlanned(session, item)) {
        logSets(data, session, item, change(setsOn(session, item)).map(asLogged), setCount);
      }
      if (saveAsDefault) {
        // Starts from the plan and not from the day's sets, so what was lifted differently on this
        // day doesn't slip into it.
        const templateSets = change(plannedSets(item));
        data.table(workoutItems).update(item.id, { ...values, sets: templateSets.length, templateSets });
        data.table(workouts).update(workout.id, { updatedAt: now() });
      }
      return sessionRecord(data, viewer, session);
    });

    app.post('/api/workout-session-sets/', ({ body, viewer }) => {
      const logged = readSet(inCamelCase(body));
      const workout = workoutFor(data, viewer, logged.workoutId);
      const item = itemFor(data, workout, logged.workoutExerciseId);
      const session = sessionOn(data, viewer.id, workout.id, logged.date);
      const known = setsOn(session, item);
      // This only grows the list: with three sets known, logging number 5 asks for five, while
      // logging number 2 leaves three.
      const sets = resizeSets(known, Math.max(known.length, logged.setNumber), item).map(asLogged);
      const changed = sets.map((set) => {
        if (set.setNumber !== logged.setNumber) return set;
        const { reps, weightKg, isCompleted } = logged;
        return { ...set, reps, weightKg, completedAt: isCompleted ? (set.completedAt ?? now()) : null };
      });
      // Who takes a set out of the workout opens it first, and either can arrive before the other.
      const isTakenOut =
        !logged.isCompleted && logged.setNumber === sets.length && sets.length > wantedCountOn(session, item);
      // Suppose four sets become three. If the new count came first, three are known, opening
      // number 4 makes four again, and that exceeds the wanted three, so the last is dropped. If
      // the opening comes first, four are still wanted and the set stays until the count arrives.
      logSets(data, session, item, isTakenOut ? changed.slice(0, -1) : changed);
      return sessionRecord(data, viewer, session);
    });

    app.get<ById>('/api/exercises/:id/history/', ({ params, query, viewer }) => {
      const { currentWorkoutId, limit } = readHistory(query);
      const records = data
        .table(workouts)
        .filter((workout) => workout.ownerId === viewer.id && workout.id !== currentWorkoutId)
        .sort((a, b) => b.updatedAt.localeCompare(a.updatedAt))
        .flatMap((workout) => itemsOf(data, workout.id).map((item) => ({ workout, item })))
        .filter(({ item }) => item.exerciseId === params.id)
        .map((record) => ({ ...record, sets: lastLifted(data, viewer.id, record.item) }))
        .filter(({ sets }) => sets.length > 0);
      // Math.max would give -Infinity for no sets, which the last filter rules out. Here
      // templateSets and setCount tell what was lifted, whereas sets, reps and weightKg come from
      // the workout's item.
      return {
        items: records.slice(0, limit).map(({ workout, item, sets }) => ({
          workoutTitle: workout.title,
          workoutUpdatedAt: workout.updatedAt,
          workoutCreatedAt: workout.createdAt,
          templateSets: sets,
          setCount: sets.length,
          maxWeightKg: Math.max(...sets.map((set) => set.weightKg)),
          totalVolumeKg: volumeOf(sets),
          sets: item.sets,
          reps: item.reps,
          weightKg: item.weightKg,
        })),
      };
    });
  },
};
