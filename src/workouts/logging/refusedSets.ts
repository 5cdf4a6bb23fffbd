import { useMemo } from 'react';

import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions, waitingActions } from '@/core/queue/state';
import { discardFailedAction, tryActionAgain } from '@/core/queue/store';

import { planSet, type PlannedSet } from '../sync/planSet';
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

/** What was entered for an exercise's sets and the server doesn't have, be it refused or on its way. */
export const plannedSetsOf = (workoutExerciseId: string): readonly SentSet[] =>
  (waitingActions() as readonly SentSet[]).filter(
    ({ kind, payload }) => kind === planSet.kind && payload.workoutExerciseId === workoutExerciseId,
  );

/** What is being sent arrives all the same. */
export async function forgetSets(entries: readonly SentSet[]): Promise<void> {
  await Promise.all(entries.map(({ id }) => discardFailedAction(id)));
}

export const sendSetsAgain = (entries: readonly SentSet[]): void =>
  entries.forEach(({ id }) => void tryActionAgain(id));
