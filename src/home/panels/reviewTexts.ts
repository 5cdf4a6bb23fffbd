/*
 * Puts the plan's codes and numbers into the words of the week check-in. `reasonText` explains
 * this week's volume and hands ordinary growth on to `growthText`; `fitnessTail` builds the end of
 * the fitness line. They are pure functions that return pieces of a sentence, so the card supplies
 * what stands before them.
 */
import { countOf } from '@/core/format';
import type { RunPlanGoal, RunPlanWeek, WeeklyReview } from '@/running/plan';

/** No plan grows by more from one usual week to the next. */
const LARGEST_GROWTH = 12;

/**
 * Rounds first and compares afterwards, so the words fit the number shown: 0.4 reads as holding
 * steady, 12.4 as +12% steady growth, and 12.5 as +13% back to the usual load.
 */
function growthText(delta: number | null): string {
  if (delta === null) return 'growing steadily';
  const percent = Math.round(delta);
  if (percent === 0) return 'holding steady';
  if (percent > LARGEST_GROWTH) return `back up to your usual load (+${percent}%)`;
  // The minus sign comes with the number itself; only growth needs its plus written out.
  return percent < 0 ? `settling back to a sustainable load (${percent}%)` : `growing steadily (+${percent}%)`;
}

/** Why this week's volume is what it is. */
export function reasonText({ reason, reasonDelta }: WeeklyReview, week: RunPlanWeek): string {
  // A reason that isn't listed yields an empty text instead of failing.
  switch (reason) {
    case 'growth':
      return growthText(reasonDelta);
    case 'cutback':
      return 'recovery week — every 4th week eases off';
    case 'taper':
      return `${countOf(week.weeksToRace ?? 1, 'week')} to race — sharpening, not building`;
    case 'race_week':
      return 'race week — trust the training';
    case 'recovery':
      return 'post-race recovery — easy running only, one easy day per mile raced';
    case 'fatigue_hold':
      return 'your runs felt hard, so volume holds';
    case 'readiness':
      return 'recovery scores were low — eased off';
    case 'restart':
      return 'welcome back — rebuilding gently';
    case 'beginner_progress':
      return `week ${week.beginnerWeek ?? 1} of ${week.beginnerTotalWeeks ?? 9} — time on feet is what counts`;
    default:
      return '';
  }
}

/**
 * Turns the trend's code into words; a code without an entry adds nothing to the line.
 */
const TRENDS: Readonly<Record<string, string>> = {
  improving: 'improving',
  holding: 'holding steady',
  decaying: 'slipping',
};

/** What follows the runner's 5 km time: where it is going, and how far the race is. */
export function fitnessTail({ anchorTrend }: WeeklyReview, week: RunPlanWeek, goal: RunPlanGoal | null): string {
  const trend = TRENDS[anchorTrend ?? ''];
  // In a week with 0 weeks left the race is no longer mentioned. The `!` in the text below relies
  // on this check.
  const hasRace = goal?.goal_type === 'race' && !!week.weeksToRace && week.weeksToRace > 0;
  // Each piece brings its own separator, so a missing trend or race leaves no stray comma or dot
  // behind.
  return [trend && `, ${trend}`, hasRace && ` · ${goal.race_label} in ${countOf(week.weeksToRace!, 'week')}`]
    .filter(Boolean)
    .join('');
}
