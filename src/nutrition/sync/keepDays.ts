import { cacheKeyForRequest, CACHE_TTL, writeJsonCache } from '@/core/cache/jsonCache';
import { readKept } from '@/core/cache/readThrough';
import { eachOf, type PagedResponse } from '@/core/api/paging';
import type { createEditedCopy } from '@/core/edits/editedCopy';
import type { LocalDate } from '@/core/localDate';
import { onActionDone } from '@/core/queue/state';

import { normalizeSummary } from '../goalRecords';
import { normalizeMeal } from '../records';
import { keepAnswer } from './answers';
import { mealsOn, noDays, summaryOf, withMealsOf, withSummary, type Days } from './days';
import { diaryActions, type MealUpdate, type NewMeal } from './mealActions';
import { MEALS_PATH, SUMMARY_PATH } from './paths';

/** Those that an action is about. */
function daysOf(payload: unknown): LocalDate[] {
  const { date, changes, meal } = payload as Partial<MealUpdate & NewMeal>;
  return [...new Set([date, changes?.date, meal?.date].flatMap((day) => day ?? []))];
}

interface DiaryAccess {
  isCurrent(): boolean;
  /** Its meals have been read since the start. */
  isKnown(date: LocalDate): boolean;
}

type Bring = (days: Days) => Days;

/**
 * Once the queue has brought something to the server, the answers that the device keeps take it over. Or a meal that was
 * logged this morning would be missing when the app starts without reception at noon. Every load of a day runs within
 * the function that this gives: its answer, kept or fresh, may be older than what was brought meanwhile. `load` gets a
 * function that lays that over it.
 */
export function keepDays(
  copy: Pick<ReturnType<typeof createEditedCopy<Days>>, 'update'>,
  { isCurrent, isKnown }: DiaryAccess,
) {
  const kept = new Map<LocalDate, string>();
  /** For each load that runs, what was brought since it began. */
  const loads = new Set<Bring[]>();

  const keepAll = () =>
    copy.update((saved) => {
      for (const date of saved.complete) {
        const meals = mealsOn(saved, date);
        const summary = saved.summaries.get(date);
        const content = JSON.stringify([meals, summary]);
        if (kept.get(date) === content) continue;
        kept.set(date, content);
        keepAnswer(MEALS_PATH, meals, { date });
        if (summary) keepAnswer(SUMMARY_PATH, summary, { date });
      }
      return saved;
    });

  /** For a day that nobody has opened since the start: the device has no more of it than what it keeps. */
  const bringToKept = async (date: LocalDate, bring: Bring) => {
    if (!isCurrent()) return;
    const [mealsKey, summaryKey] = [MEALS_PATH, SUMMARY_PATH].map((path) => cacheKeyForRequest(path, { date }));
    const meals = await readKept<PagedResponse>(mealsKey!);
    const summary = await readKept<object>(summaryKey!);
    if (!isCurrent() || isKnown(date)) return;
    const withMeals = meals ? withMealsOf(noDays, date, eachOf(meals.value, normalizeMeal)) : noDays;
    const days = bring(summary ? withSummary(withMeals, { ...normalizeSummary(summary.value), date }) : withMeals);
    if (meals) await writeJsonCache(mealsKey!, mealsOn(days, date), CACHE_TTL.long);
    if (summary) await writeJsonCache(summaryKey!, summaryOf(days, date), CACHE_TTL.long);
  };
  /** One after another, or the second would not know of the first. */
  let bringing = Promise.resolve();

  const stop = onActionDone((entry, result) => {
    if (!isCurrent()) return stop();
    const action = diaryActions.find(({ kind }) => kind === entry.kind);
    if (!action) return;
    const bring: Bring = (days) => action.reconcile(days, result, entry.payload, entry);
    for (const since of loads) since.push(bring);
    keepAll();
    for (const date of daysOf(entry.payload)) {
      if (!isKnown(date)) bringing = bringing.then(() => bringToKept(date, bring)).catch(() => {});
    }
  });

  return async (date: LocalDate, load: (bringSince: Bring) => Promise<unknown>): Promise<void> => {
    const since: Bring[] = [];
    loads.add(since);
    try {
      await load((days) => since.reduce((brought, bring) => bring(brought), days));
    } finally {
      loads.delete(since);
    }
    if (since.length === 0 || !isCurrent()) return;
    kept.delete(date);
    keepAll();
  };
}
