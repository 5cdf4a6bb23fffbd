import { formatElapsed, formatVolume, secondsBetween } from './texts';

test.each([
  [59, '00:59'],
  [605, '10:05'],
  [3600, '1:00:00'],
])('%d seconds are "%s"', (seconds, text) => expect(formatElapsed(seconds)).toBe(text));

test.each([
  [999, '999kg'],
  [1000, '1.0t'],
  [1500, '1.5t'],
])('%d kg are "%s"', (kg, text) => expect(formatVolume(kg)).toBe(text));

test('a session that begins later by the phone than by the server has not been going on for less than nothing', () =>
  expect(secondsBetween('2027-01-01T10:00:05Z', Date.parse('2027-01-01T10:00:00Z'))).toBe(0));
