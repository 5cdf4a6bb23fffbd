import type { RunPlanDay, RunPlanWeek } from '../plan';
import type { RunLogRequest } from '../records';

type RanRun = Pick<RunLogRequest, 'date' | 'distance_m' | 'duration_s' | 'run_type'>;

/** Who ran less of the distance may want to go on. */
const WHOLE_SHARE = 0.8;

function ranSession(session: RunPlanDay, { distance_m, duration_s }: RanRun): RunPlanDay {
  const km = distance_m / 1000;
  const completed = km >= WHOLE_SHARE * session.distanceKm;
  const actual = { distanceKm: Math.round(km * 10) / 10, paceSPerKm: Math.round(duration_s / km) };
  return { ...session, completed, partial: !completed, due: false, skipped: false, actual };
}

/**
 * The week with a run that the server doesn't count yet, so that nobody is sent to the same session again. Which session
 * the run is worth in the end, the server says.
 */
export function withRanSession(week: RunPlanWeek | null, run: RanRun): RunPlanWeek | null {
  if (!week || run.run_type === 'walk') return week;
  const open = week.schedule.find((session) => session.day === run.date && !session.actual);
  if (!open) return week;
  const ran = ranSession(open, run);
  const plannedKm = week.schedule.reduce((sum, { distanceKm }) => sum + distanceKm, 0);
  const ranKm = ran.completed ? ran.distanceKm : run.distance_m / 1000;
  return {
    ...week,
    schedule: week.schedule.map((session) => (session === open ? ran : session)),
    completionPct:
      week.completionPct === null ? null : Math.min(100, week.completionPct + Math.round((100 * ranKm) / plannedKm)),
  };
}
