import { idOf, noItems, pageOf, withFirstPage, withNextPage, type GrowingList } from '@/core/edits/growingList';

import { type Exercise, normalizeExercise } from './records';

export type ExerciseListName = 'exercises' | 'myExercises' | 'publicExercises' | 'suggestedExercises';

export type ListAnswer = 'none' | 'known' | 'failed';

/** A list that is known to be empty says so also while it is asked for anew: what it offers then stays under the finger. */
export const isAwaited = (answer: ListAnswer, isLoading: boolean): boolean =>
  answer === 'none' || (answer === 'failed' && isLoading);

interface ExerciseList extends GrowingList<Exercise> {
  answer: ListAnswer;
}

/** The exercises that the phone knows, by the lists that they stand in. */
export type Library = Readonly<Record<ExerciseListName, ExerciseList>>;

const noList: ExerciseList = { ...noItems, answer: 'none' };
export const emptyLibrary: Library = {
  exercises: noList,
  myExercises: noList,
  publicExercises: noList,
  suggestedExercises: noList,
};
export const everyList = Object.keys(emptyLibrary) as ExerciseListName[];

export function withNewest(library: Library, name: ExerciseListName, answer: unknown, afresh = false): Library {
  const { [name]: known } = library;
  // Single exercises may have been opened before the list was there.
  const before = afresh || known.answer !== 'known' ? { ...known, items: [] } : known;
  const list = withFirstPage(before, pageOf(answer, normalizeExercise), idOf);
  return { ...library, [name]: { ...list, answer: 'known' } };
}

export const withOlder = (library: Library, name: ExerciseListName, answer: unknown, address: string): Library => ({
  ...library,
  [name]: withNextPage(library[name], pageOf(answer, normalizeExercise), address, idOf),
});

type Exercises = readonly Exercise[];

export const changeLists =
  (names: readonly ExerciseListName[], change: (exercises: Exercises) => Exercises) =>
  (library: Library): Library => ({
    ...library,
    ...Object.fromEntries(names.map((name) => [name, { ...library[name], items: change(library[name].items) }])),
  });

/** Changes an exercise wherever it stands. */
export const withExercise = (id: string, fields: Partial<Exercise>) =>
  changeLists(everyList, (exercises) =>
    exercises.map((exercise) => (exercise.id === id ? { ...exercise, ...fields } : exercise)),
  );

export const withoutExercise = (id: string, names: readonly ExerciseListName[]) =>
  changeLists(names, (exercises) => exercises.filter((exercise) => exercise.id !== id));
