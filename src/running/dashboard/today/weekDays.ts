/*
 * Prepares a plan's week for drawing: `weekDays` lays sessions and strength training out over
 * seven dates, and `weekLegend` collects the colours that need a word.
 */
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { planDayColor } from '@/shell/theme';

import { RUN_TYPE_COLOR, RUN_TYPE_LABEL } from '../../format';
import { dayMarkOf, type RunPlanDay, type RunPlanWeek } from '../../plan';

export interface WeekDay {
  day: LocalDate;
  isToday: boolean;
  session?: RunPlanDay;
  hasStrength: boolean;
}

/** The seven days of a plan's week. */
export function weekDays({ weekStart, schedule, strengthDays }: RunPlanWeek): WeekDay[] {
  // Read once, so that all seven days are compared with the same date even around midnight.
  const today = localToday();
  // A week from 2020-01-06 runs to 2020-01-12. If a date had two sessions, the first in the
  // schedule would count.
  return Array.from({ length: 7 }, (_, index) => {
    const day = addDaysIso(weekStart, index);
    return {
      day,
      isToday: day === today,
      session: schedule.find((session) => session.day === day),
      hasStrength: strengthDays.some((strength) => strength.day === day),
    };
  });
}

export interface LegendEntry {
  label: string;
  color: string;
}

/** What the colours of a week mean. Days that carry a mark need no explanation. */
export function weekLegend({ schedule, strengthDays }: RunPlanWeek): LegendEntry[] {
  // Repeated types are dropped by the `Set` below, which keeps the order of their first
  // appearance.
  const planned = schedule.filter((session) => dayMarkOf(session) === 'planned').map(({ runType }) => runType);
  return [
    ...[...new Set(planned)].map((type) => ({ label: RUN_TYPE_LABEL[type], color: RUN_TYPE_COLOR[type] })),
    ...(strengthDays.length > 0 ? [{ label: 'Strength', color: planDayColor.strength }] : []),
    { label: 'Rest', color: planDayColor.rest },
  ];
}
