/** @jest-environment node */
import { changedGoal } from '../goals';
import type { RunType } from '../records';
import type { PlanRun } from './fitness';
import { Plan } from './plan';
import { currentWeek } from './week';

const MONDAY = '2027-01-04';
const SATURDAY = '2027-01-09';

/** Wednesday and Friday 3.5 km, Sunday 7. */
const answers = { goalType: 'race', raceDistanceM: 21_097, raceDate: '2027-05-09', ability: 'beginner' } as const;
const run = (date: string, km: number, runType: RunType = 'easy'): PlanRun => {
  return { date, distanceM: km * 1000, durationS: km * 400, runType, avgHr: null, effort: null };
};

test.each<[string, PlanRun[], string, number]>([
  ['nothing', [], '...', 0],
  ['the long run on Saturday', [run(SATURDAY, 7)], '..x', 50],
  ['the long run on Friday, and the easy one on Sunday', [run('2027-01-08', 8), run('2027-01-10', 3.5)], 'x.x', 82],
  ['a little more than planned on Wednesday', [run('2027-01-06', 5)], 'x..', 36],
  ['an easy run a day early', [run('2027-01-05', 3.4)], 'x..', 25],
  ['a walk', [run(SATURDAY, 7, 'walk')], '...', 0],
  ['everything at once', [run(SATURDAY, 15)], '..x', 100],
])('%s counts for the session that it fits best', (_, runs, done, completionPct) => {
  const goal = changedGoal(undefined, { ...answers, runsPerWeek: 3 }, MONDAY);
  const week = currentWeek(new Plan({ goal, runs, today: '2027-01-10', maxHr: 190, readiness: null }));
  expect(week.schedule.map(({ distanceKm }) => distanceKm)).toEqual([3.5, 3.5, 7]);
  expect(week.schedule.map(({ completed }) => (completed ? 'x' : '.')).join('')).toBe(done);
  expect(week.completionPct).toBe(completionPct);
});
