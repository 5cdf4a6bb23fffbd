import type { createEditedCopy } from '@/core/edits/editedCopy';
import type { LocalDate } from '@/core/localDate';
import { onActionDone } from '@/core/queue/state';

import { keepAnswer } from './answers';
import { mealsOn, type Days } from './days';
import { queueMeal, queueMealDelete, queueMealUpdate, queueWater } from './mealActions';
import { MEALS_PATH, SUMMARY_PATH } from './paths';

const kinds = new Set([queueMeal, queueMealUpdate, queueMealDelete, queueWater].map(({ kind }) => kind));

/**
 * Once the queue has brought something to the server, the answers that the device keeps take it over. Or a meal that was
 * logged this morning would be missing when the app starts without reception at noon.
 */
export function keepDays(copy: Pick<ReturnType<typeof createEditedCopy<Days>>, 'update'>, isCurrent: () => boolean) {
  const kept = new Map<LocalDate, string>();
  const stop = onActionDone(({ kind }) => {
    if (!isCurrent()) return stop();
    if (!kinds.has(kind)) return;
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
  });
}
