/*
 * Sets the clock to a local time and checks how many days are left. The count goes by calendar
 * dates and not by hours passed, stops at 0, and is 0 for somebody who has never checked in; an
 * interval of 0 counts as 7.
 */
import { normalizeCoaching } from '../coachRecords';
import { daysToCheckIn, isCheckInDue } from './checkIn';

const at = (now: string) => jest.useFakeTimers({ now: new Date(now) });
afterEach(() => void jest.useRealTimers());

test.each([
  ['2026-05-01T15:00', '2026-05-01', 7, 7],
  ['2026-05-07T23:59', '2026-05-01', 7, 1],
  ['2026-05-08T00:00', '2026-05-01', 7, 0],
  ['2026-06-20T12:00', '2026-05-01', 7, 0],
  ['2026-05-01T15:00', '2026-05-01', 14, 14],
  ['2026-05-01T15:00', '2026-05-01', 0, 7],
  ['2026-05-01T15:00', null, 7, 0],
  // The clocks go back in between, and a day has 25 hours.
  ['2026-10-24T00:10', '2026-10-24', 7, 7],
])('at %s, after a check-in on %s and with %i days between two, %i are left', (now, last, interval, left) => {
  at(now);
  expect(daysToCheckIn({ last_check_in: last, check_in_interval_days: interval })).toBe(left);
});

test.each([
  [true, { coachingEnabled: true, lastCheckIn: '2026-05-01' }],
  [true, { coachingEnabled: true, lastCheckIn: null }],
  [false, { coachingEnabled: true, lastCheckIn: '2026-05-02' }],
  [false, { coachingEnabled: false, lastCheckIn: '2026-05-01' }],
])('is due: %s, with %j', (isDue, goal) => {
  // With a week between check-ins, one on 1 May makes the next due today, one on 2 May tomorrow.
  at('2026-05-08T09:00');
  expect(isCheckInDue(normalizeCoaching({ goal }))).toBe(isDue);
});
