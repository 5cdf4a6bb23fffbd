import type { Data } from '../../data';
import type { Person } from '../people/records';
import { daysBetween } from '../../clock';
import { readinessForPlan } from '../wellness/body';
import { Plan } from './plan/plan';
import { goals, races, runsOf, type Goal, type GoalRow, type RaceRow } from './records';

const NEW_GOAL: Omit<Goal, 'startedOn' | 'changedOn'> = {
  goalType: 'fitness',
  raceDistanceM: null,
  raceDate: null,
  targetTimeS: null,
  runsPerWeek: null,
  includeStrength: true,
  ability: '',
  seedK5S: null,
  seedOn: null,
  availableDays: [],
  progression: 'steady',
  currentInjuries: [],
  pastInjuries: [],
  enabled: true,
  lastCheckIn: null,
  swappedDays: [],
  paceAdjustSPerKm: 0,
  paceInsightAnsweredOn: null,
};

const NAMES: Record<number, string> = {
  5000: '5K',
  10000: '10K',
  21097: 'Half marathon',
  42195: 'Marathon',
  50000: '50K',
};
/** The distances that a plan can lead to, in metres. */
export const RACE_DISTANCES = Object.keys(NAMES).map(Number);

export const goalOf = (data: Data, personId: number): Readonly<GoalRow> | undefined =>
  data.table(goals).find((goal) => goal.personId === personId);

/** The goal without what the table adds to it. */
const contentOf = ({ id, personId, former, ...goal }: Readonly<GoalRow>): Goal => goal;

/** What somebody answers at the set-up; what they don't say stays as it was. */
export type Answers = Partial<Omit<Goal, 'startedOn' | 'changedOn' | 'seedOn'>>;

/** The goal with these answers. A plan that runs on keeps its weeks; after a finished one they begin on `today`. */
export function changedGoal(
  known: Readonly<GoalRow> | undefined,
  answers: Answers,
  today: string,
  isFinished = false,
): Goal {
  const before = known && contentOf(known);
  const goal: Goal = { ...NEW_GOAL, startedOn: today, ...before, ...answers, enabled: true, changedOn: today };
  if (goal.goalType !== 'race') Object.assign(goal, { raceDistanceM: null, raceDate: null, targetTimeS: null });
  if (answers.seedK5S) goal.seedOn = today;
  const isOver = isFinished || (before?.raceDate && before.raceDate < today);
  if (before?.enabled && before.goalType === goal.goalType && !isOver) return goal;
  return { ...goal, startedOn: today, lastCheckIn: null, paceAdjustSPerKm: 0, paceInsightAnsweredOn: null };
}

const withoutDay = ({ changedOn, ...goal }: Goal) => JSON.stringify(Object.entries(goal).sort());

/** Keeps what it replaces, so that the last change can be undone. */
export function saveGoal(data: Data, personId: number, goal: Goal): Readonly<GoalRow> {
  const known = goalOf(data, personId);
  if (!known) return data.table(goals).insert({ ...goal, personId, former: null });
  const former = contentOf(known);
  // A second tap changes nothing, and must not take the way back to what was before the first.
  if (withoutDay(goal) === withoutDay(former)) return known;
  keepRace(data, known, goal.changedOn);
  return data.table(goals).update(known.id, { ...goal, former });
}

const isGoalRace = (goal: Goal, race: Pick<RaceRow, 'date' | 'distanceM'>) =>
  goal.goalType === 'race' && race.date === goal.raceDate && race.distanceM === goal.raceDistanceM;

/** A race that was run stays among the results when the next goal takes its place. */
function keepRace(data: Data, goal: Readonly<GoalRow>, today: string): void {
  const { goalType, personId, raceDate: date, raceDistanceM: distanceM } = goal;
  if (goalType !== 'race' || !date || !distanceM || date >= today || goalRace(data, goal)) return;
  data.table(races).insert({ personId, date, distanceM, name: nameOfDistance(distanceM) });
}

/** The race in the runner's calendar that the plan leads to. */
export const goalRace = (data: Data, goal: Readonly<GoalRow>): Readonly<RaceRow> | undefined =>
  data.table(races).find((race) => race.personId === goal.personId && isGoalRace(goal, race));

export const nameOfDistance = (distanceM: number | null): string => NAMES[distanceM ?? 0] ?? 'Race';

/** What the app calls the plan: "Part of your … plan". */
export function labelOf(data: Data, goal: Readonly<GoalRow>): string {
  if (goal.goalType === 'beginner') return 'Learn to run';
  if (goal.goalType === 'fitness') return 'General fitness';
  return goalRace(data, goal)?.name ?? nameOfDistance(goal.raceDistanceM);
}

/** Brings back what the last change replaced. */
export function undoChange(data: Data, goal: Readonly<GoalRow>): void {
  if (goal.former) data.table(goals).update(goal.id, { ...goal.former, former: null });
}

const USUAL_MAX_HR = 188;

/** The plan of this goal on the runner's day, worked out from all that they have run. */
export function planOf(data: Data, person: Person, goal: Goal, today: string): Plan {
  const age = person.dateOfBirth && daysBetween(person.dateOfBirth, today) / 365.25;
  return new Plan({
    goal,
    runs: runsOf(data, person.id).filter((run) => run.date <= today),
    today,
    maxHr: age ? 208 - 0.7 * age : USUAL_MAX_HR,
    readiness: readinessForPlan(data, person, today),
    races: data.table(races).having('personId', person.id),
  });
}
