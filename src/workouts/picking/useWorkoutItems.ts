import { useCallback, useState } from 'react';

import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { useStore } from '../store';

/** A workout's exercises; none as long as they aren't known. */
export function useWorkoutItems(workoutId: string) {
  /** A workout that was just made goes by another one as soon as the server has it. */
  const [id, setId] = useState(workoutId);
  const items = useStore((store) => store.workoutExercisesById[id]);
  const [hasFailed, setHasFailed] = useState(false);

  const load = useCallback(async () => {
    const { loadWorkoutExercises, fetchWorkoutDetail } = useStore.getState();
    setHasFailed(false);
    await loadWorkoutExercises(id);
    if (useStore.getState().workoutExercisesById[id]) return;
    await fetchWorkoutDetail(id).then(
      (detail) => setId(String(detail.id)),
      () => setHasFailed(true),
    );
  }, [id]);
  useLoadWhenShown(load);
  return { items, hasFailed, reload: () => void load() };
}
