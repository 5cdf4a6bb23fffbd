import type { WorkoutDetailPayload } from '../records';

type FindWorkout = (username: string, workoutId: string) => WorkoutDetailPayload | undefined;
let findWorkout: FindWorkout = () => undefined;

/** The pages of people stand above the player, and tell here which workouts they show. */
export const tellOfShownWorkouts = (find: FindWorkout): void => {
  findWorkout = find;
};

/** What the page from which somebody else's workout was opened knows of it. */
export const workoutShownOf: FindWorkout = (username, workoutId) => findWorkout(username, workoutId);
