import { now } from '../../clock';
import type { Data } from '../../data';
import { addExercise, ownExercises, publicExercises } from '../exercises/records';
import type { Person } from '../people/records';
import { addWorkout, workouts } from '../workouts/records';
import type { StrengthDay } from './plan/strength';
import { strengthWorkouts } from './records';

/** Puts a day's strength session into the person's workouts, once for each day, and gives the workout's id. */
export function addStrengthWorkout(data: Data, person: Person, { day, exercises, title }: StrengthDay): string {
  const added = data.table(strengthWorkouts);
  const known = added.find((one) => one.personId === person.id && one.day === day);
  if (known && data.table(workouts).get(known.workoutId)) return known.workoutId;

  const items = exercises.map(({ name, reps, sets }) => ({
    exerciseId: exerciseNamed(data, person, name),
    reps,
    sets,
  }));
  const { id: workoutId } = addWorkout(data, { ownerId: person.id, title, createdAt: now() }, items);
  if (known) added.update(known.id, { workoutId });
  else added.insert({ personId: person.id, day, workoutId });
  return workoutId;
}

/** The person's own, else one that somebody shows in a video, else a new one. */
function exerciseNamed(data: Data, person: Person, name: string): string {
  const known = [...ownExercises(data, person), ...publicExercises(data, person)].find(
    (exercise) => exercise.name.toLowerCase() === name.toLowerCase(),
  );
  if (known) return known.id;
  return addExercise(data, { ownerId: person.id, name, muscleGroup: 'Strength for runners', createdAt: now() }).id;
}
