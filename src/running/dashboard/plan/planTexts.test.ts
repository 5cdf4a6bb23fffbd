import { normalizePlanPayload } from '../../plan';
import { checkInOf, planTitle, projectionText } from './planTexts';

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
  const plan = planOf(goal, { projectedRaceTimeS: 3000, fitnessRaceTimeS: 3060, fitnessFromData: true, ...week });
  expect(planTitle(...plan)).toMatch(title);
  expect(projectionText(...plan)).toMatch(projection);
});

// 4 January 2027 is a Monday.
test.each([
  ['2027-01-03', '2027-01-04T00:30', false, 7],
  ['2027-01-04', '2027-01-04T00:30', true, 7],
  ['2027-01-04', '2027-01-10T20:00', true, 1],
  ['2027-01-04', '2027-01-11T08:00', false, 7],
  [null, '2027-01-06T12:00', false, 5],
])('checked in on %s, it is at %s: %s, %i days left', (last, now, isDone, daysLeft) => {
  expect(checkInOf(last, new Date(now))).toMatchObject({ isDone, daysLeft });
});
