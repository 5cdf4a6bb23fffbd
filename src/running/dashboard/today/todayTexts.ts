/*
 * Words the figures of a plan for the runner: the race ahead, today's session, a finished race,
 * the recovery and a hint about pace. The functions are pure and independent of each other. Those
 * that may have nothing to say return null, and the caller has to leave the text out.
 */
import { countOf, formatDuration } from '@/core/format';

import { formatKm, formatPaceRange } from '../../format';
import type { PaceInsight, RaceResult, RunPlanDay, RunPlanGoal, RunPlanWeek } from '../../plan';

/** What stands after the race's name; null where the plan leads to no race. */
export function raceOutlook(goal: RunPlanGoal, { weeksToRace, projectedRaceTimeS }: RunPlanWeek): string | null {
  // Compared with null because 0 is a valid count: it stands for the week of the race.
  if (goal.goal_type !== 'race' || weeksToRace === null) return null;
  const weeks = weeksToRace === 0 ? 'race week!' : `${countOf(weeksToRace, 'week')} to go`;
  const time = goal.target_time_s
    ? `target ${formatDuration(goal.target_time_s)}`
    : `projected ${formatDuration(projectedRaceTimeS)}`;
  return `${weeks} · ${time}`;
}

export function sessionAim({ distanceKm, paceLoSPerKm, paceHiSPerKm }: RunPlanDay): string {
  // `||` and not `??`, since a range that lacks a pace comes back as an empty string.
  return `${formatKm(distanceKm)} · ${formatPaceRange(paceLoSPerKm, paceHiSPerKm) || 'easy conversational effort'}`;
}

/** How a race went beside its target; null without one. */
export function targetText({ targetTimeS, deltaS }: RaceResult): { text: string; isMet: boolean } | null {
  // Zero has to pass: a `deltaS` of 0 means the target was met exactly, "0:00 under".
  if (typeof targetTimeS !== 'number' || typeof deltaS !== 'number') return null;
  const target = `your ${formatDuration(targetTimeS)} target`;
  // The sign becomes a word, so the duration is never negative: -30 reads "0:30 under", 65 reads
  // "1:05 over".
  return deltaS <= 0
    ? { text: `${formatDuration(-deltaS)} under ${target}`, isMet: true }
    : { text: `${formatDuration(deltaS)} over ${target} — the day counts either way`, isMet: false };
}

export const recoveryText = ({ recoveryDaysLeft }: RaceResult): string =>
  recoveryDaysLeft > 0
    ? `Recovery: ${countOf(recoveryDaysLeft, 'more day')} of easy running — one easy day per mile raced.`
    : "Recovery window complete — you're cleared for full training.";

export function insightText(insight: PaceInsight): { title: string; text: string; isAhead: boolean } {
  // Any status other than "ahead" gets the wording for slower runs.
  const isAhead = insight.status === 'ahead';
  // The direction comes from the status, not from the sign, so a deviation of -12 is written
  // "~12s/km".
  const deviation = `~${Math.abs(insight.medianDeviationSPerKm)}s/km`;
  const adjust = `${Math.abs(insight.suggestedAdjustSPerKm)}s/km`;
  const beginning = `Across your last ${insight.sampleSize} runs you've been ${deviation}`;
  return isAhead
    ? {
        title: 'Ahead of the pack',
        text: `${beginning} faster than your targets. Want to speed your training paces up by ${adjust}?`,
        isAhead,
      }
    : {
        title: "Let's review your pace",
        text: `${beginning} slower than your targets. Easing your paces by ${adjust} would make training more effective — fitness will bring them back down.`,
        isAhead,
      };
}
