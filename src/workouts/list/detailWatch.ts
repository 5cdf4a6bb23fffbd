import type { WorkoutsState } from '../sync/types';

export type KnownDetails = Pick<WorkoutsState, 'workouts' | 'workoutExercisesById' | 'workoutLoadingById'>;

export interface WantedDetails {
  /** The ids of workouts whose exercises are not known. */
  missing: string[];
  /** The ids of workouts that have another number of exercises than the list says. */
  outdated: string[];
}

/** Says which workouts to ask for, and each of them once: an answer may fail, or go on contradicting the list. */
export function createDetailWatch() {
  const asked = new Set<string>();
  /** By workout: the number of exercises in the list for which it was asked for again. */
  const disputed = new Map<string, number>();

  const isOutdated = (id: string, expected: number, known: number): boolean => {
    if (!Number.isFinite(expected) || expected === known) disputed.delete(id);
    else if (disputed.get(id) !== expected) {
      disputed.set(id, expected);
      return true;
    }
    return false;
  };

  return {
    wanted({ workouts, workoutExercisesById, workoutLoadingById }: KnownDetails): WantedDetails {
      const wanted: WantedDetails = { missing: [], outdated: [] };
      for (const { id, exerciseCount, exercises } of workouts) {
        if (workoutLoadingById[id]) continue;
        const items = workoutExercisesById[id];
        if (items) {
          if (isOutdated(id, Number(exerciseCount ?? exercises?.length), items.length)) wanted.outdated.push(id);
        } else if (!asked.has(id)) {
          asked.add(id);
          wanted.missing.push(id);
        }
      }
      return wanted;
    },

    /** Lets workouts be asked for once more whose answer failed. */
    retry: () => asked.clear(),
  };
}
