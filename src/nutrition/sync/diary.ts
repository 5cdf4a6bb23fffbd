/*
 * Keeps the meals and summaries of the diary by day and shows an edit before the server has it.
 * Edits go into the outbox as actions, answers are merged into an edited copy of the days, and
 * `showDay` takes from it what the store shows for one date. Copies are different: the server
 * makes them while it can be asked and no edit waits, and otherwise they are logged as new meals.
 * Another account may sign in during a wait, so `isCurrent` is checked before the steps that must
 * not touch its diary.
 */
import type { AccountStoreAccess } from '@/core/accountStore';
import { client, stopOthers } from '@/core/api/client';
import { cacheKeyForRequest, deleteJsonCache } from '@/core/cache/jsonCache';
import { getIsOnline } from '@/core/connectivity';
import { createOnce } from '@/core/api/createOnce';
import { read } from '@/core/api/fields';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { findMade, type Recognise } from '@/core/api/findMade';
import { secureRandomUuid } from '@/core/installation';
import { localToday, type LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import type { PagedResponse } from '@/core/api/paging';
import { tryCancelUnsentCreate } from '@/core/queue/store';
import { reuseEqual } from '@/core/reuseEqual';
import { eachOf } from '@/core/api/paging';

import { normalizeSummary } from '../goalRecords';
import { normalizeMeal, type Meal, type MealDraft } from '../records';
import { keepDays } from './keepDays';
import { asUnread, findMeal, mealsOn, noDays, summaryOf, withMeal, withMealsOf, withSummary } from './days';
import {
  diaryActions,
  isOfFood,
  queueMeal,
  queueMealDelete,
  queueMealUpdate,
  queueWater,
  waitingCreates,
  waitingWater,
  areEditsWaiting,
} from './mealActions';
import { MEALS_PATH, SUMMARY_PATH } from './paths';
import type { DayActions, MealActions, NutritionStore, ShownDay } from './types';

export const noDay: ShownDay = {
  days: noDays,
  mealsDate: null,
  meals: [],
  areMealsKnown: false,
  summary: null,
  isLoading: false,
};

/**
 * Leaves out what belongs to this one record, its ids, its creation time and its state in the
 * outbox. A copy made from the draft gets a name of its own and can't be taken for the original.
 */
const draftOf = ({ id, clientId, created_at, pending, isRefused, ...draft }: Meal): MealDraft => draft;

/** The days with what was logged on this device, whether or not the server has it. */
export function createDiary({ get, set, isCurrent }: AccountStoreAccess<NutritionStore>): MealActions & DayActions {
  // Without a date it keeps the one shown, and with none shown it only stores the days. Equal
  // meals and an equal summary keep their old objects, so a renewal that changes nothing doesn't
  // look like a change. Loading carries over only while the date stays the same.
  const showDay = (date = get().mealsDate, days = get().days) => {
    if (date === null) return set({ days });
    const { meals, summary, ...shown } = get();
    const next = summaryOf(days, date);
    set({
      days,
      mealsDate: date,
      meals: reuseEqual(meals as Meal[], mealsOn(days, date)),
      areMealsKnown: days.complete.has(date),
      summary: JSON.stringify(next) === JSON.stringify(summary) ? summary : next,
      isLoading: shown.isLoading && date === shown.mealsDate,
    });
  };
  const copy = createEditedCopy(noDays, (shown) => showDay(undefined, shown), { isCurrent, actions: diaryActions });
  const loadDay = keepDays(copy, { isCurrent, isKnown: (date) => get().days.complete.has(date) });

  /** The server can't copy what it doesn't have as it is shown, or when it can't be asked: then all is logged anew. */
  const canServerCopy = () => !areEditsWaiting() && getIsOnline();

  const once = createOnce();
  /** `askCopied` gives the meals that this day has afterwards, and may have had before as well. */
  const createCopies = async (
    path: string,
    body: object,
    day: LocalDate,
    askCopied: () => Promise<readonly Meal[]>,
  ): Promise<unknown> => {
    const { data } = await once(
      { path, body },
      async (options) => {
        stopOthers(isCurrent);
        return client.post<unknown>(path, body, options);
      },
      async (since, before) => {
        const copied = await askCopied();
        const isIt: Recognise = (record) => copied.some((meal) => isOfFood(meal)(record));
        return findMade(since, { path: MEALS_PATH, params: { date: day }, before, isIt });
      },
      () => mealsOn(get().days, day).map(({ id }) => id),
    );
    return data;
  };

  // The name is made on the device before anything is sent, so later changes and deletes can find
  // the waiting create by it.
  const addMeal = async (meal: MealDraft) => void (await queueMeal({ clientId: `local:${secureRandomUuid()}`, meal }));

  const loadMeals = async (date: LocalDate) => {
    await loadDay(date, (bringSince) =>
      copy.load<PagedResponse>({ path: MEALS_PATH, params: { date } }, (saved, answer) =>
        bringSince(withMealsOf(saved, date, eachOf(answer, normalizeMeal))),
      ),
    );
  };

  const readMeals = async (date: LocalDate) => {
    try {
      await loadMeals(date);
    } catch (error) {
      logFailure('[nutrition] The meals could not be loaded', error);
    }
  };

  // Lets a failure through to the caller, unlike `readMeals`. The date that was asked for is set
  // over the one in the answer, so the summary is filed under the right day.
  const readSummary = async (date: LocalDate) => {
    await loadDay(date, (bringSince) =>
      copy.load<object>({ path: SUMMARY_PATH, params: { date } }, (saved, answer) =>
        bringSince(withSummary(saved, { ...normalizeSummary(answer), date })),
      ),
    );
  };

  return {
    addMeal,

    async updateMeal(id, changes) {
      const meal = findMeal(get().days, id);
      // A create that still waits takes the change into its own payload. The former version goes
      // to `earlier`, since the server may have received any of them: Porridge changed to Oats
      // sends Oats, with Porridge in the list.
      const create = waitingCreates(meal?.clientId ?? id).at(-1);
      // The same meal under the same name: what has arrived of it already only takes over the changes.
      if (create) {
        const { earlier = [], meal: before } = create.payload;
        await queueMeal({ ...create.payload, meal: { ...before, ...changes }, earlier: [...earlier, before] });
      } else {
        // The whole meal goes along only when the date is changed, because the day it moves to
        // doesn't have it yet.
        const moved = changes.date === undefined ? undefined : meal;
        await queueMealUpdate({ id: meal?.id ?? id, name: meal?.name, date: meal?.date, changes, moved });
      }
    },

    async deleteMeal(id) {
      const meal = findMeal(get().days, id);
      const creates = waitingCreates(meal?.clientId ?? id);
      // What the server refused isn't there either.
      if (meal?.isRefused || (creates.length > 0 && creates.every(({ untried }) => untried))) {
        // A create can have been sent since the check, and then it can't be dropped. If that
        // happens to one of them, the meal may be on the server, and the delete is queued after
        // all.
        const dropped = await Promise.all(creates.map((entry) => tryCancelUnsentCreate(entry.id)));
        if (dropped.every(Boolean)) return;
      }
      // The last create tells what the meal looks like and the first one since when it may have
      // arrived. That lets it be looked for on the server when no id from there is known.
      await queueMealDelete({
        id: meal?.id ?? id,
        name: meal?.name,
        date: meal?.date,
        unsent: creates.at(-1)?.payload,
        since: creates[0]?.createdAt,
      });
    },

    async setWater(date, glasses) {
      const waiting = waitingWater(date);
      // Keeps the number from before the first waiting change. Going from 4 to 3, 2 and 1 sends 1
      // with 4 as the number before, and not 2, which the server has never had.
      const before = waiting ? waiting.before : (summaryOf(get().days, date)?.water_glasses ?? 0);
      await queueWater({ date, glasses, before });
    },

    showDay: (date) => showDay(date),
    readMeals,

    async fetchMeals(date) {
      showDay(date);
      // Set after `showDay`, which clears it when the date changes. At the end it is cleared only
      // if the same day is still shown, as another one opened meanwhile has a loading of its own.
      set({ isLoading: true });
      await readMeals(date);
      copy.show();
      if (get().mealsDate === date) set({ isLoading: false });
    },

    async fetchSummary(date) {
      showDay(date);
      await readSummary(date);
    },

    async renewTargets() {
      const { days, mealsDate, known, fetchReview } = get();
      const others = [...days.summaries.keys()].filter((date) => date !== mealsDate);
      // Nobody is waiting for the others.
      for (const date of mealsDate === null ? others : [mealsDate, ...others]) {
        if (isCurrent()) await readSummary(date).catch(() => {});
      }
      if (isCurrent() && known.review) await fetchReview().catch(() => {});
    },

    async copyMeal(id, to = {}) {
      const meal = findMeal(get().days, id);
      // A meal with a waiting change is logged anew as it is shown. So is any known meal while
      // other edits wait or there is no connection.
      if (meal && (meal.pending || !canServerCopy())) return addMeal({ ...draftOf(meal), ...to });
      const path = `${MEALS_PATH}${encodeURIComponent(meal?.id ?? id)}/copy/`;
      const day = to.date ?? meal?.date ?? localToday();
      const copied = normalizeMeal(await createCopies(path, to, day, async () => (meal ? [meal] : [])));
      copy.bring((saved) => withMeal(saved, copied));
      // What is planned for tomorrow has to be there when tomorrow begins without reception.
      if (day !== get().mealsDate) void readMeals(day);
    },

    async copyDay(from, to) {
      if (!canServerCopy()) {
        await loadMeals(from);
        // They would go into the diary of whoever has signed in meanwhile.
        stopOthers(isCurrent);
        if (!get().days.complete.has(from)) throw new Error('The meals of that day are not known.');
        // Refused meals aren't on the server and are left out of the copy, and of the number
        // returned as well.
        const eaten = mealsOn(get().days, from).filter(({ isRefused }) => !isRefused);
        for (const meal of eaten) await addMeal({ ...draftOf(meal), date: to });
        return eaten.length;
      }
      const path = `${MEALS_PATH}copy-day/`;
      const answer = await createCopies(path, { from, to }, to, async () => {
        await loadMeals(from);
        return mealsOn(get().days, from);
      });
      if (isCurrent()) {
        // Where it can't be read now, it would pass for empty and be filled once more.
        copy.update((saved) => asUnread(saved, to));
        // The saved answer has to go too, or after a restart the day would come back as empty from
        // it.
        deleteJsonCache(cacheKeyForRequest(MEALS_PATH, { date: to })).catch(() => {});
      }
      const { number, value } = read(answer);
      // What was found there without an answer is one of them.
      return number('copied', undefined) ?? Number(value('id') !== undefined);
    },
  };
}
