import { addDays } from '../../../clock';
import type { Goal, Progression } from '../records';
import { Plan, type PlanWeek, type Runner } from './plan';
import { runsIn } from './schedule';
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

/** This week and those to come, as if all of them were run the way they are planned. */
export function outlook(plan: Plan) {
  const weeks = comingWeeks(plan);
  const graduation = weeks.findIndex((week) => 'lesson' in week && week.graduated);
  return (graduation < 0 ? weeks : weeks.slice(0, Math.max(1, graduation))).map((week) => {
    const distances = [...plan.sessionsOf(week).values()].map((session) => session.distanceKm);
    return {
      index: week.index,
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
  const usual = runsIn({ ...runner.goal, runsPerWeek: null }, new Plan(runner).levelKm);
  const most = Math.min(6, runner.goal.availableDays.length || 7);
  return VARIANTS.map(({ moreRuns, ...variant }) => {
    const runsPerWeek = Math.max(2, Math.min(most, usual + moreRuns));
    const plan = new Plan({ ...runner, goal: { ...runner.goal, runsPerWeek, progression: variant.progression } });
    const training = comingWeeks(plan).map((week) => trainingIn(plan, week));
    return {
      ...variant,
      recommended: variant.key === (isCareful(runner.goal) ? 'light' : 'balanced'),
      runsPerWeek,
      weeklyKm: training.map((distances) => Math.round(sum(distances))),
      peakKm: Math.max(...training.map((distances) => Math.round(sum(distances)))),
      peakLongKm: Math.max(0, ...training.flat()),
    };
  });
}

const trainingIn = (plan: Plan, week: PlanWeek) =>
  [...plan.sessionsOf(week).values()].flatMap(({ distanceKm, runType }) => (runType === 'race' ? [] : distanceKm));
