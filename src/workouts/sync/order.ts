import {
  normalizeWorkoutExerciseItem,
  workoutExercisePayload,
  type WorkoutExerciseItem,
  type WorkoutExercisePayload,
  type WorkoutItemPayload,
} from '../records';

type Named = Pick<WorkoutExerciseItem, 'id' | 'workoutExerciseId'>;

/** The items in the order of `wanted`. What that doesn't know of, as it was added meanwhile, follows at the end. */
export function inOrderOf<Item extends Named>(wanted: readonly Named[], items: readonly Item[]): Item[] {
  const left = [...items];
  const take = (matches: (item: Item) => boolean): Item[] => {
    const index = left.findIndex(matches);
    return index < 0 ? [] : left.splice(index, 1);
  };
  // Items with an id take their places first. Otherwise another item of the same exercise could get them.
  const named = wanted.map(({ workoutExerciseId }) =>
    workoutExerciseId ? take((item) => item.workoutExerciseId === workoutExerciseId) : [],
  );
  const found = wanted.flatMap(({ id }, index) =>
    named[index]?.length ? named[index] : take((item) => item.id === id),
  );
  return [...found, ...left];
}

/** The server's own list in the wanted order: an order changes neither what is in a workout nor its targets. */
export const reorderedPayload = (
  wanted: readonly Named[],
  items: readonly WorkoutItemPayload[],
): WorkoutExercisePayload[] =>
  inOrderOf(
    wanted,
    items.map((payload, index) => ({ ...normalizeWorkoutExerciseItem(payload, index), payload })),
  ).map(({ payload }, order) => workoutExercisePayload(payload, order));
