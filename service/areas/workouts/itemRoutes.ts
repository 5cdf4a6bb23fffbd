/*
 * Registers the routes by which the owner of a workout edits its exercise items and their planned
 * sets. Adding, removing and reordering build a full list and pass it to `replace`, which checks
 * exercises new to the workout before `setItems` writes anything. Changes to one item write that
 * item themselves and then hand today's sets to `planToday`. Both ways end in `changed`, which
 * stamps the workout and builds the answer from the tables, so it has to run after the writes.
 */
import type { Area } from '../../area';
import { now } from '../../clock';
import { exerciseFor } from '../exercises/records';
import { changes, id, inCamelCase, listOf, nullable, number, record, text } from '../../input';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import {
  itemFor,
  itemsOf,
  MAX_SETS,
  ownWorkout,
  resizeSets,
  setCountOf,
  setItems,
  workoutItems,
  workouts,
  workoutsOf,
  type PlannedSet,
  type WantedItem,
  type Workout,
} from './records';
import { workoutDetail } from './detail';
import { planToday } from './sessions';

const MAX_ITEMS = 500;
const count = number({ min: 0, max: 100_000, whole: true });
/** What the sets of an exercise can be given. */
export const SET_VALUES = { reps: count, weightKg: number({ min: 0, max: 100_000 }) };

const readExerciseId = record({ exerciseId: id });
const readTargets = changes({ ...SET_VALUES, sets: count, restSec: count });
const readItem = changes({ workoutExerciseId: nullable(id, undefined), notes: text({ max: 5000 }) });
/**
 * An `order` that the app sends isn't read: the place in the list decides, because `setItems`
 * numbers the items anew.
 */
const readList = listOf(
  (value): WantedItem => {
    const given = inCamelCase(value);
    const { workoutExerciseId, ...values } = readItem(given);
    // Without an id of its own the element gets `id: undefined`, which equals no item, so
    // `matchItems` falls back to the exercise.
    return { ...readExerciseId(given), ...readTargets(given), ...values, id: workoutExerciseId };
  },
  { max: MAX_ITEMS },
);
const readAdded = record({ exerciseIds: listOf(id) });
const readRemoved = record({ workoutExerciseIds: listOf(id, { max: MAX_ITEMS }) });
const readSet = record(SET_VALUES);
const readSetNumber = record({ setNumber: number({ min: 1, max: MAX_SETS, whole: true }) });

type ById = { Params: { id: string } };
type ByItem = { Params: { id: string; itemId: string } };
type BySet = { Params: { id: string; itemId: string; setNumber: string } };

/** What the owner of a workout does with the exercises in it. */
export const area: Area = {
  routes(app, { data }) {
    const items = data.table(workoutItems);

    const changed = (viewer: Person, { id }: Workout) =>
      workoutDetail(data, viewer, data.table(workouts).update(id, { updatedAt: now() }));

    const replace = (viewer: Person, workout: Workout, wanted: WantedItem[]) => {
      const known = itemsOf(data, workout.id).map((item) => item.exerciseId);
      // Runs through the whole list before the first write, so a refused exercise leaves the
      // workout as it was. Exercises that are already in it aren't looked up again.
      for (const { exerciseId } of wanted) if (!known.includes(exerciseId)) exerciseFor(data, viewer, exerciseId);
      setItems(data, workout.id, wanted);
      return changed(viewer, workout);
    };

    // The present items go along with their ids and so claim themselves in `matchItems`. That is
    // why an added exercise becomes a new item even if the workout has it: squat, plank plus squat
    // gives three items.
    const add = (viewer: Person, workout: Workout, exerciseIds: string[]) =>
      replace(viewer, workout, [...itemsOf(data, workout.id), ...exerciseIds.map((exerciseId) => ({ exerciseId }))]);

    app.put<ById>('/api/workouts/:id/exercises/', ({ body, params, viewer }) =>
      replace(viewer, ownWorkout(data, viewer, params.id), readList(body, 'body')),
    );

    app.post<ById>('/api/workouts/:id/add_exercises/', ({ body, params, viewer }) =>
      add(viewer, ownWorkout(data, viewer, params.id), readAdded(inCamelCase(body)).exerciseIds),
    );

    app.post('/api/workouts/last/add_exercise/', ({ body, viewer }) => {
      // The viewer's list also holds workouts that only mention them, and those are passed over.
      const last = workoutsOf(data, viewer).find((workout) => workout.ownerId === viewer.id);
      if (!last) throw new Refusal(404, 'You have no workout yet.');
      add(viewer, last, [readExerciseId(inCamelCase(body)).exerciseId]);
      return { workoutId: last.id };
    });

    app.post<ById>('/api/workouts/:id/remove_exercises/', ({ body, params, viewer }) => {
      const workout = ownWorkout(data, viewer, params.id);
      const { workoutExerciseIds } = readRemoved(inCamelCase(body));
      const left = itemsOf(data, workout.id).filter((item) => !workoutExerciseIds.includes(item.id));
      return replace(viewer, workout, left);
    });

    app.patch<ByItem>('/api/workouts/:id/exercise-items/:itemId/', ({ body, params, viewer }) => {
      const workout = ownWorkout(data, viewer, params.id);
      const item = itemFor(data, workout, params.itemId);
      const targets = readTargets(inCamelCase(body));
      // The targets only fill in sets that are missing; sets that exist keep their values. Without
      // `sets` in the body the count stays what it was.
      const templateSets = resizeSets(item.templateSets, targets.sets ?? item.templateSets.length, {
        ...item,
        ...targets,
      });
      items.update(item.id, { ...targets, templateSets });
      const { sets: setCount } = targets;
      // New reps or weights alone don't touch today's sets, only a new number of them does.
      if (setCount !== undefined) planToday(data, viewer.id, item, (sets) => resizeSets(sets, setCount, item));
      return changed(viewer, workout);
    });

    app.put<BySet>('/api/workouts/:id/exercise-items/:itemId/template-sets/:setNumber/', ({ body, params, viewer }) => {
      const workout = ownWorkout(data, viewer, params.id);
      const item = itemFor(data, workout, params.itemId);
      const { setNumber } = readSetNumber(params);
      const set = { setNumber, ...readSet(inCamelCase(body)) };
      // Fills up first and puts the new set in afterwards, so it isn't copied into later ones:
      // 8x60 as set 1 of three at 10x40 gives 8x60 10x40 10x40.
      const withSet = (sets: PlannedSet[], setCount: number) =>
        resizeSets(sets, Math.max(setCount, setNumber), item).map((one) => (one.setNumber === setNumber ? set : one));
      items.update(item.id, { templateSets: withSet(item.templateSets, setCountOf(item)) });
      planToday(data, viewer.id, item, (sets) => withSet(sets, sets.length));
      return changed(viewer, workout);
    });
  },
};
