/** @jest-environment node */
import { addDays, weekdayOf } from '../../../clock';
import { changedGoal, type Answers } from '../goals';
import type { Goal, GoalRow } from '../records';
import type { PlanRun } from './fitness';
import { Plan } from './plan';
import { currentWeek } from './week';

const STARTED_ON = '2027-01-04';
const SATURDAY = '2027-02-13';
const answers: Answers = { ability: 'advanced', runsPerWeek: 5, availableDays: [0, 1, 3, 5, 6], seedK5S: 1400 };
const goal = changedGoal(undefined, answers, STARTED_ON);

const easyRun = (date: string, km: number) =>
  ({ date, distanceM: km * 1000, durationS: km * 360, runType: 'easy', avgHr: null, effort: null }) as const;
/** Five runs a week, from long before the plan until that day. */
const runsUntil = (today: string, km = 9) =>
  Array.from({ length: 120 }, (_, day) => addDays(today, -1 - day))
    .filter((date) => goal.availableDays.includes(weekdayOf(date)))
    .map((date) => easyRun(date, km));

const weekOn = (
  today: string,
  own: Goal,
  runs: readonly PlanRun[] = runsUntil(today),
  races: { date: string; distanceM: number }[] = [],
) => currentWeek(new Plan({ goal: own, runs, races, today, maxHr: 190, readiness: null }));

// A watch calls them all easy.
test.each<[string, number, Answers, { sunday: string | undefined; next: string; share: number }]>([
  ['a 5 km run in between', 5000, {}, { sunday: 'long', next: 'tempo', share: 1 }],
  ['the 5 km that the plan led to', 5000, { goalType: 'race' }, { sunday: undefined, next: 'easy', share: 0.8 }],
  ['a half marathon in between', 21_097, {}, { sunday: 'easy', next: 'easy', share: 0.48 }],
])('%s leaves its share of the next week', (_, distanceM, said, { next, share, sunday }) => {
  const race = { date: SATURDAY, distanceM };
  const own = { ...goal, ...said, ...(said.goalType && { raceDate: SATURDAY, raceDistanceM: distanceM }) };
  const runs = [...runsUntil(SATURDAY), easyRun(SATURDAY, distanceM / 1000)];
  const raceWeek = weekOn(addDays(SATURDAY, 1), own, runs, [race]);
  expect(raceWeek.schedule.find(({ day }) => day === addDays(SATURDAY, 1))?.runType).toBe(sunday);

  const monday = addDays(SATURDAY, 2);
  const { schedule, targetKm } = weekOn(monday, own, runs, [race]);
  const usual = weekOn(monday, goal, runs);
  expect(schedule.map(({ runType }) => runType)).toContain(next);
  expect(targetKm / usual.targetKm).toBeCloseTo(share, 1);
});

test.each<[string, Answers, Answers]>([
  ['wants more', { progression: 'gradual' }, { progression: 'progressive' }],
  ['is well again', { currentInjuries: ['knee'] }, { currentInjuries: [] }],
])('somebody who %s goes on from what they run', (_, before, after) => {
  const today = addDays(STARTED_ON, 140);
  const known: GoalRow = { ...goal, ...before, id: 'a', personId: 1, former: null };
  const { targetKm } = weekOn(today, changedGoal(known, after, today), runsUntil(today, 5));
  expect(targetKm).toBeGreaterThanOrEqual(25);
  expect(targetKm).toBeLessThanOrEqual(30);
});

test.each<[string, Answers, (run: number) => number]>([
  ['runs everything', {}, () => 1],
  ['always leaves out the same run', {}, (run) => (run === 0 ? 0 : 1)],
  ['always adds a little', {}, () => 1.15],
  ['is hurt and adds a little', { currentInjuries: ['knee'] }, () => 1.15],
  ['is hurt and turns round early', { currentInjuries: ['knee'] }, () => 0.9],
])('half a year leads nobody astray who %s', (_, said, shareOf) => {
  const own = changedGoal(undefined, { ability: 'intermediate', runsPerWeek: 3, ...said }, STARTED_ON);
  const runs: PlanRun[] = [];
  const targets: number[] = [];
  for (let today = STARTED_ON; targets.length < 26; today = addDays(today, 7)) {
    const { schedule, targetKm, weeklyReview } = weekOn(today, own, runs.slice());
    targets.push(targetKm);
    expect(weeklyReview?.reasonDelta ?? 0).toBeLessThanOrEqual(20);
    runs.push(...schedule.map(({ day, distanceKm }, run) => easyRun(day, distanceKm * shareOf(run))));
  }
  expect(Math.min(...targets)).toBeGreaterThanOrEqual(22);
  expect(Math.max(...targets)).toBeLessThanOrEqual(33);
});
