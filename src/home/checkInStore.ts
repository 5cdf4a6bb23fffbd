import { createAccountStore } from '@/core/accountStore';
import { useRunningStore } from '@/running/store';

import { createOwnedCopy } from '@/health/ownedCopy';
import { withTimeLimit } from '@/health/timeLimit';

interface CheckInState {
  /** The first day of the week whose check-in was closed. Undefined until the device has said it. */
  closedWeek: string | null | undefined;
  /** The plan was asked for, and has answered or takes too long. */
  hasAsked: boolean;
}

interface CheckInActions {
  /** Never rejects. */
  load(): Promise<void>;
  /** Until the next week. */
  close(weekStart: string): void;
}

const PATIENCE_MS = 1_000;

const copy = createOwnedCopy('weeklyReview.dismissed', 'weeklyReview.owner');

/** What the running plan has to say once a week, on Home. */
export const useCheckInStore = createAccountStore<CheckInState, CheckInActions>(
  { closedWeek: undefined, hasAsked: false },
  ({ get, set }) => ({
    async load() {
      void copy.read().then((closedWeek) => set({ closedWeek: get().closedWeek ?? closedWeek }));
      // Without a plan there are fewer panels; why, its own screen says.
      await withTimeLimit(PATIENCE_MS, useRunningStore.getState().fetchPlan()).catch(() => {});
      set({ hasAsked: true });
    },

    close(weekStart) {
      set({ closedWeek: weekStart });
      void copy.write(weekStart);
    },
  }),
);
