import { addDays } from '../../../clock';
import type { Goal, Progression } from '../records';
import { Plan, type PlanWeek, type Runner } from './plan';
import { fewestRunsFor } from './capacity';
import { shortfallOf } from './reach';
import { mostRunsFor, runsIn } from './schedule';
import { sum } from './history';
import { phaseOf } from './week';

/** Without a race there is no last week, so this many are shown. */
const WEEKS_AHEAD = 12;

/** The last week worth showing: that after the race, or that of the half hour without a break. */
function lastDay({ goal, runner: { today } }: Plan): string {
  if (goal.goalType === 'race' && goal.raceDate && goal.raceDate >= today) return addDays(goal.raceDate, 7);
  return addDays(today, 7 * (WEEKS_AHEAD - 1));
}

const comingWeeks = (plan: Plan): PlanWeek[] => {
  const current = plan.currentWeeks().at(-1)!.monday;
  return plan.weeks(lastDay(plan)).filter(({ monday }) => monday >= current);
};

/** Whoever began when a week's last running day was over starts with the next one. */
function firstIndex(plan: Plan): number {
  const { startedOn } = plan.goal;
  const [first] = plan.weeks(startedOn);
  return [...plan.sessionsOf(first!).keys()].some((day) => day >= startedOn) ? 0 : 1;
}

/** This week and those to come, as if all of them were run the way they are planned. */
export function outlook(plan: Plan) {
  const weeks = comingWeeks(plan);
  const start = firstIndex(plan);
  const graduation = weeks.findIndex((week) => 'lesson' in week && week.graduated);
  return (graduation < 0 ? weeks : weeks.slice(0, Math.max(1, graduation))).map((week) => {
    const distances = [...plan.sessionsOf(week).values()].map((session) => session.distanceKm);
    return {
      index: week.index - start,
      weekStart: week.monday,
      current: week === weeks[0],
      phase: phaseOf(week),
      targetKm: Math.round(sum(distances)),
      longRunKm: Math.max(0, ...distances),
      runsPerWeek: distances.length,
    };
  });
}

interface Variant {
  key: string;
  label: string;
  blurb: string;
  progression: Progression;
  /** Compared with what the plan would choose by itself. */
  moreRuns: number;
}

const VARIANTS: readonly Variant[] = [
  {
    key: 'light',
    label: 'Light',
    blurb: 'Fewer runs and gentle steps. It leaves room for life, and forgives a missed week.',
    progression: 'gradual',
    moreRuns: -1,
  },
  {
    key: 'balanced',
    label: 'Balanced',
    blurb: 'Enough running to get clearly fitter, enough rest to enjoy it.',
    progression: 'steady',
    moreRuns: 0,
  },
  {
    key: 'ambitious',
    label: 'Ambitious',
    blurb: 'More runs and faster growth, for legs that are used to it.',
    progression: 'progressive',
    moreRuns: 1,
  },
];

const isCareful = ({ ability, currentInjuries, pastInjuries }: Goal) =>
  ability === 'new' || ability === 'beginner' || currentInjuries.length > 0 || pastInjuries.length > 0;

/** What the runner can choose from at the set-up. */
export function variants(runner: Runner) {
  const { goal } = runner;
  const usual = Math.max(runsIn({ ...goal, runsPerWeek: null }, new Plan(runner).levelKm), fewestRunsFor(goal));
  const most = Math.min(mostRunsFor(goal.ability), goal.availableDays.length || 7);
  const all = VARIANTS.map(({ moreRuns, ...variant }) => {
    const runsPerWeek = Math.min(most, Math.max(fewestRunsFor(goal), usual + moreRuns));
    const plan = new Plan({ ...runner, goal: { ...goal, runsPerWeek, progression: variant.progression } });
    const training = comingWeeks(plan).map((week) => trainingIn(plan, week));
    const weeklyKm = training.map((distances) => Math.round(sum(distances)));
    return {
      ...variant,
      runsPerWeek,
      weeklyKm,
      peakKm: Math.max(...weeklyKm),
      peakLongKm: Math.max(0, ...training.flat()),
      shortfall: shortfallOf(plan),
    };
  });

  const ready = all.filter(({ shortfall }) => !shortfall);
  const [light, balanced] = all;
  const usualOne = isCareful(goal) ? light! : balanced!;
  const faster = all.slice(1).find((variant) => ready.includes(variant));
  // Whoever has too few weeks gets further with the balanced one, unless something hurts.
  const furthest = goal.currentInjuries.length > 0 ? light! : balanced!;
  const recommended = ready.includes(usualOne) ? usualOne : (faster ?? ready[0] ?? furthest);
  return all.map(({ shortfall, ...variant }) => {
    const isOnly = ready.length === 1 && !shortfall;
    const note = shortfall
      ? `Your longest run before the race will be ${shortfall.longestKm} km: ${shortfall.advice}`
      : isOnly && ONLY_ONE;
    return {
      ...variant,
      blurb: note ? `${variant.blurb} ${note}` : variant.blurb,
      recommended: variant.key === recommended.key,
    };
  });
}

const ONLY_ONE = 'Of the three, only this one gets you ready in time. A later race would let you grow more gently.';

const trainingIn = (plan: Plan, week: PlanWeek) =>
  [...plan.sessionsOf(week).values()].flatMap(({ distanceKm, runType }) => (runType === 'race' ? [] : distanceKm));
