/*
 * Follows a form from the way it opens to the booking it yields: `fieldsOf` fills the fields, a
 * case may type over some, and `checkFields` returns a booking or a problem. What is proposed
 * depends on the current time, so the cases for today set the clock.
 */
import { addDaysIso, localToday } from '@/core/localDate';

import { sessionFrom } from '../../sessionRecords';
import { checkFields, fieldsOf, type SessionFields } from './fields';

/**
 * Without a client every check would stop at that first problem. `typed` is spread last, so a case
 * can still put null back.
 */
const check = (typed: Partial<SessionFields>) => checkFields({ ...fieldsOf(), client: 3, ...typed });

test('a new session is tomorrow at nine', () => {
  expect(check({})).toEqual({
    booking: {
      client: 3,
      scheduledAt: `${addDaysIso(localToday(), 1)}T09:00:00`,
      durationMinutes: 60,
      sessionType: 'strength',
      location: '',
      notes: '',
      recurrence: 'none',
      occurrences: 8,
    },
  });
});

// At 8:20 nine is still ahead; at 15:20 the next full hour is 16; at 23:20 it would be 24, so nine
// is proposed again.
test.each([
  [8, '2027-01-04T09:00:00'],
  [15, '2027-01-04T16:00:00'],
  [23, '2027-01-04T09:00:00'],
])('one for today, booked at %s o’clock, is proposed for %s', (hour, scheduledAt) => {
  jest.useFakeTimers({ now: new Date(2027, 0, 4, hour, 20) });
  expect(checkFields({ ...fieldsOf(undefined, '2027-01-04'), client: 3 })).toMatchObject({ booking: { scheduledAt } });
  jest.useRealTimers();
});

// The first two cases hold two mistakes each and pin down the order: client before date, date
// before duration.
test.each([
  ['Select a client first', { client: null, date: '5 May' }],
  ['Use date format YYYY-MM-DD', { date: '2024-5-6', customMinutes: '3' }],
  ['Duration must be between 5 and 480 minutes', { customMinutes: '3' }],
  ['Duration must be between 5 and 480 minutes', { customMinutes: '1,481' }],
  ['Error', { date: '2024-13-01' }],
  ['Error', { time: '25:00' }],
])('says “%s” about %j', (title, typed) => {
  expect(check(typed).problem?.title).toBe(title);
});

// Nothing typed leaves the preset of 60, and both limits are themselves allowed.
test.each([
  ['', 60],
  ['5', 5],
  ['480', 480],
])('%s typed minutes are %s', (customMinutes, durationMinutes) => {
  expect(check({ customMinutes })).toMatchObject({ booking: { durationMinutes } });
});

test('an unusual duration stands in the field for it, and a booked session keeps what it has', () => {
  const booked = {
    client: 3,
    scheduledAt: '2024-05-06T18:30:00',
    durationMinutes: 75,
    sessionType: 'hiit',
    notes: 'x',
  };
  const fields = fieldsOf(sessionFrom(booked));
  expect(fields).toMatchObject({ date: '2024-05-06', time: '6:30 PM', customMinutes: '75' });
  // 90 has a chip of its own, so the custom field stays empty.
  expect(fieldsOf(sessionFrom({ ...booked, durationMinutes: 90 }))).toMatchObject({ customMinutes: '', preset: 90 });
  // The way back is exact: 18:30 was shown as 6:30 PM and is read as 18:30:00 again.
  expect(checkFields(fields)).toMatchObject({ booking: booked });
});
