import type { AccountStoreAccess } from '@/core/accountStore';
import { persist } from '@/core/api/persist';

import type { WorkoutDetailPayload, WorkoutExerciseItem, WorkoutExercisePayload, WorkoutItemPayload } from '../records';
import { expireAnswer } from './cache';
import { withItems, type KnownWorkouts } from './known';
import { LIST_PATH, pathOf } from './paths';
import type { WorkoutsSync } from './requests';
import type { WorkoutsStore } from './types';

interface WorkoutEdit<Answer> {
  workoutId: string;
  /** What the user sees until the server has answered. */
  change(shown: KnownWorkouts, id: string): KnownWorkouts;
  save(path: string): Promise<Answer>;
  /** Brings the answer into what the server is known to have. */
  accept(saved: KnownWorkouts, answer: Answer, id: string): KnownWorkouts;
  /** The list of workouts changes with it as well: a title there, or a number of exercises. */
  changesList?: boolean;
  /** What the log says of a failure, where no caller hears of it. */
  failure?: string;
  /** What the user reads when it isn't saved. */
  message?: string;
}

/** An edit of a workout's exercises, which the server answers with the whole workout. */
type ItemsEdit = Omit<WorkoutEdit<WorkoutDetailPayload | null>, 'change' | 'accept'> & {
  change?(items: WorkoutExerciseItem[]): WorkoutExerciseItem[];
};

/** The road that all edits of the workouts take, and what several of them need on it. */
export function createEditing(
  { get, set, isCurrent }: AccountStoreAccess<WorkoutsStore>,
  { copy, idOf, request, takeDetail, log }: WorkoutsSync,
) {
  /** Shows an edit at once, and saves it when its turn has come; then it is confirmed or taken back. */
  const edit = async <Answer>({ workoutId, changesList, failure, message, ...steps }: WorkoutEdit<Answer>) => {
    try {
      return await copy.edit<Answer>({
        subject: workoutId,
        change: (shown) => steps.change(shown, idOf(workoutId)),
        save: async () => {
          const path = pathOf(idOf(workoutId));
          await expireAnswer(path);
          if (changesList) await expireAnswer(LIST_PATH);
          return steps.save(path);
        },
        accept: (saved, answer) => steps.accept(saved, answer, idOf(workoutId)),
      });
    } catch (error) {
      if (failure) log(failure, error);
      if (message) set({ workoutSyncError: message });
      throw error;
    } finally {
      if (changesList && isCurrent()) void get().loadWorkouts();
    }
  };

  /** Not every answer to an edit tells what is in the workout now. */
  const inFull = async (path: string, answer: WorkoutDetailPayload | null): Promise<WorkoutDetailPayload> =>
    answer?.exercises ? answer : request.get(path);

  const editItems = async ({ change = (items) => items, save, ...about }: ItemsEdit): Promise<WorkoutDetailPayload> => {
    try {
      return await edit<WorkoutDetailPayload>({
        ...about,
        change: (shown, id) => withItems(shown, id, change),
        save: async (path) => inFull(path, await save(path)),
        accept: (saved, detail, id) => takeDetail(saved, id, detail),
      });
    } catch (error) {
      // A refusal means that the workout has changed elsewhere, a lost answer that the server may have saved the edit.
      if (isCurrent()) void get().loadWorkoutExercises(about.workoutId, { force: true });
      throw error;
    }
  };

  const requestItems = async (path: string): Promise<WorkoutItemPayload[]> => {
    const { exercises } = await request.get<WorkoutDetailPayload>(path);
    return [...(exercises ?? [])].sort((a, b) => (a.order ?? 0) - (b.order ?? 0));
  };
  const replaceItems = (path: string, items: readonly WorkoutExercisePayload[]) =>
    request.put<WorkoutDetailPayload>(`${path}exercises/`, items);
  /** `change` gets the server's own list, anew for each try: an earlier try may have arrived. */
  const changeItems = (path: string, change: (items: WorkoutItemPayload[]) => WorkoutExercisePayload[]) =>
    persist(async () => replaceItems(path, change(await requestItems(path))));

  return { edit, editItems, inFull, requestItems, replaceItems, changeItems };
}

export type WorkoutEditing = ReturnType<typeof createEditing>;
