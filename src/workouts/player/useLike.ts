import { useEffect } from 'react';

import { onActionDone, useSocialOutbox } from '@/core/queue/state';
import { afterLike, afterLikeAnswer, queueExerciseLike, toggleLike, type ExerciseLike } from '@/exercises/likes';

import { exerciseMetaOf, useCurrentExercise } from './currentExercise';
import type { ExerciseMeta } from './records';
import { usePlayerStore } from './state';

const likedOf = (meta: ExerciseMeta | undefined) => ({
  likedByMe: Boolean(meta?.likedByMe),
  likeCount: meta?.likeCount ?? 0,
});

/**
 * The heart of the current exercise. The player has its exercises from the workout, which knows of no queued action: a tap
 * that waits is laid over them here, and what the server answers goes into them.
 */
export function useLike() {
  const player = usePlayerStore();
  const { entry, meta } = useCurrentExercise();
  const id = entry?.exerciseId;
  const tap = useSocialOutbox(() => queueExerciseLike.waiting().findLast(({ payload }) => payload.exerciseId === id));

  useEffect(
    () =>
      onActionDone(({ kind, payload }, answer) => {
        if (kind !== queueExerciseLike.kind) return;
        const { exerciseId, desired } = payload as ExerciseLike;
        const { workoutId, entries, updateExercise } = player.getState();
        const liked = entries.find((one) => one.exerciseId === exerciseId);
        if (!liked) return;
        const known = likedOf(exerciseMetaOf(workoutId, liked));
        updateExercise(exerciseId, { ...afterLikeAnswer(known, desired, answer as object) });
      }),
    [player],
  );

  const known = likedOf(meta);
  const shown = tap ? afterLike(known, tap.payload.desired) : known;
  return { ...shown, toggle: () => id && toggleLike({ id, ...shown }) };
}
