import type { Data } from '../../data';
import { canSeeExercise, exerciseRecord, exercises, type Exercise } from '../exercises/records';
import type { Person } from '../people/records';
import { itemsOf, workoutRow, type Workout, type WorkoutItem } from './records';
import { setsOn, workoutSessions } from './sessions';

/** A workout with its exercises. */
export function workoutDetail(data: Data, visitor: Person | null, workout: Workout) {
  const coached = data
    .table(workoutSessions)
    .find((one) => one.workoutId === workout.id && one.personId === visitor?.id && one.coachId !== null);
  return {
    ...workoutRow(data, visitor, workout),
    exercises: itemsOf(data, workout.id).map((item) => ({
      ...itemRecord(data, visitor, item),
      // Ticked off by the coach, on another phone.
      done_sets: coached && setsOn(coached, item).flatMap((set) => (set.completedAt === null ? [] : set.setNumber)),
    })),
  };
}

function itemRecord(data: Data, visitor: Person | null, item: WorkoutItem) {
  const { id, exerciseId, order, sets, reps, weightKg, restSec, notes, templateSets } = item;
  // Exercises stay for as long as a workout uses them.
  const exercise = data.table(exercises).get(exerciseId) as Exercise;
  return {
    id,
    exercise_id: exerciseId,
    order,
    sets,
    reps,
    weight_kg: weightKg,
    weightKg,
    rest_sec: restSec,
    restSec,
    notes,
    template_sets: templateSets.map((set) => ({
      set_number: set.setNumber,
      reps: set.reps,
      weight_kg: set.weightKg,
    })),
    exercise: {
      ...exerciseRecord(data, visitor, exercise),
      // Shown in the workout only: its own page is closed to this visitor, and so are its likes.
      isSnapshot: !canSeeExercise(data, visitor, exercise),
    },
  };
}
