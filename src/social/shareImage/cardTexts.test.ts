/*
 * Checks the words and figures of the share card, first for a race with a goal, then for an easy
 * run derived from it.
 */
import { goalOf, headlineOf, statsOf, tagOf } from './cardTexts';
import type { SharedRun } from './records';

/**
 * The numbers fit together: 2905 s over 10 km is 290.5 s per km, and 2905 - 3000 gives the delta
 * of -95.
 */
const race = {
  runType: 'race',
  distanceKm: 10,
  durationS: 2905,
  paceSPerKm: 290.5,
  avgHr: null,
  elevationGainM: 0,
  raceDeltaS: -95,
  raceTargetTimeS: 3000,
} as SharedRun;

it('tells a race by its time, and how far from the goal it was', () => {
  expect(headlineOf(race)).toEqual({ figure: '48:25', label: '10.00 KM FINISH' });
  // The race has no heart rate and no climb, and its time is already the headline, so pace alone
  // is left.
  expect(statsOf(race)).toEqual([{ label: '/KM', value: `4'51"` }]);
  expect(goalOf(race)).toEqual({ text: '1:35 under goal', isReached: true });
  expect(goalOf({ ...race, raceDeltaS: 61 })).toEqual({ text: '1:01 over goal', isReached: false });
  expect(goalOf({ ...race, raceTargetTimeS: null })).toBeNull();
});

it('tells any other run by its distance, and leaves out what nobody measured', () => {
  // Keeps the race's delta and target, so that `goalOf` must return null because of the run type
  // alone.
  const run = { ...race, runType: 'easy', environment: 'treadmill', avgHr: 147.6, elevationGainM: 12 };
  expect([tagOf(race), tagOf(run)]).toEqual(['🏁 RACE DAY', 'EASY · INDOOR']);
  expect(headlineOf(run)).toEqual({ figure: '10.00', label: 'KILOMETERS' });
  expect(goalOf(run)).toBeNull();
  expect(statsOf(run).map(({ label, value }) => `${value} ${label}`)).toEqual([
    '48:25 TIME',
    `4'51" /KM`,
    '148 BPM',
    '12 M ELEV',
  ]);
  // Zeros count as not measured: time and pace remain.
  expect(statsOf({ ...run, avgHr: 0, elevationGainM: 0 })).toHaveLength(2);
});
