import type { AccountStoreAccess } from '@/core/accountStore';
import { useExerciseStore } from '@/exercises/store';

import {
  amountOf,
  normalizeWorkout,
  numbered,
  sortedItems,
  type WorkoutDetailPayload,
  type WorkoutExerciseItem,
  type WorkoutExercisePayload,
  type WorkoutItemPayload,
} from '../records';
import { expireAnswer, forgetAnswer } from './cache';
import { LIST_PATH, newWorkoutId, pathOf, type WorkoutsSync } from './requests';
import type { WorkoutEdits, WorkoutsStore } from './types';
import { withExerciseName, withItems, withNewWorkout, withoutWorkout, withTitle, type KnownWorkouts } from './known';
import { inOrderOf, reorderedPayload } from './order';
import { isReplacing, newExercisePayloads, pickedItems, replacedPayload, withPicked } from './picked';
import { targetsPayload, withTargets, withTemplateSet } from './targets';

interface WorkoutEdit<Answer> {
  workoutId: string;
  /** What the user sees until the server has answered. */
  change(shown: KnownWorkouts, id: string): KnownWorkouts;
  save(path: string): Promise<Answer>;
  /** Brings the answer into what the server is known to have. */
  accept(saved: KnownWorkouts, answer: Answer, id: string): KnownWorkouts;
  /** The list says something else after it, not only the workout itself. */
  changesList?: boolean;
  /** For the log, where no caller hears of it. */
  failure?: string;
  /** For the user. */
  message?: string;
}

/** An edit of a workout's exercises, which the server answers with the whole workout. */
type ItemsEdit = Omit<WorkoutEdit<WorkoutDetailPayload | null>, 'change' | 'accept'> & {
  change?(items: WorkoutExerciseItem[]): WorkoutExerciseItem[];
};

export function createEdits(
  { get, set, isCurrent }: AccountStoreAccess<WorkoutsStore>,
  { copy, idOf, nameWorkout, request, takeDetail, log }: WorkoutsSync,
): WorkoutEdits {
  /** The one road of every edit: shown, saved when its turn has come, then confirmed or taken back. */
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

  const editItems = async ({ change = (items) => items, save, ...about }: ItemsEdit): Promise<WorkoutDetailPayload> => {
    try {
      return await edit<WorkoutDetailPayload>({
        ...about,
        change: (shown, id) => withItems(shown, id, change),
        save: async (path) => {
          const answer = await save(path);
          return answer?.exercises ? answer : request.get(path);
        },
        accept: (saved, detail, id) => takeDetail(saved, id, detail),
      });
    } catch (error) {
      // A refusal means that the workout has changed elsewhere, a lost answer that the server may have saved the edit.
      if (isCurrent()) void get().loadWorkoutExercises(about.workoutId, { force: true });
      throw error;
    }
  };

  const itemOf = (workoutId: string, workoutExerciseId: string) =>
    get().workoutExercisesById[idOf(workoutId)]?.find((item) => item.workoutExerciseId === workoutExerciseId);

  const requestItems = async (path: string): Promise<WorkoutItemPayload[]> => {
    const { exercises = [] } = await request.get<WorkoutDetailPayload>(path);
    return [...exercises].sort((a, b) => (a.order ?? 0) - (b.order ?? 0));
  };
  const replaceItems = (path: string, items: readonly WorkoutExercisePayload[]) =>
    request.put<WorkoutDetailPayload>(`${path}exercises/`, items);

  const takeSelection = () => {
    const ids = get().selectedExerciseIds;
    const { suggestedExercises, myExercises, publicExercises, exercises } = useExerciseStore.getState();
    get().clearSelection();
    return { ids, items: pickedItems(ids, suggestedExercises, myExercises, publicExercises, exercises) };
  };
  /** Brings the picked exercises back, unless others have been picked since. */
  const returnSelection = (ids: string[]) =>
    set(({ selectedExerciseIds }) => ({
      selectedExerciseIds: selectedExerciseIds.length > 0 ? selectedExerciseIds : ids,
    }));

  return {
    async reorderWorkoutExercises(workoutId, items) {
      const wanted = sortedItems(items);
      await editItems({
        workoutId,
        change: (shown) => numbered(inOrderOf(wanted, shown)),
        save: async (path) => replaceItems(path, reorderedPayload(wanted, await requestItems(path))),
        changesList: true,
        failure: `Failed to reorder exercises for workout ${workoutId}`,
        message: 'Could not sync exercise order. Restored the latest saved order.',
      }).catch(() => {});
    },

    async updateWorkoutExerciseTargets(workoutId, workoutExerciseId, targets) {
      get().clearWorkoutSyncError();
      await editItems({
        workoutId,
        change: (items) => withTargets(items, workoutExerciseId, targets),
        save: (path) => request.patch(`${path}exercise-items/${workoutExerciseId}/`, targetsPayload(targets)),
        message: 'Could not save exercise logging changes. Your previous values were restored.',
      });
      return itemOf(workoutId, workoutExerciseId);
    },

    async saveWorkoutExerciseTemplateSet(workoutId, workoutExerciseId, number, values) {
      get().clearWorkoutSyncError();
      const set = {
        setNumber: Math.max(1, Number(number) || 1),
        reps: amountOf(values.reps),
        weightKg: amountOf(values.weightKg),
      };
      await editItems({
        workoutId,
        change: (items) => withTemplateSet(items, workoutExerciseId, set),
        save: (path) =>
          request.put(`${path}exercise-items/${workoutExerciseId}/template-sets/${set.setNumber}/`, {
            reps: set.reps,
            weight_kg: set.weightKg,
          }),
        message: 'Could not save workout template set. Your previous values were restored.',
      });
      return itemOf(workoutId, workoutExerciseId);
    },

    async addExercisesToWorkout(workoutId, replace = {}) {
      const { ids, items: picked } = takeSelection();
      if (ids.length === 0) return;
      get().clearWorkoutSyncError();
      const saving = editItems({
        workoutId,
        change: (items) => withPicked(items, picked, replace),
        save: async (path) => {
          const list = isReplacing(replace) && replacedPayload(await requestItems(path), ids, replace);
          return list ? replaceItems(path, list) : request.post(`${path}add_exercises/`, { exerciseIds: ids });
        },
        changesList: true,
        failure: 'Add exercises failed',
        message: 'Could not sync added exercises. Restored the latest saved workout.',
      });
      saving.catch(() => returnSelection(ids));
    },

    async removeExercisesFromWorkout(workoutId, workoutExerciseIds) {
      const removed = new Set(workoutExerciseIds.map(String));
      if (removed.size === 0) return;
      get().clearWorkoutSyncError();
      const saving = editItems({
        workoutId,
        change: (items) => numbered(items.filter((item) => !removed.has(item.workoutExerciseId ?? ''))),
        save: (path) => request.post(`${path}remove_exercises/`, { workout_exercise_ids: workoutExerciseIds }),
        changesList: true,
        failure: 'Failed to remove exercises from workout',
        message: 'Could not sync removed exercises. Restored the latest saved workout.',
      });
      saving.catch(() => {});
    },

    async createWorkoutFromSelection() {
      const { ids, items } = takeSelection();
      if (ids.length === 0) return;
      get().clearWorkoutSyncError();
      const workout = normalizeWorkout({
        id: newWorkoutId(),
        title: `Workout ${get().workoutsTotalCount + 1}`,
        createdAt: new Date().toISOString(),
        exerciseCount: items.length,
      });
      const saving = edit({
        workoutId: workout.id,
        change: (shown) => withNewWorkout(shown, workout, items),
        save: async () => {
          const created = await request.post<object>('/api/workouts/', { title: workout.title });
          const { id } = normalizeWorkout(created);
          try {
            return { created, id, detail: await replaceItems(pathOf(id), newExercisePayloads(ids)) };
          } catch (error) {
            // Otherwise an empty workout would stay behind, and the next attempt would make another.
            await request.delete(pathOf(id)).catch(() => {});
            throw error;
          }
        },
        accept: (saved, { created, id, detail }) => {
          nameWorkout(workout.id, id);
          return takeDetail(withNewWorkout(saved, normalizeWorkout(created), []), id, detail);
        },
        changesList: true,
        failure: 'Create workout failed',
        message: 'Could not create the workout. Its exercises are still selected.',
      });
      saving.catch(() => returnSelection(ids));
    },

    async deleteWorkout(workoutId) {
      edit({
        workoutId,
        change: withoutWorkout,
        save: (path) => request.delete(path),
        accept: (saved, _, id) => {
          forgetAnswer(pathOf(id));
          return withoutWorkout(saved, id);
        },
        changesList: true,
        failure: 'Failed to delete workout',
        message: 'Could not remove the workout. It is back in your list.',
      }).catch(() => {});
    },

    async renameWorkout(workoutId, text) {
      const title = text.trim();
      if (!title) return;
      edit<WorkoutDetailPayload>({
        workoutId,
        change: (shown, id) => withTitle(shown, id, title),
        save: (path) => request.patch(path, { title }),
        accept: (saved, detail, id) => takeDetail(saved, id, detail),
        changesList: true,
        failure: 'Failed to rename workout',
        message: 'Could not rename the workout. Its former title was restored.',
      }).catch(() => {});
    },

    changeWorkoutExercises: (workoutId, change) =>
      editItems({
        workoutId,
        save: async (path) => replaceItems(path, change(await requestItems(path))),
        failure: `Failed to save the exercises of workout ${workoutId}`,
      }),

    renameExercise(exerciseId, name) {
      copy.update((saved) => withExerciseName(saved, exerciseId, name));
      copy.show();
      for (const [id, items] of Object.entries(get().workoutExercisesById)) {
        if (items.some((item) => item.id === exerciseId)) void expireAnswer(pathOf(id));
      }
    },
  };
}
