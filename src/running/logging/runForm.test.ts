/*
 * Pins down what the run form accepts: how typed times become seconds, which request or first
 * problem a filled form gives, and when a pace can be worked out.
 */
import { parseDuration } from './parseDuration';
import { checkRunForm, paceOf, type RunForm } from './runForm';

// A lone number is minutes, so "45" is 2700. Seconds may pass 59: "5:75" is 300 + 75. A space
// before the unit, or a number without one after "1h", makes the text invalid.
it.each([
  ['45:30', 2730],
  ['1:05:20', 3920],
  ['45', 2700],
  [' 27,5 ', 1650],
  ['5:75', 375],
  [':30', 30],
  ['1h', 3600],
  ['1h5m20s', 3920],
  ['1h 5m', 3900],
  ['90s', 90],
  ['2H', 7200],
  ['0:00', 0],
  ['45 m', null],
  ['1h30', null],
  ['1:2:3:4', null],
  ['-5', null],
  ['soon', null],
  ['  ', null],
])('%p is %p seconds', (typed, seconds) => {
  expect(parseDuration(typed)).toBe(seconds);
});

const form: RunForm = {
  distance: '10',
  time: '50:00',
  runType: 'easy',
  date: '2026-07-07',
  heartRate: '',
  notes: ' Windy ',
  shoeId: null,
};

// Each row overrides part of the valid form above; a string is the expected problem title. Rows
// with two faults fix the order: distance before time, time before date. "5000" is 300,000 seconds
// over 10 km, far beyond the slowest pace of 3600 per kilometre.
it.each<[Partial<RunForm>, object | string]>([
  [{}, { date: '2026-07-07', distance_m: 10_000, duration_s: 3000, run_type: 'easy', avg_hr: null, notes: 'Windy' }],
  [
    { distance: '5,2', heartRate: '142', shoeId: 's' },
    { distance_m: 5200, avg_hr: 142, shoe: 's' },
  ],
  [{ distance: '21,097' }, { distance_m: 21_097 }],
  [{ heartRate: 'high' }, 'Invalid heart rate'],
  [{ date: ' 2026-02-30 ' }, { date: '2026-02-30' }],
  [{ distance: 'ten', time: '' }, 'Missing distance'],
  [{ distance: '-3' }, 'Missing distance'],
  [{ time: '0:00' }, 'Invalid time'],
  [{ time: '1h30', date: '' }, 'Invalid time'],
  [{ time: '5000' }, 'Invalid time'],
  [{ date: '2026/07/07' }, 'Invalid date'],
])('%j is saved as or refused with %j', (typed, result) => {
  const { request, problem } = checkRunForm({ ...form, ...typed });
  if (typeof result === 'string') expect(problem?.title).toBe(result);
  else expect(request).toMatchObject(result);
});

it('knows the pace once distance and time are there', () => {
  expect(paceOf(form)).toBe(300);
  // Five minutes over 10 km: 300 / 10.
  expect(paceOf({ ...form, time: '5' })).toBe(30);
  expect(paceOf({ ...form, time: '' })).toBeNull();
  expect(paceOf({ ...form, distance: '0' })).toBeNull();
});
