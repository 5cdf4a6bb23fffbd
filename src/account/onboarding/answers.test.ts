/*
 * Checks how onboarding answers turn into profile changes, tabs and a validation message. Each
 * case lays a few answers over NO_ANSWERS, so whatever it leaves out counts as not answered.
 */
import { DEFAULT_TABS } from '@/core/navPrefs/layout';

import { NO_ANSWERS, problemOf, profileChanges, tabsFor } from './answers';

/**
 * The round trip through JSON drops undefined keys, so the result holds just what a request body
 * would carry.
 */
const sent = (answers: object) => JSON.parse(JSON.stringify(profileChanges({ ...NO_ANSWERS, ...answers })));

test('who answers nothing changes nothing that could have been chosen', () => {
  expect(sent({})).toEqual({
    firstName: '',
    lastName: '',
    gender: '',
    weightKg: null,
    heightCm: null,
    country: '',
    unitSystem: 'metric',
    navigationTabs: DEFAULT_TABS,
    completeOnboarding: true,
  });
});

// 176.4 lb are about 80.01 kg, the comma being read as a decimal point; 70.9 in are 180.09 cm,
// rounded to 180.
test('answers reach the profile in its own units', () => {
  const answers = { units: 'imperial', weight: '176,4', height: '70.9', bodyFat: '18.5', firstName: ' Rosa ' };
  expect(sent({ ...answers, sports: ['swimming', 'running'], tracksNutrition: false })).toMatchObject({
    firstName: 'Rosa',
    weightKg: '80.01',
    heightCm: 180,
    bodyFatPercent: 18.5,
    primarySport: 'swimming,running',
    nutritionTracking: false,
  });
});

test.each([
  [{ tracksNutrition: false }, ['feed', 'workouts', 'progress']],
  [{ sports: ['running', 'cycling'] }, ['feed', 'running', 'progress']],
  [{ sports: ['running', 'weightlifting'] }, ['feed', 'workouts', 'nutrition']],
  [{ sports: ['swimming'] }, ['feed', 'workouts', 'nutrition']],
  [{ goal: 'maintain' }, DEFAULT_TABS],
])('%p gives the tabs %p', (answers, tabs) => expect(tabsFor({ ...NO_ANSWERS, ...answers })).toEqual(tabs));

test('refuses what is no age, and takes none', () => {
  // Blank texts count as unanswered, and the bounds 10 and 100 themselves pass.
  const refused = ['', ' ', '9', '10', '25.5', '100', '101', 'ten'].filter((age) => problemOf({ ...NO_ANSWERS, age }));
  expect(refused).toEqual(['9', '25.5', '101', 'ten']);
});
