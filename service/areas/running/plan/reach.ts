import { addDays, mondayOf } from '../../../clock';
import { fewestRunsFor, raceLongKm, runsOf } from './capacity';
import { raceOf } from './history';
import { Plan } from './plan';
import { toTenth } from './sessions';

/** From this share of the long run that a race asks for, somebody is brought to it. */
const REACHED = 0.88;
/** Below this one nobody should start. */
const TOO_LITTLE = 0.5;
/** So long a long run stays in the legs. */
const LASTS_DAYS = 84;

/** The longest run before the race, of those that were run and of all that are still planned. */
function longestBefore(raceDate: string, plan: Plan): number {
  const { runs, today } = plan.runner;
  const since = addDays(raceDate, -LASTS_DAYS);
  const ran = runs.filter(({ date, runType }) => date >= since && date < raceDate && runType !== 'walk');
  const ahead = plan.weeks(raceDate).filter(({ monday }) => monday >= mondayOf(today));
  const planned = ahead.flatMap((week) => [...plan.sessionsOf(week)]);
  return Math.max(
    0,
    ...ran.map(({ distanceM }) => distanceM / 1000),
    ...planned.flatMap(([day, { distanceKm }]) => (day >= today && day < raceDate ? distanceKm : [])),
  );
}

/** What keeps a runner from their race, also if they run everything until then. */
export interface Shortfall {
  longestKm: number;
  advice: string;
}

/** Null for who gets there, or has no race ahead. */
export function shortfallOf(plan: Plan): Shortfall | null {
  const race = raceOf(plan.goal);
  if (!race || race.date <= plan.runner.today) return null;
  const longestKm = longestBefore(race.date, plan);
  const share = longestKm / raceLongKm(plan.goal);
  return share < REACHED ? { longestKm: toTenth(longestKm), advice: adviceFor(plan, share) } : null;
}

const NUMBERS: Record<number, string> = { 2: 'two', 3: 'three', 4: 'four' };

function adviceFor({ goal, runner }: Plan, share: number): string {
  if (goal.currentInjuries.length > 0) {
    return 'nothing grows while you are hurt. Once you are well, take the injury out of your plan.';
  }
  const runsPerWeek = fewestRunsFor(goal);
  if (runsOf(goal) < runsPerWeek) {
    // A later race alone would change nothing.
    const more = { ...goal, availableDays: [], runsPerWeek, changedOn: runner.today };
    const isEnough = !shortfallOf(new Plan({ ...runner, goal: more }));
    return `run on ${NUMBERS[runsPerWeek]} days a week${isEnough ? ', and you get there' : ' and choose a later race'}.`;
  }
  return share < TOO_LITTLE ? 'choose a later or a shorter race.' : 'walk part of the race, or choose a later one.';
}

/** For who is on the way. */
export function distanceNote(plan: Plan): string | null {
  const shortfall = shortfallOf(plan);
  return (
    shortfall &&
    `Even if you run everything from now on, your longest run will be ${shortfall.longestKm} km: ${shortfall.advice}`
  );
}
