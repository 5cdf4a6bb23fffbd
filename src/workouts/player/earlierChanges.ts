import { rememberViewer } from '@/core/session/viewer';
import { getWorkouts, saveWorkout } from '@/exercises/localWorkouts';

import { complete } from '../logging/completeAction';
import { changeWorkout } from './changeWorkout';
import { hasUnsaved, isStartedDraft, pictureOf } from './entries';
import type { PlayerExerciseEntry } from './records';

/** Earlier versions kept what the server didn't have beside the queue, in the pictures of the workouts. */
export async function queueEarlierChanges(): Promise<void> {
  const isCurrent = rememberViewer();
  for (const { id, title, exercises } of await getWorkouts()) {
    const entries = exercises as PlayerExerciseEntry[];
    if (!hasUnsaved(entries)) continue;
    if (!isCurrent()) return;
    const ends = complete.waiting().filter(({ payload }) => payload.workoutId === id);
    // They stay in this order, since a training gets the sets that its workout has at the end.
    await Promise.all([
      changeWorkout({ id, exercises: entries, trainingId: `earlier ${id}` }),
      ...ends.map(({ payload }) => complete(payload)),
    ]);
    // The next player takes up the drafts.
    const left = [...pictureOf(entries), ...entries.filter(isStartedDraft)];
    if (isCurrent()) await saveWorkout({ id, title, exercises: left });
  }
}
