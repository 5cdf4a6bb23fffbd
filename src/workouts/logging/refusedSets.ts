import { useMemo } from 'react';

import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions } from '@/core/queue/state';
import { discardFailedAction, tryActionAgain } from '@/core/queue/store';

import { planSet, type PlannedSet } from '../sync/planSet';
import { changeExercise } from './changeExercise';
import { logSet } from './logSet';

/** What was entered for a set, or that it is done. */
export type SentSet = OutboxEntry<PlannedSet>;

/** The sets of an exercise that the server didn't take as they were entered or done, with the reason in `lastError`. */
export function useRefusedSets(workoutExerciseId: string): readonly SentSet[] {
  const planned = useFailedActions(planSet.kind) as readonly SentSet[];
  const logged = useFailedActions(logSet.kind) as readonly SentSet[];
  return useMemo(
    () => [...logged, ...planned].filter(({ payload }) => payload.workoutExerciseId === workoutExerciseId),
    [planned, logged, workoutExerciseId],
  );
}

/** What the server refused of the changes for all sets of an exercise, as words for the user. */
export function useRefusedChange() {
  const refused = useFailedActions(changeExercise.kind);
  return {
    text: refused[0] && `Not changed: ${refused[0].lastError}`,
    /** The former values show already. */
    dismiss: () => refused.forEach(({ id }) => void discardFailedAction(id)),
  };
}

/** Takes refused sets out of the queue. One that is being sent again arrives all the same. */
export async function forgetSets(entries: readonly SentSet[]): Promise<void> {
  await Promise.all(entries.map(({ id }) => discardFailedAction(id)));
}

export const sendSetsAgain = (entries: readonly SentSet[]): void =>
  entries.forEach(({ id }) => void tryActionAgain(id));
