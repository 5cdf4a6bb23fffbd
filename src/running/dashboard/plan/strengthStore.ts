import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/client';
import { createOnce } from '@/core/createOnce';
import { localToday, type LocalDate } from '@/core/localDate';

interface StrengthActions {
  /** Makes a workout of the plan's strength session of that day. */
  addStrengthWorkout(day: LocalDate): Promise<void>;
}

export const useStrengthStore = createAccountStore<object, StrengthActions>({}, () => {
  const once = createOnce();
  return {
    async addStrengthWorkout(day) {
      await once({ day }, (options) =>
        client.post('/api/running/plan/strength-workout/', { day, client_date: localToday() }, options),
      );
    },
  };
});
