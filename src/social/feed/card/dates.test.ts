/*
 * Pins the wording of both date labels against a fixed "now", so the results don't depend on the
 * day of the test run.
 */
import { fmtRunDate, postedLabel } from './dates';

const at = (text: string) => new Date(text);

// Six days back is still a weekday, seven is a date, and a day ahead counts as today.
it.each([
  ['2026-03-12', 'Today'],
  ['2026-03-13', 'Today'],
  ['2026-03-11', 'Yesterday'],
  ['2026-03-06', 'Friday'],
  ['2026-03-05', 'Mar 5'],
  ['2025-12-28', 'Dec 28, 2025'],
  ['', ''],
] as const)('names the day of a run on %s "%s"', (runDate, label) => {
  expect(fmtRunDate(runDate, at('2026-03-12T08:00:00'))).toBe(label);
});

// 29 seconds round down to 0 minutes, 30 round up to 1, and 59.5 minutes become an hour.
it.each([
  ['2026-01-12T07:59:31', 'posted just now'],
  ['2026-01-12T09:00:00', 'posted just now'],
  ['2026-01-12T07:59:30', 'posted 1m ago'],
  ['2026-01-12T07:00:30', 'posted 1h ago'],
  ['2026-01-11T08:01:00', 'posted 23h ago'],
  ['2026-01-11T08:00:00', 'posted 1d ago'],
  ['2026-01-05T08:00:00', 'posted Jan 5'],
  ['2025-12-31T23:00:00', 'posted Dec 31, 2025'],
])('says of a post of %s "%s"', (createdAt, label) => {
  expect(postedLabel(at(createdAt).toISOString(), at('2026-01-12T08:00:00').getTime())).toBe(label);
});
