export const LIST_PATH = '/api/workouts/?page_size=10';
export const pathOf = (workoutId: string) => `/api/workouts/${encodeURIComponent(workoutId)}/`;

/** What is planned and done of a workout reaches the server in its order: each changes what the next one finds. */
export const trainingOfWorkout = ({ workoutId }: { workoutId: string }): string => `training:${workoutId}`;
