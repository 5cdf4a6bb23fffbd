import type { AccountStoreAccess } from '@/core/accountStore';
import { createOnce } from '@/core/api/createOnce';
import { read } from '@/core/api/fields';
import { persist } from '@/core/api/persist';

import {
  amountOf,
  itemsOfDetail,
  normalizeWorkout,
  numbered,
  sortedItems,
  type WorkoutDetailPayload,
  type WorkoutExerciseItem,
} from '../records';
import { expireAnswer, forgetAnswer } from './cache';
import type { WorkoutEditing } from './editing';
import { withExerciseName, withMentions, withoutWorkout, withTitle } from './known';
import { inOrderOf, reorderedPayload } from './order';
import { pathOf } from './paths';
import { isReplacing, replacedPayload, withPicked } from './picked';
import { planSet } from './planSet';
import type { WorkoutsSync } from './requests';
import type { Selection } from './selection';
import type { WorkoutEdits, WorkoutsStore } from './types';

export function createEdits(
  { get }: AccountStoreAccess<WorkoutsStore>,
  { copy, idOf, request, takeDetail }: WorkoutsSync,
  { edit, editItems, requestItems, replaceItems, changeItems }: WorkoutEditing,
  { takeSelection, returnSelection }: Selection,
): WorkoutEdits {
  const once = createOnce();
  const itemOf = (workoutId: string, workoutExerciseId: string) =>
    get().workoutExercisesById[idOf(workoutId)]?.find((item) => item.workoutExerciseId === workoutExerciseId);

  /** Adds exercises once, also where only an answer was lost: then they stand together in the workout already. */
  const addOnce = <Answer extends object | null>(
    { path, ids, workoutId, ...more }: { path: string; ids: readonly string[]; workoutId: string; replace?: object },
    send: (options: object) => Promise<Answer>,
    answerOf: (detail: WorkoutDetailPayload) => Answer,
  ) =>
    once(
      { path, ids, ...more },
      send,
      async (_, before) => {
        const detail = await request.get<WorkoutDetailPayload>(path);
        const isNew = ({ workoutExerciseId = '' }: WorkoutExerciseItem) => !before.includes(workoutExerciseId);
        // Where nobody knew what was in the workout, those at its end count as added.
        const added = itemsOfDetail(detail).filter(isNew).slice(-ids.length);
        return String(added.map(({ id }) => id)) === String(ids) ? answerOf(detail) : undefined;
      },
      () => (get().workoutExercisesById[idOf(workoutId)] ?? []).flatMap((item) => item.workoutExerciseId ?? []),
    );

  return {
    async reorderWorkoutExercises(workoutId, items) {
      const wanted = sortedItems(items);
      await editItems({
        workoutId,
        change: (shown) => numbered(inOrderOf(wanted, shown)),
        save: (path) => changeItems(path, (saved) => reorderedPayload(wanted, saved)),
        changesList: true,
        failure: `Failed to reorder exercises for workout ${workoutId}`,
        message: 'Could not sync exercise order. Restored the latest saved order.',
      }).catch(() => {});
    },

    async saveWorkoutExerciseTemplateSet(workoutId, workoutExerciseId, number, { reps, weightKg }) {
      await planSet({
        workoutId: idOf(workoutId),
        workoutExerciseId,
        setNumber: Math.max(1, Number(number) || 1),
        reps: amountOf(reps),
        weightKg: amountOf(weightKg),
      });
    },

    async addExercisesToWorkout(workoutId, replace = {}) {
      // In the middle of the workout, only who knows what was there before sees what an earlier try has added.
      if (isReplacing(replace) && !get().workoutExercisesById[idOf(workoutId)]) {
        await get().loadWorkoutExercises(idOf(workoutId));
      }
      const { ids, items: picked } = takeSelection();
      if (ids.length === 0) return;
      get().clearWorkoutSyncError();
      const saving = editItems({
        workoutId,
        change: (items) => withPicked(items, picked, replace),
        save: (path) =>
          addOnce(
            { path, ids, workoutId, replace },
            async (options) => {
              const list = isReplacing(replace) && replacedPayload(await requestItems(path), ids, replace);
              if (list) return replaceItems(path, list);
              return request.post(`${path}add_exercises/`, { exerciseIds: ids }, options);
            },
            (detail) => detail,
          ),
        changesList: true,
        failure: 'Add exercises failed',
        message: 'Could not sync added exercises. Restored the latest saved workout.',
      });
      saving.catch(() => returnSelection(ids));
    },

    async addExerciseToWorkout(workoutId, exerciseId) {
      const ids = [exerciseId];
      await editItems({
        workoutId,
        save: (path) =>
          addOnce(
            { path, ids, workoutId },
            (options) => request.post(`${path}add_exercises/`, { exerciseIds: ids }, options),
            (detail) => detail,
          ),
        changesList: true,
      });
    },

    async addExerciseToLastWorkout(exerciseId) {
      if (!get().isListKnown) await get().loadWorkouts();
      const last = get().workouts.find(({ isOwner }) => isOwner !== false);
      const answer = await edit<object>({
        // The server says which workout is the last one. No other edit of that may run meanwhile.
        workoutId: last?.id ?? '',
        change: (shown) => shown,
        save: () => {
          const send = (options: object) =>
            request.post<object>('/api/workouts/last/add_exercise/', { exercise_id: exerciseId }, options);
          if (!last) return once({ last: exerciseId }, send);
          const workoutId = idOf(last.id);
          return addOnce({ path: pathOf(workoutId), ids: [exerciseId], workoutId }, send, () => ({ workoutId }));
        },
        accept: (saved) => saved,
        changesList: true,
      });
      const workoutId = read(answer).text('workoutId');
      if (workoutId) void get().loadWorkoutExercises(workoutId, { force: true });
      return workoutId;
    },

    async removeExercisesFromWorkout(workoutId, workoutExerciseIds) {
      const removed = new Set(workoutExerciseIds.map(String));
      if (removed.size === 0) return;
      const ids = workoutExerciseIds.map((id) => itemOf(workoutId, String(id))?.givenId ?? id);
      get().clearWorkoutSyncError();
      const saving = editItems({
        workoutId,
        change: (items) => numbered(items.filter((item) => !removed.has(item.workoutExerciseId ?? ''))),
        save: (path) => persist(() => request.post(`${path}remove_exercises/`, { workout_exercise_ids: ids })),
        changesList: true,
        failure: 'Failed to remove exercises from workout',
        message: 'Could not sync removed exercises. Restored the latest saved workout.',
      });
      saving.catch(() => {});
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

    async mentionInWorkout(workoutId, usernames, before) {
      await edit({
        workoutId,
        change: (shown, id) => withMentions(shown, id, usernames),
        async save(path) {
          const detail = await request.get<object>(path);
          // Not every server tells with a workout whom it mentions.
          const isSaid = read(detail).value('mentionedUsernames') !== undefined;
          const latest = isSaid ? (normalizeWorkout(detail).mentionedUsernames ?? []) : before;
          const kept = latest.filter((name) => usernames.includes(name) || !before.includes(name));
          const added = usernames.filter((name) => !latest.includes(name) && !before.includes(name));
          const mentioned = [...kept, ...added];
          await persist(() => request.put(`${path}mentions/`, { usernames: mentioned }));
          return mentioned;
        },
        accept: (saved, mentioned, id) => withMentions(saved, id, mentioned),
        changesList: true,
      });
    },

    changeWorkoutExercises: (workoutId, change) =>
      editItems({
        workoutId,
        save: (path) => changeItems(path, change),
        failure: `Failed to save the exercises of workout ${workoutId}`,
      }),

    renameExercise(exerciseId, name) {
      copy.bring((saved) => withExerciseName(saved, exerciseId, name));
      for (const [id, items] of Object.entries(get().workoutExercisesById)) {
        if (items.some((item) => item.id === exerciseId)) void expireAnswer(pathOf(id));
      }
    },
  };
}
