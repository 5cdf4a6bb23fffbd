import { setCountOf } from '../logging/setRules';
import { amountOf, type TemplateSet, type WorkoutExerciseItem } from '../records';

const MAX_SETS = 100;

/** Sets 1 to `count`: those that are there stay, a missing one repeats the one before it, or else the item's values. */
export function resizeTemplateSets(
  { templateSets, ...item }: Pick<WorkoutExerciseItem, 'reps' | 'weightKg' | 'templateSets'>,
  count: number,
): TemplateSet[] {
  const known = new Map(templateSets.map((set) => [set.setNumber, set]));
  let reps = amountOf(item.reps);
  let weightKg = amountOf(item.weightKg);
  return Array.from({ length: Math.min(amountOf(count), MAX_SETS) }, (_, index) => {
    const setNumber = index + 1;
    const set = known.get(setNumber) ?? { setNumber, reps, weightKg };
    ({ reps, weightKg } = set);
    return set;
  });
}

const changeItem = (
  items: readonly WorkoutExerciseItem[],
  workoutExerciseId: string,
  change: (item: WorkoutExerciseItem) => WorkoutExerciseItem,
): WorkoutExerciseItem[] => items.map((item) => (item.workoutExerciseId === workoutExerciseId ? change(item) : item));

/** One value changed for the exercise and for each of its sets, or their number. */
export const withValueOfAllSets = (
  items: readonly WorkoutExerciseItem[],
  workoutExerciseId: string,
  { setCount, reps, weightKg }: { setCount?: number; reps?: number; weightKg?: number },
): WorkoutExerciseItem[] =>
  changeItem(items, workoutExerciseId, (item) => {
    const sets = setCount ?? item.sets;
    const templateSets = setCount === undefined ? item.templateSets : resizeTemplateSets(item, setCount);
    return {
      ...{ ...item, sets, reps: reps ?? item.reps, weightKg: weightKg ?? item.weightKg },
      templateSets: templateSets.map((set) => ({
        ...set,
        reps: reps ?? set.reps,
        weightKg: weightKg ?? set.weightKg,
      })),
    };
  });

/** One set with values of its own, which the ones before it may not have yet. */
export const withTemplateSet = (
  items: readonly WorkoutExerciseItem[],
  workoutExerciseId: string,
  set: TemplateSet,
): WorkoutExerciseItem[] =>
  changeItem(items, workoutExerciseId, (item) => ({
    ...item,
    templateSets: resizeTemplateSets(item, Math.max(setCountOf(item), set.setNumber)).map((known) =>
      known.setNumber === set.setNumber ? set : known,
    ),
  }));
