import { useMemo } from 'react';

import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions, waitingActions } from '@/core/queue/state';
import { discardFailedAction } from '@/core/queue/store';

import { planSet, type PlannedSet } from '../sync/planSet';
import type { CompletedSets } from './trainingDay';

type Planned = OutboxEntry<PlannedSet>;

/** Sets of which the server didn't take what was entered, with the reason in `lastError`. */
export const useRefusedSets = () => useFailedActions(planSet.kind) as readonly Planned[];

/** A refused set is open again, until it is ticked off or sent once more. */
export function useWithoutRefused(completedSets: CompletedSets): CompletedSets {
  const refused = useRefusedSets();
  return useMemo(
    () =>
      refused.reduce(
        (sets, { payload: { workoutExerciseId: id, setNumber } }) =>
          sets[id]?.includes(setNumber) ? { ...sets, [id]: sets[id].filter((number) => number !== setNumber) } : sets,
        completedSets,
      ),
    [completedSets, refused],
  );
}

/** What was entered for an exercise's sets and the server doesn't have, be it refused or on its way. */
export const plannedSetsOf = (workoutExerciseId: string): readonly Planned[] =>
  (waitingActions() as readonly Planned[]).filter(
    ({ kind, payload }) => kind === planSet.kind && payload.workoutExerciseId === workoutExerciseId,
  );

/** What is being sent arrives all the same. */
export const forgetPlanned = (entries: readonly Planned[]): void =>
  entries.forEach(({ id }) => void discardFailedAction(id));
