import type { AccountStoreAccess } from '@/core/accountStore';
import { useExerciseStore } from '@/exercises/store';

import { pickedItems } from './picked';
import type { WorkoutsStore } from './types';

/** The picked exercises leave the selection when they go into a workout, and come back when that fails. */
export const createSelection = ({ get, set }: AccountStoreAccess<WorkoutsStore>) => ({
  takeSelection() {
    const ids = get().selectedExerciseIds;
    const { suggestedExercises, myExercises, publicExercises, exercises } = useExerciseStore.getState();
    get().clearSelection();
    return { ids, items: pickedItems(ids, suggestedExercises, myExercises, publicExercises, exercises) };
  },
  /** Selects them again, unless others have been picked since. */
  returnSelection: (ids: string[]) =>
    set(({ selectedExerciseIds }) => ({
      selectedExerciseIds: selectedExerciseIds.length > 0 ? selectedExerciseIds : ids,
    })),
});

export type Selection = ReturnType<typeof createSelection>;
