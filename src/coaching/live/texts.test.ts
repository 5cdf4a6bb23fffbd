/*
 * Pins the exact wording of times, weights and plans, above all where a format switches, as from
 * 999 kg to 1.0 t.
 */
import { sessionExerciseFrom } from '../sessionRecords';
import { formatElapsed, formatVolume, plannedText, secondsBetween } from './texts';

test.each([
  [59, '00:59'],
  [605, '10:05'],
  [3600, '1:00:00'],
])('%d seconds are "%s"', (seconds, text) => expect(formatElapsed(seconds)).toBe(text));

test.each([
  [999, '999 kg'],
  [1000, '1.0 t'],
  [1500, '1.5 t'],
])('%d kg are "%s"', (kg, text) => expect(formatVolume(kg)).toBe(text));

// The first and last rows give no rest, yet 60s is expected: it is what an exercise without one
// falls back to.
test.each([
  [{ reps: 10, weightKg: 20 }, '3 × 10 · 20 kg · rest 60s'],
  [{ reps: null, durationSec: 45, restSec: 30 }, '3 × 45s · rest 30s'],
  [{ reps: null }, '3 × — · rest 60s'],
])('%j is planned as "%s"', (planned, text) =>
  expect(plannedText(sessionExerciseFrom({ sets: 3, ...planned }))).toBe(text),
);

test('a session that begins later by the phone than by the server has not been going on for less than nothing', () =>
  expect(secondsBetween('2027-01-01T10:00:05Z', Date.parse('2027-01-01T10:00:00Z'))).toBe(0));
