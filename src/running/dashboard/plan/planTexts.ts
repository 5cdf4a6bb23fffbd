/*
 * Turns a plan's goal and week into the short texts of the dashboard, and works out the state of
 * the weekly check-in. The functions are pure: they take what they need as arguments, including
 * today's date, and return strings, null or plain values.
 */
import { formatDuration } from '@/core/format';
import { mondayOf, weekdayOf, type LocalDate } from '@/core/localDate';

import type { RunPlanGoal, RunPlanWeek } from '../../plan';

export function planTitle(goal: RunPlanGoal, week: RunPlanWeek): string {
  // The walk-run programme goes first, whatever the type of the goal. Then a race without a date
  // is told by weeksToRace being null; 0 is a number of weeks like others and leads to the weekly
  // title.
  if (week.beginnerWeek) return 'Walk-run plan';
  if (goal.goal_type === 'race' && week.weeksToRace === null) return `${goal.race_label} · rolling plan`;
  return `This week · ~${week.targetKm} km`;
}

/** Where the plan leads to. */
export function projectionText(goal: RunPlanGoal, week: RunPlanWeek): string {
  if (goal.goal_type !== 'race') {
    return week.beginnerWeek
      ? 'Walk-run sessions — time on feet is all that counts'
      : 'Building steadily week over week';
  }
  // A target time sets the current fitness against it; without one (null or 0) the projected
  // finish stands alone.
  const projection = goal.target_time_s
    ? `Current fitness ${formatDuration(week.fitnessRaceTimeS)} vs target ${formatDuration(goal.target_time_s)}`
    : `Projected finish ${formatDuration(week.projectedRaceTimeS)}`;
  // Times that don't come from the user's own data get a hint that logging runs will make them
  // personal.
  return week.fitnessFromData ? projection : `${projection} (log runs to personalize)`;
}

export function paceAdjustText({ paceAdjustSPerKm }: RunPlanWeek): string | null {
  // Neither null nor 0 is worth a line. The sign counts in seconds per kilometre, so less is
  // faster: -5 reads "Paces sped up by 5s/km", and 5 reads "Paces eased by 5s/km".
  if (!paceAdjustSPerKm) return null;
  const direction = paceAdjustSPerKm < 0 ? 'sped up' : 'eased';
  return `Paces ${direction} by ${Math.abs(paceAdjustSPerKm)}s/km from accepted insights`;
}

export function warningsOf({ distanceNote, easyHrNote, fatigueHold, targetAmbitious }: RunPlanWeek): string[] {
  // A condition that doesn't hold leaves false, null or undefined in its place; the filter takes
  // those out and keeps the order of the rest.
  return [
    distanceNote,
    easyHrNote &&
      'Your easy runs are running hot (heart rate says hard) — slowing them down is what makes the hard days count.',
    fatigueHold && 'Your recent runs felt hard — this week holds volume steady so you can absorb the work.',
    targetAmbitious && '⚠ That target is well ahead of your current fitness — paces are capped at a safe level.',
  ].filter((text) => typeof text === 'string');
}

/** The weekly check-in opens on Mondays, where the phone is. */
export function checkInOf(lastCheckIn: LocalDate | null, today: LocalDate) {
  // Dates written as year-month-day sort as text in the order of time, so >= compares days. On
  // Sunday 2027-01-10 the week's Monday is 2027-01-04: a check-in on that Monday still counts, and
  // 7 - 6 = 1 day is left, today included.
  return { isDone: lastCheckIn !== null && lastCheckIn >= mondayOf(today), daysLeft: 7 - weekdayOf(today) };
}
