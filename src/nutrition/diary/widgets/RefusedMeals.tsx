/*
 * Lists the meal actions that failed in the queue, each as a notice with its own text. Four lists
 * are read from the queue's state by kind, and textOf reads an entry's payload according to that
 * same kind.
 */
import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { queueMeal, queueMealDelete, queueMealUpdate, type MealEdit, type NewMeal } from '../../sync/mealActions';
import { queueSavedMeal, type NewSavedMeal } from '../../sync/vault';
import { dayLabel } from '../days';

/** Of any day: whoever goes on to the next one would never hear of them. */
export function RefusedMeals() {
  const added = useFailedActions(queueMeal.kind);
  const changed = useFailedActions(queueMealUpdate.kind);
  const deleted = useFailedActions(queueMealDelete.kind);
  const kept = useFailedActions(queueSavedMeal.kind);
  // The kind decides what the payload is cast to. A further kind in the list below needs a branch
  // here, or it would be worded as a deletion.
  const textOf = ({ kind, payload }: OutboxEntry) => {
    if (kind === queueMeal.kind) {
      const { name, date } = (payload as NewMeal).meal;
      return `“${name}” isn't saved yet (${dayLabel(date)}).`;
    }
    if (kind === queueSavedMeal.kind) return `“${(payload as NewSavedMeal).fields.name}” isn't in your vault yet.`;
    // Changes and deletions both end up here. Their payload may lack a name, which gives "A change
    // to a meal wasn't saved."
    const { name } = payload as MealEdit;
    const meal = name ? `“${name}”` : 'a meal';
    return kind === queueMealUpdate.kind ? `A change to ${meal} wasn't saved.` : `Deleting ${meal} wasn't saved.`;
  };
  // Grouped by kind, not by time: additions come first, saved meals last.
  return [...added, ...changed, ...deleted, ...kept].map((entry) => (
    <FailedNotice key={entry.id} entry={entry} text={textOf(entry)} />
  ));
}
