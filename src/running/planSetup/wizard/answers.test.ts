/*
 * Checks the functions behind the wizard: how events and distances change the answers, how a
 * stored goal becomes answers and answers become the server's payload, and how the steps follow
 * each other. Cases start from openingAnswers and set only the fields that matter to them. Where a
 * date is compared with today, it is worked out from localToday, so the outcome does not depend on
 * the day of the run.
 */
import { addDaysIso, localToday } from '@/core/localDate';

import { normalizePlanPayload } from '../../plan';
import { answersOf, chooseDistance, goalPayload, openingAnswers, pickEvent, type WizardAnswers } from './answers';
import { isAnswered, stepAfter, stepBefore, type Step } from './steps';

const answers = (some: Partial<WizardAnswers>): WizardAnswers => ({ ...openingAnswers, ...some });
/**
 * The id is fixed, so a test can make the event the picked one by setting pickedEventId to 'e'.
 */
const event = (name: string, distancesM: number[]) => ({ id: 'e', name, city: 'Zug', date: '2027-05-02', distancesM });

// Each row gives name, distances, the distance chosen before and the expected one. A distance
// named in the title wins if it is offered, then a single offered one. "Zug Half Marathon" also
// contains "marathon", so it relies on 'half' being looked up first. Among several unnamed
// distances the chosen one stays only if it is offered, otherwise null. The last row keeps 5000,
// which distanceOf does only if offeredDistances leaves 15000 out.
test.each([
  ['Zug Half Marathon', [21097, 5000], null, 21097],
  ['Lake Marathon', [42195, 21097], 21097, 42195],
  ['Lake Marathon', [10000], 5000, 10000],
  ['City Run', [42195], null, 42195],
  ['City Run', [10000, 21097], 5000, null],
  ['City Run', [10000, 21097], 10000, 10000],
  ['City Run', [15000], 5000, 5000],
])('picking "%s" with %j and %s chosen gives %s', (name, distances, chosen, expected) => {
  // The earlier date differs from the event's, so the match proves that it is replaced.
  const picked = pickEvent(answers({ raceDistanceM: chosen, raceDate: '2027-01-01' }), event(name, distances));
  expect(picked).toMatchObject({ pickedEventId: 'e', raceDate: '2027-05-02', raceDistanceM: expected });
});

test('another distance takes no target over from the one before, whichever way it comes', () => {
  // The 1800 s belong to 5000 m. Carried over to 42195 m they would be an absurd target, so both
  // ways have to give 16200 s.
  const before = answers({ raceDistanceM: 5000, targetTimeS: 1800 });
  expect(chooseDistance(before, 42195)).toEqual({ raceDistanceM: 42195, targetTimeS: 16200 });
  expect(pickEvent(before, event('Lake Marathon', [42195]))).toMatchObject({ targetTimeS: 16200 });
});

test('a distance sets nobody a target', () => {
  // Without a target before, null has to stay null; a time filled in here would count as the
  // runner's own goal.
  expect(chooseDistance(openingAnswers, 10000)).toEqual({ raceDistanceM: 10000, targetTimeS: null });
});

test('giving a picked event up keeps what it brought', () => {
  // A strict match on the one field: a date or distance in the result would overwrite what the
  // event had brought.
  expect(pickEvent(answers({ pickedEventId: 'e' }), event('City Run', [5000]))).toEqual({ pickedEventId: null });
});

test('leaves out what is not known, and says null where there is none', () => {
  const race = { raceDistanceM: 10000, raceDate: '2027-05-02', targetTimeS: 3000 };
  // What the opening answers give for the other fields. There is no key for ability or seed, and
  // the days are empty because isAnyDay is true.
  const rest = { current_injuries: [], past_injuries: [], available_days: [], include_strength: true };
  expect(goalPayload(answers({ goalType: 'race', ...race }))).toEqual({
    goal_type: 'race',
    race_distance_m: 10000,
    race_date: '2027-05-02',
    target_time_s: 3000,
    ...rest,
  });
  // The race fields go in filled but come out null for a goal other than race. The days 5 and 1
  // are not sent either, as isAnyDay is still true.
  const fitness = { goal_type: 'fitness', race_distance_m: null, race_date: null, target_time_s: null, ...rest };
  const known = { ability: 'elite', effortDistanceM: 10000, effortTimeS: 2400 } as const;
  expect(goalPayload(answers({ goalType: 'fitness', ...race, ...known, chosenDays: [5, 1] }))).toEqual({
    ...fitness,
    ability: 'elite',
    seed_k5_s: 1151,
  });
  // A time of 0 counts as unknown, so the seed key is missing altogether. With isAnyDay false the
  // days are sent in rising order, [5, 1] as [1, 5].
  const windUp = { effortDistanceM: 10000, effortTimeS: 0, isAnyDay: false, chosenDays: [5, 1] };
  expect(goalPayload(answers({ goalType: 'fitness', ...windUp }))).toEqual({ ...fitness, available_days: [1, 5] });
});

test('takes over a plan that is on, but no race that is over and no single day', () => {
  // Fields go in as camelCase and answersOf reads them in snake_case, with normalizePlanPayload in
  // between. The cases below without enabled rely on such a goal counting as on.
  const goalWith = (fields: object) => normalizePlanPayload({ goal: { goalType: 'race', ...fields } }).goal;
  const tomorrow = addDaysIso(localToday(), 1);
  expect(answersOf(goalWith({ enabled: false }))).toEqual({});
  expect(answersOf(goalWith({ raceDate: tomorrow, availableDays: [1, 3] }))).toMatchObject({
    raceDate: tomorrow,
    isAnyDay: false,
    chosenDays: [1, 3],
  });
  // Today already counts as over, since only a later date is taken. One day is below the minimum
  // of two, so the day fields are left out and a merge keeps the opening values.
  const old = answersOf(goalWith({ raceDate: localToday(), availableDays: [1] }));
  expect(old.raceDate).toBeNull();
  expect(old).not.toHaveProperty('isAnyDay');
});

describe('the way through the steps', () => {
  const beginner = answers({ goalType: 'beginner' });
  const fitness = answers({ goalType: 'fitness' });
  // The numbers after the answers are the step before and the step after. Step 1 has none before
  // it, and step 5 leads to itself. A beginner skips step 4 in both directions.
  test.each<[Step, WizardAnswers, Step | null, Step]>([
    [1, fitness, null, 2],
    [3, fitness, 2, 4],
    [4, fitness, 3, 5],
    [5, fitness, 4, 5],
    [3, beginner, 2, 5],
    [5, beginner, 3, 5],
  ])('step %i', (step, given, before, after) => {
    expect([stepBefore(step, given), stepAfter(step, given)]).toEqual([before, after]);
  });

  // A race needs both distance and date. A single day is too few, unless isAnyDay is true and the
  // chosen days do not count.
  test.each<[Step, Partial<WizardAnswers>, boolean]>([
    [1, {}, false],
    [1, { goalType: 'beginner' }, true],
    [1, { goalType: 'race', raceDistanceM: 5000 }, false],
    [1, { goalType: 'race', raceDistanceM: 5000, raceDate: '2027-05-02' }, true],
    [3, { isAnyDay: false, chosenDays: [2] }, false],
    [3, { isAnyDay: true, chosenDays: [2] }, true],
    [4, {}, true],
  ])('step %i with %j may be left: %s', (step, given, expected) => {
    expect(isAnswered(step, answers(given))).toBe(expected);
  });
});
