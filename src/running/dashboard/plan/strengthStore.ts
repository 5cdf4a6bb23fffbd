/*
 * Sends the request that makes a workout of a plan's strength day, in such a way that trying again
 * after a lost answer doesn't make a second one. The store holds no data, just this action.
 */
import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { localToday } from '@/core/localDate';
import { findMadeWorkout } from '@/exercises/findMadeWorkout';

import type { StrengthDay } from '../../plan';

interface StrengthActions {
  /** Makes a workout of that strength session of the plan. */
  addStrengthWorkout(strength: StrengthDay): Promise<void>;
}

export const useStrengthStore = createAccountStore<object, StrengthActions>({}, () => {
  // Made once for the store and shared by its calls, so a second try for the same day can be tied
  // to the first and reuse its idempotency key. The last function passed to it looks for a workout
  // that arrived although its answer didn't.
  const once = createOnce();
  return {
    async addStrengthWorkout(strength) {
      const { day } = strength;
      await once(
        { day },
        (options) =>
          client.post<object>('/api/running/plan/strength-workout/', { day, client_date: localToday() }, options),
        (since) => findMadeWorkout(since, strength),
      );
    },
  };
});
