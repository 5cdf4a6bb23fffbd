import { isWeekOver, type RunPlanWeek } from './plan';
import { useRunningStore } from './store';

/** This week's plan. On a Monday, the device may still keep last week's, which says nothing about today. */
export function usePlanWeek(): { week: RunPlanWeek | null; isKnown: boolean } {
  const week = useRunningStore((store) => store.planWeek);
  const isPlanKnown = useRunningStore((store) => store.known.plan);
  const isOver = week !== null && isWeekOver(week);
  return { week: isOver ? null : week, isKnown: isPlanKnown && !isOver };
}
