/*
 * Holds the coach's actions, along with weigh-ins and the eating history. Reads go through `load`
 * into the shared answers. Writes that concern the coach use the subject 'goal', because their
 * answer carries the targets too, and afterwards bring the kept answers in line for a time without
 * reception. Weigh-ins go to the queue instead, and the history is returned to its caller without
 * entering the store.
 */
import type { AccountStoreAccess } from '@/core/accountStore';
import { cacheKeyForRequest } from '@/core/cache/jsonCache';
import { cachedFetch } from '@/core/cache/readThrough';
import { mayHaveArrived, type ApiAnswer } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import type { PagedResponse } from '@/core/api/paging';
import { eachOf } from '@/core/api/paging';
import { persist } from '@/core/api/persist';
import { localToday } from '@/core/localDate';

import { historyDayFrom, normalizeCoaching, normalizeReview, normalizeWeight } from '../coachRecords';
import { changeKept, keepAnswer, type Answered, type AnswersSync } from './answers';
import { COACHING_PATH, GOALS_PATH, MEALS_PATH, WEIGHT_PATH } from './paths';
import type { CoachActions, NutritionStore } from './types';
import { queueWeighIn } from './weighIns';

const HISTORY_PATH = `${MEALS_PATH}history/`;

/** Carries the whole goal, with what the coach was told beside it. */
export interface CoachingAnswer {
  goal?: object;
}

/**
 * One answer fills both fields, so the coach and the targets can't come from different moments.
 */
function coachingFrom(answer: CoachingAnswer): Answered {
  const coaching = normalizeCoaching(answer);
  return { coaching, goal: coaching.goal };
}

/** A server may count a second one as another week. So after a lost answer it isn't sent again, but looked up. */
async function checkIn(): Promise<ApiAnswer<CoachingAnswer>> {
  try {
    return await client.post(`${COACHING_PATH}check-in/`);
  } catch (error) {
    // No lookup is made for an error that rules out arrival, and a lookup that fails counts as
    // nothing found. Either way the first error is thrown.
    const found = mayHaveArrived(error) && (await client.get<CoachingAnswer>(COACHING_PATH).catch(() => null));
    // A last check-in of today, say 2027-01-04 on that day, means that the lost request was
    // counted, and the looked-up answer stands in for its own.
    if (found && normalizeCoaching(found.data).last_check_in === localToday()) return found;
    throw error;
  }
}

export function createCoach(
  { get, isCurrent }: AccountStoreAccess<NutritionStore>,
  { load, write }: AnswersSync,
): CoachActions {
  /** What changes the coach may change the targets. */
  const change = async (ask: () => Promise<ApiAnswer<CoachingAnswer>>) => {
    // Marks both as known, as they would be after a read.
    const answer = await write(
      'goal',
      async () => (await ask()).data,
      ({ known }, given) => ({ ...coachingFrom(given), known: { ...known, coaching: true, goal: true } }),
    );
    // Not awaited, and left out when the account has changed, since the targets would then be
    // renewed for somebody else.
    if (isCurrent()) void get().renewTargets();
    keepAnswer(COACHING_PATH, answer);
    // The goal has its own path, and a read of it without reception would otherwise show the old
    // targets.
    if (answer.goal) keepAnswer(GOALS_PATH, answer.goal);
  };

  return {
    fetchCoaching: () => load({ path: COACHING_PATH, subject: 'goal' }, coachingFrom),
    setupCoaching: (setup) => change(() => persist(() => client.post(`${COACHING_PATH}setup/`, setup))),
    checkIn: () => change(checkIn),

    async disableCoaching() {
      // The answer isn't used: only the flag is turned off, and a coaching that is null stays
      // null.
      await write(
        'goal',
        () => persist(() => client.post(`${COACHING_PATH}disable/`)),
        ({ coaching }) => ({ coaching: coaching && { ...coaching, coaching_enabled: false } }),
      );
      // The kept copy has the server's spelling, `coachingEnabled`, unlike the normalized state
      // above.
      await changeKept<CoachingAnswer>(COACHING_PATH, (kept) => ({
        ...kept,
        goal: { ...kept.goal, coachingEnabled: false },
      }));
    },

    fetchReview: () =>
      load({ path: `${COACHING_PATH}review/`, subject: 'review' }, (answer) => ({ review: normalizeReview(answer) })),

    fetchWeights: (days = 90) =>
      load<PagedResponse>({ path: WEIGHT_PATH, params: { days }, subject: 'weights' }, (answer) => ({
        weights: eachOf(answer, normalizeWeight),
      })),

    // It may arrive on another day.
    logWeight: async (weightKg, date = localToday()) => void (await queueWeighIn({ date, weightKg })),

    async fetchHistory(days = 90) {
      // The same params go into the cache key and the request, so that 30 and 90 days are kept
      // apart.
      const params = { days };
      const { value } = await cachedFetch({
        key: cacheKeyForRequest(HISTORY_PATH, params),
        fetcher: async () => (await client.get(HISTORY_PATH, { params })).data,
      });
      // Compares the dates as text, which puts the earliest first when they are written year
      // first.
      return eachOf(value, historyDayFrom).sort((a, b) => a.date.localeCompare(b.date));
    },
  };
}
