import { setCountOf } from '../logging/setRules';
import { amountOf, type TemplateSet, type WorkoutExerciseItem } from '../records';

/** What is planned for an exercise. A null is saved as 0, which is how the server knows that nothing is set. */
export type ExerciseTargets = Partial<Pick<WorkoutExerciseItem, 'sets' | 'reps' | 'weightKg' | 'restSec'>>;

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

export const withTargets = (
  items: readonly WorkoutExerciseItem[],
  workoutExerciseId: string,
  targets: ExerciseTargets,
): WorkoutExerciseItem[] =>
  changeItem(items, workoutExerciseId, (item) => {
    const given = Object.entries(targets).filter(([, value]) => value !== undefined);
    const changed = { ...item, ...Object.fromEntries(given.map(([name, value]) => [name, amountOf(value) || null])) };
    if (targets.sets === undefined) return changed;
    return { ...changed, templateSets: resizeTemplateSets(changed, amountOf(targets.sets)) };
  });

/** One value changed for the exercise and for each of its sets. */
export const withValueOfAllSets = (
  items: readonly WorkoutExerciseItem[],
  workoutExerciseId: string,
  { setCount, reps, weightKg }: { setCount?: number; reps?: number; weightKg?: number },
): WorkoutExerciseItem[] =>
  changeItem(withTargets(items, workoutExerciseId, { sets: setCount, reps, weightKg }), workoutExerciseId, (item) => ({
    ...item,
    templateSets: item.templateSets.map((set) => ({
      ...set,
      reps: reps ?? set.reps,
      weightKg: weightKg ?? set.weightKg,
    })),
  }));

/** A set beyond the last one adds to them: the exercise has so many from then on. */
export const withTemplateSet = (
  items: readonly WorkoutExerciseItem[],
  workoutExerciseId: string,
  set: TemplateSet,
): WorkoutExerciseItem[] =>
  changeItem(items, workoutExerciseId, (item) => ({
    ...item,
    sets: Math.max(amountOf(item.sets), set.setNumber),
    templateSets: resizeTemplateSets(item, Math.max(setCountOf(item), set.setNumber)).map((known) =>
      known.setNumber === set.setNumber ? set : known,
    ),
  }));

export function targetsPayload({ sets, reps, weightKg, restSec }: ExerciseTargets) {
  const amount = (value: number | null | undefined) => (value === undefined ? undefined : amountOf(value));
  return { sets: amount(sets), reps: amount(reps), weight_kg: amount(weightKg), rest_sec: amount(restSec) };
}
