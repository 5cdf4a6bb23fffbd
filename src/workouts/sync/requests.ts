import type { AccountStoreAccess } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client, stopOthers } from '@/core/api/client';
import { getIsOnline } from '@/core/connectivity';
import { deleteAt } from '@/core/api/deleteAt';
import { persist } from '@/core/api/persist';
import { createEditedCopy } from '@/core/edits/editedCopy';

import type { WorkoutDetailPayload } from '../records';
import { keepAnswer } from './cache';
import { changeDefault } from './changeDefault';
import { reuseShown, withWorkoutDetail, type KnownWorkouts } from './known';
import { pathOf } from './paths';
import { planSet } from './planSet';
import { showPlayerChanges } from './playerChanges';
import type { WorkoutsStore } from './types';

const OWN = 'optimistic-';
/** The id of a workout that is made on this phone, until the server has given it one. */
export const newWorkoutId = () => `${OWN}${Date.now()}`;
export const isServerId = (workoutId: string) => !workoutId.startsWith(OWN);

/** Where reception is bad, one lost request must not hold up the edits behind it for minutes. */
const LIMIT = { timeout: 20_000 };

export const noWorkouts: KnownWorkouts = {
  workouts: [],
  workoutsTotalCount: 0,
  workoutsNextPage: null,
  isLoadingMoreWorkouts: false,
  hasFailedMoreWorkouts: false,
  workoutExercisesById: {},
};

/** What the loads and the edits of the workouts share: the copy of what the server has, and the way to the server. */
export function createSync({ get, set, isCurrent }: AccountStoreAccess<WorkoutsStore>) {
  const idOf = (workoutId: string) => get().serverIds[workoutId] ?? workoutId;

  /** Edits wait for one another, so the turn of one can come when somebody else is signed in. */
  const asViewer = async <Answer>(send: () => Promise<{ data: Answer }>): Promise<Answer> => {
    const check = () => {
      stopOthers(isCurrent);
    };
    check();
    const { data } = await send();
    check();
    return data;
  };

  return {
    copy: createEditedCopy(noWorkouts, (shown) => set((store) => reuseShown(store, shown)), {
      isCurrent,
      actions: [planSet, changeDefault, showPlayerChanges],
      nameOf: idOf,
    }),
    idOf,
    nameWorkout: (workoutId: string, serverId: string) =>
      set(({ serverIds }) => ({ serverIds: { ...serverIds, [workoutId]: serverId } })),

    request: {
      get: <Answer>(path: string) => asViewer(() => client.get<Answer>(path)),
      delete: (path: string) => asViewer(async () => ({ data: await deleteAt(path, LIMIT) })),
      /** `options` are those of `createOnce`. */
      post: <Answer>(path: string, body?: object, options = {}) =>
        asViewer(() => client.post<Answer>(path, body, { ...LIMIT, ...options })),
      // Sent once: before another try, whoever replaces a whole list has to read it again.
      put: <Answer>(path: string, body: object) => asViewer(() => client.put<Answer>(path, body, LIMIT)),
      patch: <Answer>(path: string, body: object) =>
        asViewer(() => persist(() => client.patch<Answer>(path, body, LIMIT))),
    },

    /** Brings a workout's answer into what the server is known to have, and keeps it on the device. */
    takeDetail(saved: KnownWorkouts, workoutId: string, detail: WorkoutDetailPayload): KnownWorkouts {
      keepAnswer(pathOf(workoutId), detail, CACHE_TTL.long);
      return withWorkoutDetail(saved, workoutId, detail);
    },

    log(failure: string, error: unknown): void {
      if (isCurrent() && getIsOnline()) console.error(failure, error);
    },
  };
}

export type WorkoutsSync = ReturnType<typeof createSync>;
