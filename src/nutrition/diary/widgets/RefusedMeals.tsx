import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/FailedNotice';

import { queueMeal, type NewMeal } from '../../sync/mealActions';
import { dayLabel } from '../days';

/** Of any day: whoever goes on to the next one would never hear of them. */
export const RefusedMeals = () =>
  useFailedActions(queueMeal.kind).map((entry) => {
    const { name, date } = (entry.payload as NewMeal).meal;
    return <FailedNotice key={entry.id} entry={entry} text={`“${name}” isn't saved yet (${dayLabel(date)}).`} />;
  });
