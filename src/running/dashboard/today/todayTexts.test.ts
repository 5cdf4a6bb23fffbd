/*
 * Checks the sentences about race, target, recovery and session, and the legend of the week. The
 * plan objects hold just the fields that a case needs and are cast to the full types, so a
 * function that starts to read another field finds it undefined here.
 */
import type { RaceResult, RunPlanDay, RunPlanGoal, RunPlanWeek } from '../../plan';
import { raceOutlook, recoveryText, sessionAim, targetText } from './todayTexts';
import { weekLegend } from './weekDays';

// A target of 0 counts as none, like null: both fall back to the projected 3000 seconds, 50:00.
it.each([
  [{ weeksToRace: 6 }, { target_time_s: 2970 }, '6 weeks to go · target 49:30'],
  [{ weeksToRace: 1 }, { target_time_s: null }, '1 week to go · projected 50:00'],
  [{ weeksToRace: 0 }, { target_time_s: 0 }, 'race week! · projected 50:00'],
  [{ weeksToRace: null }, {}, null],
  [{ weeksToRace: 3 }, { goal_type: 'fitness' }, null],
])('%j with %j leads to "%s"', (week, goal, text) => {
  // The case is spread after the defaults, so "fitness" replaces "race".
  const plan = [
    { goal_type: 'race', ...goal },
    { projectedRaceTimeS: 3000, ...week },
  ];
  expect(raceOutlook(...(plan as [RunPlanGoal, RunPlanWeek]))).toBe(text);
});

it.each([
  [{ targetTimeS: 3000, deltaS: 0 }, '0:00 under your 50:00 target'],
  [{ targetTimeS: 3000, deltaS: 65 }, '1:05 over your 50:00 target — the day counts either way'],
  [{ targetTimeS: null, deltaS: null }, undefined],
])('a race with %j went "%s"', (result, text) => {
  // The optional chaining turns a null result into undefined, which is why the last case expects
  // that.
  expect(targetText(result as RaceResult)?.text).toBe(text);
});

it('counts the days of recovery', () => {
  const left = (recoveryDaysLeft: number) => recoveryText({ recoveryDaysLeft } as RaceResult);
  expect(left(1)).toMatch(/^Recovery: 1 more day of/);
  expect(left(4)).toMatch(/^Recovery: 4 more days of/);
  expect(left(0)).toMatch(/^Recovery window complete/);
});

it('says how a session is to be run', () => {
  const aim = (day: Partial<RunPlanDay>) => sessionAim({ distanceKm: 9.4, ...day } as RunPlanDay);
  expect(aim({ paceLoSPerKm: 330, paceHiSPerKm: 360 })).toBe('9.4 km · 5:30–6:00/km');
  expect(aim({ paceLoSPerKm: 0 })).toBe('9.4 km · easy conversational effort');
});

it('explains each colour that the week still shows once', () => {
  // The completed tempo day carries a mark, so its colour goes unexplained, and the easy days
  // share one entry. For strength just the length of the list counts, so an empty object will do.
  const week = {
    schedule: [
      { day: '2020-01-06', runType: 'easy', due: true },
      { day: '2020-01-07', runType: 'tempo', completed: true },
      { day: '2999-01-08', runType: 'easy' },
      { day: '2999-01-09', runType: 'easy' },
    ],
    strengthDays: [{}],
  };
  expect(weekLegend(week as unknown as RunPlanWeek).map(({ label }) => label)).toEqual(['Easy', 'Strength', 'Rest']);
  // An empty week still explains "Rest".
  expect(weekLegend({ schedule: [], strengthDays: [] } as unknown as RunPlanWeek)).toHaveLength(1);
});
