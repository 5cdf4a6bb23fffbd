import type { AccountStoreAccess } from '@/core/accountStore';
import { ApiRequestError } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade, saysAll } from '@/core/api/findMade';
import { persist } from '@/core/api/persist';

import { normalizeWorkout, type Workout, type WorkoutExerciseItem } from '../records';
import type { WorkoutEditing } from './editing';
import { withNewWorkout, withoutWorkout } from './known';
import { pathOf } from './paths';
import { newExercisePayloads } from './picked';
import { newWorkoutId, type WorkoutsSync } from './requests';
import type { Selection } from './selection';
import type { WorkoutCreates, WorkoutsStore } from './types';

const WORKOUTS = '/api/workouts/';

/** A second try after a lost answer goes on with the workout that the first one made, if it made one. */
export function createCreates(
  { get }: AccountStoreAccess<WorkoutsStore>,
  { copy: known, idOf, nameWorkout, request, takeDetail }: WorkoutsSync,
  { edit, inFull, replaceItems }: WorkoutEditing,
  { takeSelection, returnSelection }: Selection,
): WorkoutCreates {
  const once = createOnce();

  const idsNow = () => get().workouts.map(({ id }) => id);

  const make = (content: object, title: string, isIt = saysAll({ title })) =>
    once(
      content,
      (options) => request.post<object>(WORKOUTS, { title }, options),
      async (since, before) => (await findMade(since, { path: WORKOUTS, before, isIt }))?.data,
      idsNow,
    );

  const newWorkout = (title: string, items: readonly WorkoutExerciseItem[]): Workout =>
    normalizeWorkout({
      id: newWorkoutId(),
      title,
      createdAt: new Date().toISOString(),
      exerciseCount: items.length,
    });

  return {
    async createWorkoutFromSelection() {
      const { ids, items } = takeSelection();
      if (ids.length === 0) return;
      get().clearWorkoutSyncError();
      const workout = newWorkout(`Workout ${get().workoutsTotalCount + 1}`, items);
      const saving = edit({
        workoutId: workout.id,
        change: (shown) => withNewWorkout(shown, workout, items),
        save: async () => {
          // An earlier try may have left a workout without exercises, and the next title counts that one.
          const created = await make(
            { ids },
            workout.title,
            ({ text, number }) => /^Workout \d+$/.test(text('title')) && number('exerciseCount') === 0,
          );
          const { id } = normalizeWorkout(created);
          try {
            const answer = await persist(() => replaceItems(pathOf(id), newExercisePayloads(ids)));
            return { created, id, detail: await inFull(pathOf(id), answer) };
          } catch (error) {
            // Otherwise an empty workout would stay behind, and the next attempt would make another.
            await request.delete(pathOf(id)).catch(() => {});
            throw error;
          }
        },
        accept: (saved, { created, id, detail }) => {
          nameWorkout(workout.id, id);
          // The list may have told of the new workout already.
          const others = withoutWorkout(saved, id);
          return takeDetail(withNewWorkout(others, normalizeWorkout(created), []), id, detail);
        },
        changesList: true,
        failure: 'Create workout failed',
        message: 'Could not create the workout. Its exercises are still selected.',
      });
      get().noteMadeWorkout(workout.id);
      saving.catch(() => returnSelection(ids));
    },

    async createBlankWorkout(title) {
      const workout = newWorkout(title, []);
      const known = new Set(get().workouts.map(({ id }) => id));
      const creating = edit({
        workoutId: workout.id,
        change: (shown) => withNewWorkout(shown, workout, []),
        save: () => make({ title }, title),
        accept: (saved, answer) => {
          const created = normalizeWorkout(answer);
          nameWorkout(workout.id, created.id);
          return withNewWorkout(withoutWorkout(saved, created.id), created, []);
        },
        changesList: true,
      });
      get().noteMadeWorkout(workout.id);
      await creating.catch(async (error: unknown) => {
        // Perhaps only its answer was lost: then the list tells of it.
        if (error instanceof ApiRequestError && error.unanswered) await get().loadWorkouts();
        if (!get().workouts.some((one) => one.title === title && !known.has(one.id))) throw error;
      });
    },

    async copyWorkout(workoutId, owner) {
      // Until its edits are over, a workout that was just made has no id that the server knows.
      await known.editsOver(workoutId);
      const path = `/api/users/${encodeURIComponent(owner)}${pathOf(idOf(workoutId)).replace('/api', '')}`;
      const copy = await once(
        { path },
        (options) => request.post<object | null>(`${path}copy/`, undefined, options),
        async (since, before) => {
          const { title } = normalizeWorkout(await request.get<object>(path));
          const made = await findMade(since, {
            path: WORKOUTS,
            before,
            isIt: ({ text, flag }) => flag('isOwner', true) && text('title') === title,
          });
          return made?.data;
        },
        idsNow,
      );
      const { id, title } = normalizeWorkout(copy ?? {});
      get().noteMadeWorkout(id);
      void get().loadWorkouts();
      return title;
    },
  };
}
