/** @jest-environment node */
import { addDays } from '../../../clock';
import { changedGoal } from '../goals';
import type { PlanRun } from './fitness';
import { Plan, type Readiness } from './plan';
import { currentWeek } from './week';

const STARTED_ON = '2027-01-04';
/** The Monday of the plan's sixth week, which would grow. */
const TODAY = addDays(STARTED_ON, 35);

interface Habits {
  /** Of the last three weeks. */
  paceSPerKm?: number;
  effort?: number;
  avgHr?: number;
  /** Without a run in the last week. */
  isBack?: boolean;
  readiness?: Readiness;
}

/** The sixth week of somebody who runs eight easy kilometres every other day, as if for 30 minutes over five. */
function sixthWeek({ avgHr = 130, effort = 4, isBack, paceSPerKm = 460, readiness }: Habits) {
  const goal = changedGoal(undefined, { ability: 'advanced', seedK5S: 1800, availableDays: [0, 2, 4, 6] }, STARTED_ON);
  const runs: PlanRun[] = [];
  for (let day = isBack ? 8 : 1; day <= 63; day += 1) {
    const date = addDays(TODAY, -day);
    if (day % 7 !== 1 && day % 7 !== 3 && day % 7 !== 5 && day % 7 !== 0) continue;
    runs.push({ date, distanceM: 8000, durationS: 8 * (day < 21 ? paceSPerKm : 460), runType: 'easy', avgHr, effort });
  }
  return currentWeek(new Plan({ goal, runs, today: TODAY, maxHr: 190, readiness: readiness ?? null }));
}

const low: Readiness = { band: 'red', note: 'Three short nights.', holdsVolume: true };

test.each<[string, Habits, object]>([
  ['grows', {}, { reason: 'growth' }],
  ['holds after runs that felt hard', { effort: 8 }, { reason: 'fatigue_hold', feltHard: true }],
  ['holds after a week of low recovery', { readiness: low }, { reason: 'readiness' }],
  [
    'grows when the runner keeps the plan from following recovery',
    { readiness: { ...low, holdsVolume: false } },
    { reason: 'growth' },
  ],
  ['begins again gently after a week off', { isBack: true }, { reason: 'restart', lastWeekSessionsDone: 0 }],
])('a week %s', (_, habits, review) => {
  const usual = sixthWeek({});
  const week = sixthWeek(habits);
  expect(week.weeklyReview).toMatchObject(review);
  if (week.weeklyReview?.reason !== 'growth') expect(week.targetKm).toBeLessThan(usual.targetKm);
});

test.each<[string, Habits, object]>([
  ['on their targets', {}, { paceInsight: { status: 'on_point', suggestedAdjustSPerKm: 0 }, easyHrNote: false }],
  ['faster', { paceSPerKm: 400 }, { paceInsight: { status: 'ahead', sampleSize: 8 }, easyHrNote: false }],
  ['faster, and out of breath', { paceSPerKm: 400, avgHr: 170 }, { paceInsight: null, easyHrNote: true }],
  ['slower', { paceSPerKm: 540 }, { paceInsight: { status: 'behind', sampleSize: 8 } }],
])('the last weeks were run %s', (_, habits, expected) => {
  expect(sixthWeek(habits)).toMatchObject(expected);
});

test.each([
  ['nothing, after a jog round the block', 0.05, null],
  ['the pace, after a good part of it', 0.7, expect.stringContaining('faster than planned')],
])('the note on a hard day says %s', (_, share, paceNote) => {
  const easy = { durationS: 1840, runType: 'easy', avgHr: null, effort: null } as const;
  const before = Array.from({ length: 60 }, (__, i) => ({ ...easy, date: addDays(TODAY, -1 - i), distanceM: 4000 }));
  const goal = changedGoal(undefined, { ability: 'advanced', seedK5S: 1800, availableDays: [0, 2, 4, 6] }, STARTED_ON);
  const hardDay = (runs: PlanRun[]) =>
    currentWeek(
      new Plan({ goal, runs: [...before, ...runs], today: addDays(TODAY, 6), maxHr: 190, readiness: null }),
    ).schedule.find(({ runType }) => runType === 'interval' || runType === 'tempo')!;
  const { day: date, distanceKm } = hardDay([]);
  const distanceM = share * distanceKm * 1000;
  expect(hardDay([{ ...easy, date, distanceM, durationS: distanceM / 5 }])).toMatchObject({ partial: true, paceNote });
});
