import type { DayMode, WeekdayPlan } from '../goalRecords';

/** By their keys in a `WeekdayPlan`. */
export const WEEKDAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'];

export const dayMode = (plan: WeekdayPlan, day: string): DayMode => plan[day]?.mode ?? 'normal';

/** After any other kind of day comes a normal one. */
const NEXT: { [mode in DayMode]?: DayMode } = { normal: 'light', light: 'fast' };

/** A tap on a day. Normal days aren't in the plan. */
export function cycleDay(plan: WeekdayPlan, day: string): WeekdayPlan {
  const { [day]: _, ...others } = plan;
  const mode = NEXT[dayMode(plan, day)];
  return mode ? { ...others, [day]: { mode } } : others;
}

export const countDays = (plan: WeekdayPlan, mode: DayMode): number =>
  Object.values(plan).filter((day) => day.mode === mode).length;

/** "2 fast days · 1 light day"; empty without any. */
export const weekText = (plan: WeekdayPlan): string =>
  (['fast', 'light'] as const)
    .map((mode) => ({ mode, count: countDays(plan, mode) }))
    .filter(({ count }) => count > 0)
    .map(({ mode, count }) => `${count} ${mode} day${count > 1 ? 's' : ''}`)
    .join(' · ');
