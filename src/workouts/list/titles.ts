import type { Workout, WorkoutExerciseItem } from '../records';

/** A title that the app gave, since nobody had one. */
const NUMBERED = /^workout\s+(\d+)$/i;

// A word counts wherever it stands in an exercise's muscle group and name.
const LOWER_BODY = ['quadricep', 'hamstring', 'glute', 'calf', 'lower body', 'squat', 'lunge', 'leg ', 'hip thrust'];
const PUSH = ['chest', 'tricep', 'shoulder', 'bench', 'press', 'dip', 'fly'];
const PULL = ['back', 'lat', 'bicep', 'row', 'pull', 'shrug', 'rear delt'];

/** The title to show: the workout's own, or what most of its exercises train where it only has a number. */
export function inferredWorkoutTitle(
  { title }: Pick<Workout, 'title'>,
  items: readonly Pick<WorkoutExerciseItem, 'name' | 'muscleGroup'>[] = [],
): string {
  const own = (title ?? '').trim();
  if (own && !NUMBERED.test(own)) return own;
  if (items.length === 0) return own || 'Strength Workout';

  const exercises = items.map(({ name, muscleGroup }) => `${muscleGroup ?? ''} ${name}`.toLowerCase());
  const countOf = (words: readonly string[]) =>
    exercises.filter((exercise) => words.some((word) => exercise.includes(word))).length;
  const [lowerBody, push, pull] = [countOf(LOWER_BODY), countOf(PUSH), countOf(PULL)];
  const half = Math.ceil(items.length / 2);
  const most = Math.max(lowerBody, push, pull, half);
  if (lowerBody === most) return 'Lower Body';
  if (push === most) return 'Push Day';
  if (pull === most) return 'Pull Day';
  return push + pull >= half ? 'Upper Body' : 'Strength Workout';
}

/** Goes on from the highest number among the workouts that are known. */
export function nextWorkoutTitle(workouts: readonly Pick<Workout, 'title'>[]): string {
  const numbers = workouts.map(({ title }) => Number(NUMBERED.exec(title ?? '')?.[1] ?? 0));
  return `Workout ${Math.max(0, ...numbers) + 1}`;
}
