import { LIGHT_DAY, MOST_EATEN } from '@/core/contract/eatingWeek';
import { grouped } from '@/core/format';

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

/**
 * What is wrong with a week whose cuts have no place on its normal days, for somebody who eats `usual` calories on most
 * days; empty when they have.
 */
export function weekProblem(plan: WeekdayPlan, usual: number, fastDay: number): string {
  const [fast, light] = [countDays(plan, 'fast'), countDays(plan, 'light')];
  const cut = fast * (usual - fastDay) + light * usual * (1 - LIGHT_DAY);
  if (cut <= 0) return '';
  const normal =
    WEEKDAYS.length - Object.values(plan).filter(({ mode }) => mode !== 'normal' && mode !== 'training').length;
  const choose = 'Choose fewer fast or light days.';
  if (normal === 0) return `No normal day is left to take up the calories of the others. ${choose}`;
  const most = usual + cut / normal;
  if (most <= usual * MOST_EATEN) return '';
  const days = normal === 1 ? 'Your one normal day' : `Each of your ${normal} normal days`;
  return `${days} would have ${grouped(Math.round(most / 100) * 100)} kcal, far more than you usually eat. ${choose}`;
}
