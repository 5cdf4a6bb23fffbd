export const LIST_PATH = '/api/workouts/?page_size=10';
export const pathOf = (workoutId: string) => `/api/workouts/${encodeURIComponent(workoutId)}/`;
