/*
 * Holds the summary of the current day for one account, and spends streak freezes. Answers of the
 * server go into an edited copy, and what the screen sees is derived from that copy together with
 * the meals that the answer does not count yet. A change in the diary derives it anew without a
 * request. The day being shown is remembered beside the copy, so that answers and totals of
 * another day are kept out.
 */
import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { createChangeOnce } from '@/core/api/changeOnce';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { localToday, type LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { useNutritionStore } from '@/nutrition/store';
import { areEditsWaiting } from '@/nutrition/sync/mealActions';

import { mealLayers, withMealsSince, type KnownHome } from './mealsSince';
import { summaryFromAnswer } from './summary';

interface HomeState extends Pick<KnownHome, 'summary'> {
  /** The summary was asked for in vain. */
  hasFailed: boolean;
  isRepairing: boolean;
}

interface HomeActions {
  /** Never rejects: what is known stays. */
  loadSummary(): Promise<void>;
  /** Spends a freeze on the missed day, once however often it is asked. Rejects when the server refuses. */
  repairStreak(): Promise<void>;
}

const SUMMARY = '/api/home/summary/';

export const useHomeStore = createAccountStore<HomeState, HomeActions>(
  { summary: null, hasFailed: false, isRepairing: false },
  ({ get, set, isCurrent }) => {
    const changeOnce = createChangeOnce();
    // The day that the copy's summary belongs to, undefined until the first load. It is set before
    // the request goes out, so that a late answer can be compared with it.
    let shownDay: LocalDate | undefined;
    const copy = createEditedCopy<KnownHome>(
      { summary: null, mealsSince: {}, needsDiary: true },
      (known) => set({ summary: withMealsSince(known, shownDay) }),
      { isCurrent, actions: mealLayers },
    );

    // What a busy phone keeps of the diary may come long after the summary.
    const stopFollowing = useNutritionStore.subscribe(({ days }, before) => {
      // The subscription ends itself at the first diary change after the account is no longer the
      // current one.
      if (!isCurrent()) return stopFollowing();
      if (days !== before.days) copy.show();
    });

    const loadSummary = async () => {
      // Read once, so that a load running past midnight stays tied to the day on which it began.
      const date = localToday();
      // Yesterday's meals and readiness would pass for today's.
      if (shownDay !== date) {
        copy.update((known) => ({ ...known, summary: null }));
        copy.show();
      }
      shownDay = date;
      set({ hasFailed: false });
      let isFresh = false;
      try {
        // An answer that arrives after a later load has moved on to another day leaves the copy as
        // it is. One that fits replaces the summary and empties mealsSince, which belonged to the
        // answer before.
        const { fetched, servedCache } = await copy.load<unknown>(
          { path: SUMMARY, params: { date }, ttlMs: CACHE_TTL.day },
          (known, answer) =>
            shownDay === date ? { ...known, summary: summaryFromAnswer(answer), mealsSince: {} } : known,
        );
        isFresh = fetched;
        // Only an answer from the network clears needsDiary; a cached one may be older than the
        // last meals.
        if (fetched && shownDay === date) {
          copy.update((known) => ({ ...known, needsDiary: false }));
          copy.show();
        }
        // A summary from the cache is no failure. Only when neither the network nor the cache had
        // one does the screen learn of it.
        set({ hasFailed: !fetched && !servedCache });
      } catch (error) {
        set({ hasFailed: true });
        logFailure("Home's summary could not be loaded", error);
      }
      const isTracking = useProfileStore.getState().nutritionTracking;
      // The diary is needed where the total may lag behind it: after a load that was not fresh, or
      // while edits wait. The account may have changed during the load, hence isCurrent. It is not
      // awaited, so the summary does not wait for it.
      if (isTracking && isCurrent() && (!isFresh || areEditsWaiting())) {
        void useNutritionStore.getState().readMeals(date);
      }
    };

    return {
      loadSummary,

      async repairStreak() {
        const date = get().summary?.activityStreak?.repairDate;
        // The flag is set below before anything is awaited, so a second tap in the same moment
        // already stops here, without an error.
        if (!date || get().isRepairing) return;
        set({ isRepairing: true });
        try {
          await changeOnce(date, {
            change: () => client.post('/api/streak/freeze/', { kind: 'activity', date }),
            // Settles whether a repair without a clear answer went through: the day is loaded
            // again, and if 2027-01-02 is no longer the repairDate, the repair was made.
            async isMade() {
              await loadSummary();
              return get().summary?.activityStreak?.repairDate !== date;
            },
          });
          // Until then the button would offer the same day again.
          await loadSummary();
        } finally {
          // Runs after a refusal too, so that the button can be pressed again.
          set({ isRepairing: false });
        }
      },
    };
  },
);
