import { useToday } from '@/shell/useToday';

import { isWeekOver, type RunPlanWeek } from './plan';
import { useRunningStore } from './store';

/** This week's plan. On a Monday, the device may still keep last week's, which says nothing about today. */
export function usePlanWeek(): { week: RunPlanWeek | null; isKnown: boolean } {
  // Who looked at tomorrow's session in the evening may still have it open in the morning.
  useToday();
  const week = useRunningStore((store) => store.planWeek);
  const isPlanKnown = useRunningStore((store) => store.known.plan);
  const isOver = week !== null && isWeekOver(week);
  return { week: isOver ? null : week, isKnown: isPlanKnown && !isOver };
}
