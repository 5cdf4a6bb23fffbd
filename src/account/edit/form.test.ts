/*
 * Checks how a stored profile and the edits over it become the texts of the form, and then the
 * payload of a save. The table lays one set of edits after another over a shared profile. The rest
 * covers a change of units, a profile that loads after typing began, and the message that names a
 * wrong field.
 */
import { EMPTY_PROFILE } from '@/core/profile/records';

import { ageToDob } from '../age';
import { buildPayload, formOf, problemOf, type ProfileEdits } from './form';

/**
 * 80.04 kg is more exact than its field, which shows 80: cases below depend on that gap. The birth
 * date is worked out from an age at each run, as the age of a fixed one would change.
 */
const profile = {
  ...EMPTY_PROFILE,
  firstName: 'Ana',
  weightKg: '80.04',
  heightCm: 180,
  dateOfBirth: ageToDob(30),
  primarySport: 'running,cycling',
  bodyFatPercent: 18.5,
  trainingDaysPerWeek: 4,
};
const metric = (text: string) => ({ text, units: 'metric' as const });
const imperial = (text: string) => ({ text, units: 'imperial' as const });

test.each<[string, ProfileEdits, object]>([
  ['nothing', {}, {}],
  ['a decimal comma', { weight: metric('75,5') }, { weightKg: '75.50' }],
  ['pounds', { unitSystem: 'imperial', weight: imperial('165') }, { unitSystem: 'imperial', weightKg: '74.84' }],
  ['inches', { height: imperial('70') }, { heightCm: 178 }],
  ['a weight that still reads the same', { weight: metric('80') }, {}],
  ['a weight that was cleared', { weight: metric(' ') }, { weightKg: null }],
  ['sports in another order', { sports: ['cycling', 'running'] }, {}],
  ['sports that are sent in order', { sports: ['swimming', 'cycling'] }, { primarySport: 'cycling,swimming' }],
  ['no sport', { sports: [] }, { primarySport: '' }],
  ['the same age', { age: '30.0' }, {}],
  ['another age', { age: '31' }, { dateOfBirth: ageToDob(31) }],
  ['no age', { age: '' }, { dateOfBirth: null }],
  ['a body fat that is no number', { bodyFat: 'low' }, { bodyFatPercent: null }],
  ['no training days', { trainingDays: '' }, { trainingDaysPerWeek: null }],
  ['blanks around a name', { firstName: ' Ana ', lastName: ' Ruiz ' }, { lastName: 'Ruiz' }],
])('sends only what differs: %s', (_, edits, payload) => {
  // The whole payload is compared, so a value sent without need fails a case too.
  expect(buildPayload(profile, edits)).toEqual(payload);
});

test('other units show the stored measures, and leave them as they are', () => {
  const { weight, height } = formOf(profile, { unitSystem: 'imperial' });
  // 80.04 kg is 176.46 lb, so 176.5; 180 cm is 70.87 in, so 70.9.
  expect([weight, height]).toEqual(['176.5', '70.9']);
  expect(buildPayload(profile, { unitSystem: 'imperial' })).toEqual({ unitSystem: 'imperial' });
});

test('a profile that arrives late fills what is untouched, and converts what was typed', () => {
  const edits: ProfileEdits = { weight: metric('80'), lastName: 'Ruiz' };
  expect(formOf(EMPTY_PROFILE, edits)).toMatchObject({ firstName: '', weight: '80', unitSystem: 'metric' });
  // The typed 80 kg wins and becomes 176.4; the stored 80.04 would have read 176.5.
  expect(formOf({ ...profile, lastName: 'R.', unitSystem: 'imperial' }, edits)).toMatchObject({
    firstName: 'Ana',
    lastName: 'Ruiz',
    weight: '176.4',
    height: '70.9',
    unitSystem: 'imperial',
  });
});

it.each([
  ['heavy', /^Weight: /],
  ['8000', /^Weight: /],
  ['80,5', /^$/],
  ['', /^$/],
])('names the field that can not be saved: "%s"', (text, expected) => {
  // 8000 lies above the limit of 400 kg; an empty field is no mistake.
  expect(problemOf(formOf(profile, { weight: metric(text) }))).toMatch(expected);
});
