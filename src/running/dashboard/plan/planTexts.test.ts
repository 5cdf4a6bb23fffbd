/*
 * Covers the title, the projection and the weekly check-in of a plan. Goals and weeks are passed
 * through normalizePlanPayload first, so the texts are tested on the shape that the app's own
 * parsing yields.
 */
import { normalizePlanPayload } from '../../plan';
import { checkInOf, planTitle, projectionText } from './planTexts';

/**
 * The cases are written in the payload's camelCase, while the functions under test read names such
 * as goal_type from the normalized goal.
 */
const planOf = (goal: object, week: object) => {
  const plan = normalizePlanPayload({ goal, week });
  return [plan.goal!, plan.planWeek!] as const;
};

test.each([
  [{ goalType: 'race' }, { weeksToRace: 0, targetKm: 30 }, 'This week · ~30 km', 'Projected finish 50:00'],
  [{ goalType: 'race', raceLabel: '10K' }, {}, '10K · rolling plan', 'Projected finish 50:00'],
  [{ goalType: 'race', targetTimeS: 2900 }, { weeksToRace: 3 }, /~0 km/, 'Current fitness 51:00 vs target 48:20'],
  [{ goalType: 'fitness' }, { targetKm: 20 }, 'This week · ~20 km', 'Building steadily week over week'],
  [{ goalType: 'beginner' }, { beginnerWeek: 2 }, 'Walk-run plan', /^Walk-run sessions/],
])('%j and %j are written as %s, %s', (goal, week, title, projection) => {
  // The case's own week comes last and so wins over these defaults. In seconds, 3000 is 50:00,
  // 3060 is 51:00 and a target of 2900 is 48:20.
  const plan = planOf(goal, { projectedRaceTimeS: 3000, fitnessRaceTimeS: 3060, fitnessFromData: true, ...week });
  expect(planTitle(...plan)).toMatch(title);
  expect(projectionText(...plan)).toMatch(projection);
});

// 4 January 2027 is a Monday.
test.each([
  ['2027-01-03', '2027-01-04', false, 7],
  ['2027-01-04', '2027-01-04', true, 7],
  ['2027-01-04', '2027-01-10', true, 1],
  ['2027-01-04', '2027-01-11', false, 7],
  [null, '2027-01-06', false, 5],
  // The clocks are set back at the end of this week, which makes it longer than seven times 24 hours.
  ['2027-10-25', '2027-10-25', true, 7],
])('checked in on %s, it is %s: %s, %i days left', (last, today, isDone, daysLeft) => {
  // The two results are independent: on Wednesday 6 January five days are left (Wednesday to
  // Sunday) whether or not there was a check-in.
  expect(checkInOf(last, today)).toEqual({ isDone, daysLeft });
});
