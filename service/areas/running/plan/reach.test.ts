/** @jest-environment node */
import { addDays } from '../../../clock';
import { changedGoal, type Answers } from '../goals';
import { Plan } from './plan';
import { distanceNote } from './reach';

const TODAY = '2027-01-04';
const [HALF, MARATHON] = [21_097, 42_195];

/** Somebody who runs 5 km every third day, and now and then a longer one. */
function noteFor(raceDistanceM: number, weeks: number, answers: Answers = {}, longestKm = 5) {
  const raceDate = addDays(TODAY, 7 * weeks + 6);
  const goal = changedGoal(undefined, { goalType: 'race', raceDistanceM, raceDate, ...answers }, TODAY);
  const runs = Array.from({ length: 20 }, (_, index) => {
    const km = index === 4 ? longestKm : 5;
    const date = addDays(TODAY, -1 - 3 * index);
    return { date, distanceM: km * 1000, durationS: km * 360, runType: 'easy', avgHr: null, effort: null } as const;
  });
  return distanceNote(new Plan({ goal, runs, today: TODAY, maxHr: 190, readiness: null }));
}

test.each<[string, string | null, string | null]>([
  ['in time', noteFor(HALF, 30), null],
  ['with a long run in the legs', noteFor(HALF, 3, {}, 15), null],
  ['a little late', noteFor(HALF, 5), 'walk part of the race, or choose a later one.'],
  ['far too late', noteFor(MARATHON, 6), 'choose a later or a shorter race.'],
  ['on two days a week', noteFor(HALF, 40, { availableDays: [1, 6] }), 'run on three days a week, and you get there.'],
  ['on three for a marathon', noteFor(MARATHON, 40, { runsPerWeek: 3 }), 'run on four days a week, and you get there.'],
  ['late, on two', noteFor(HALF, 5, { availableDays: [1, 6] }), 'run on three days a week and choose a later race.'],
  ['hurt', noteFor(HALF, 30, { currentInjuries: ['shin'] }), expect.stringContaining('take the injury out')],
])('whoever begins %s hears %s', (_, note, advice) => {
  if (advice === null) expect(note).toBeNull();
  else expect(note?.split(' km: ')).toEqual([expect.stringMatching(/^Even if you run everything .* \d/), advice]);
});
