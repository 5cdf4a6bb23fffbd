/*
 * Adds a run to the figures on display before the server has counted it. It builds new objects and
 * leaves the given ones unchanged. The plan week is worked out by withRanSession, while the
 * summary and the shoes are added up here.
 */
import { addDaysIso, localToday, mondayOf, type LocalDate } from '@/core/localDate';

import type { KnownRunning } from '../known';
import type { RunLogRequest, RunSummary } from '../records';
import { withRanSession } from './ranSession';

const RECENT_DAYS = 90;

/**
 * 5.26 becomes 5.3. Rounding after each sum keeps stray binary digits out of the totals.
 */
const toTenth = (km: number): number => Math.round(km * 10) / 10;

/**
 * A week is appended if it is later than all that are listed, or if the list is empty; it starts
 * at 0 and gets its km in the same pass. An older week that isn't listed is not inserted, which
 * keeps the order.
 */
function withVolume(weeks: RunSummary['weeklyVolume'], weekStart: LocalDate, km: number): RunSummary['weeklyVolume'] {
  const isNew = weeks.every((week) => week.weekStart < weekStart);
  return [...weeks, ...(isNew ? [{ weekStart, distanceKm: 0 }] : [])].map((week) =>
    week.weekStart === weekStart ? { weekStart, distanceKm: toTenth(week.distanceKm + km) } : week,
  );
}

function countedIn(summary: RunSummary, { date, distance_m, run_type }: RunLogRequest): RunSummary {
  const km = distance_m / 1000;
  const today = localToday();
  const week = mondayOf(date);
  // The streak grows by one if the run lies in the current week and that week has no distance so
  // far. A second run in the week, or one logged for an earlier week, leaves it alone.
  const isFirstOfWeek =
    week === mondayOf(today) && !summary.weeklyVolume.some((one) => one.weekStart === week && one.distanceKm > 0);
  const currentWeeks = summary.streak.currentWeeks + Number(isFirstOfWeek);
  return {
    ...summary,
    weeklyVolume: withVolume(summary.weeklyVolume, week, km),
    records: {
      ...summary.records,
      longestKm: Math.max(summary.records.longestKm ?? 0, Math.round(distance_m / 10) / 100),
    },
    streak: { currentWeeks, longestWeeks: Math.max(summary.streak.longestWeeks, currentWeeks) },
    yearKm: date.slice(0, 4) === today.slice(0, 4) ? Math.round(summary.yearKm + km) : summary.yearKm,
    typeSplit:
      date > addDaysIso(today, -RECENT_DAYS)
        ? { ...summary.typeSplit, [run_type]: toTenth((summary.typeSplit[run_type] ?? 0) + km) }
        : summary.typeSplit,
  };
}

/**
 * The plan, the statistics and the shoes with a run that the server doesn't count yet. Its times and records come with the
 * answer.
 */
export function withCountedRun(shown: KnownRunning, run: RunLogRequest): KnownRunning {
  // A walk leaves the summary as it is, but its distance still goes onto the shoe that was worn.
  const km = run.distance_m / 1000;
  return {
    ...shown,
    planWeek: withRanSession(shown.planWeek, run),
    summary: shown.summary && run.run_type !== 'walk' ? countedIn(shown.summary, run) : shown.summary,
    shoes: shown.shoes.map((shoe) =>
      shoe.id === run.shoe ? { ...shoe, total_km: toTenth(shoe.total_km + km) } : shoe,
    ),
  };
}
