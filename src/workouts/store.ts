import { createAccountStore } from '@/core/accountStore';
import { extractResults, type PagedResponse } from '@/core/api/paging';

import { createCreates } from './sync/creates';
import { createEditing } from './sync/editing';
import { createEdits } from './sync/edits';
import { createLoads } from './sync/loads';
import { createSync, noWorkouts } from './sync/requests';
import { createSelection } from './sync/selection';
import type { FoundPerson, WorkoutsActions, WorkoutsState } from './sync/types';

const initial: WorkoutsState = {
  ...noWorkouts,
  isLoadingWorkouts: true,
  isListKnown: false,
  workoutLoadingById: {},
  workoutSyncError: null,
  selectedExerciseIds: [],
  serverIds: {},
  madeWorkoutId: null,
};

/**
 * The viewer's workouts. Change them through the actions only: what is shown is put together from the server's answers
 * and the edits that are on their way, and anything set beside that is gone with the next of them.
 */
export const useStore = createAccountStore<WorkoutsState, WorkoutsActions>(initial, (access) => {
  const sync = createSync(access);
  const editing = createEditing(access, sync);
  const selection = createSelection(access);
  const { set } = access;
  return {
    ...createLoads(access, sync),
    ...createEdits(access, sync, editing, selection),
    ...createCreates(access, sync, editing, selection),

    toggleExerciseSelection: (exerciseId) =>
      set(({ selectedExerciseIds: ids }) => ({
        selectedExerciseIds: ids.includes(exerciseId) ? ids.filter((id) => id !== exerciseId) : [...ids, exerciseId],
      })),
    clearSelection: () => set({ selectedExerciseIds: [] }),

    findPeople: async (name) =>
      extractResults(
        await sync.request.get<PagedResponse<FoundPerson>>(`/api/users/search/?q=${encodeURIComponent(name)}`),
      ),
    clearWorkoutSyncError: () => set({ workoutSyncError: null }),
    noteMadeWorkout: (madeWorkoutId) => set({ madeWorkoutId }),
  };
});
