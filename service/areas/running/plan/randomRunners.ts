import { addDays, mondayOf } from '../../../clock';
import { changedGoal } from '../goals';
import type { Ability, Goal } from '../records';
import type { PlanRun } from './fitness';
import { Plan, type Runner } from './plan';
import { currentWeek, type CurrentWeek } from './week';

const WEEKS = 14;

interface Life {
  answers?: Partial<Goal>;
  weeks?: number;
  /** The share of sessions that are done in a week, from 0. Nothing else comes in between then. */
  keenIn?(week: number): number;
  /** How hard the runs may feel. */
  efforts?: (number | null)[];
}

/** For tests: somebody with any goal, any days and any past, who then lives with their plan as people do. */
export function train(
  random: () => number,
  { answers: said, weeks: lived = WEEKS, keenIn, efforts = [null, 3, 5, 9] }: Life = {},
) {
  const pick = <T>(...options: T[]) => options[Math.floor(random() * options.length)]!;
  const startedOn = addDays('2027-01-04', Math.floor(random() * 400));
  const days = [0, 1, 2, 3, 4, 5, 6].filter(() => random() < 0.6);
  const answers: Partial<Goal> = {
    goalType: pick('race', 'race', 'fitness'),
    raceDistanceM: pick(5000, 10_000, 21_097, 42_195, 50_000),
    raceDate: addDays(startedOn, 1 + Math.floor(random() * 150)),
    targetTimeS: pick(null, 1500, 3000, 7200, 14_000),
    runsPerWeek: pick(null, null, 2, 3, 4, 5, 6),
    ability: pick<Ability | ''>('', 'new', 'beginner', 'intermediate', 'advanced', 'elite'),
    seedK5S: pick(null, 900, 1500, 2400),
    availableDays: days.length >= 2 ? days : [],
    progression: pick('gradual', 'steady', 'progressive'),
    currentInjuries: pick([], [], [], ['knee']),
    pastInjuries: pick([], [], ['shin']),
    ...said,
  };
  const goal = changedGoal(undefined, answers, startedOn);

  const runs: PlanRun[] = [];
  const log = (date: string, km: number, runType: PlanRun['runType']) =>
    runs.push({
      date,
      distanceM: km * 1000,
      durationS: km * (280 + random() * 140),
      runType,
      avgHr: null,
      effort: pick(...efforts),
    });
  const usualKm = pick(0, 0, 3, 6, 12);
  if (usualKm)
    for (let day = 1; day < 60; day += 1 + Math.floor(random() * 4))
      log(addDays(startedOn, -day), usualKm * (0.5 + random()), 'easy');

  const usualKeenness = 0.6 + random() * 0.4;
  const illFrom = Math.floor(random() * 2 * lived);
  const illWeeks = 1 + Math.floor(random() * 3);
  const weeks: { week: CurrentWeek; runner: Runner; askedKm: number }[] = [];
  for (let today = startedOn; weeks.length < lived; today = addDays(mondayOf(today), 7)) {
    const runner = { goal, runs: [...runs], today, maxHr: 190, readiness: null };
    const plan = new Plan(runner);
    const week = currentWeek(plan);
    if (week.weekStart > today) continue;
    const volume = plan.currentWeeks().at(-1)!;
    const raceKm = week.schedule.find(({ runType }) => runType === 'race')?.distanceKm ?? 0;
    weeks.push({ week, runner, askedKm: 'lesson' in volume ? 0 : volume.km + raceKm });
    const isIll = weeks.length > illFrom && weeks.length <= illFrom + illWeeks;
    const keenness = keenIn?.(weeks.length - 1) ?? (isIll ? 0 : usualKeenness);
    // What was run on the first days of the week counts already.
    const toRun = week.schedule.filter(({ actual }) => !actual);
    const days = toRun.map(({ day }) => day);
    // Now and then the long run comes first, and somebody goes along with a friend.
    if (!keenIn && !raceKm && random() < 0.2) days.reverse();
    if (!keenIn && !isIll && random() < 0.2) log(addDays(week.weekStart, 6), 2 + random() * 10, 'easy');
    for (const [index, { distanceKm, runType }] of toRun.entries()) {
      if (random() < keenness) log(days[index]!, distanceKm * (0.9 + random() * 0.25), runType);
    }
  }
  return { goal, runs, weeks };
}
