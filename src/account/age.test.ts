/*
 * Checks the way from an age to a day of birth and back, and the reading of a typed age. Both
 * conversions depend on today, so the tests set the clock first and give it back after each one.
 */
import { ageToDob, dobToAge, readAge } from './age';

afterEach(() => jest.useRealTimers());
/**
 * Months count from 1 here and from 0 in `Date`. At 23:30 local time, zones west of Greenwich
 * already have the next day in UTC.
 */
const onDay = (year: number, month: number, day: number) =>
  jest.useFakeTimers({ now: new Date(year, month - 1, day, 23, 30) });

test.each([
  ['1995-03-07', 30],
  ['1995-03-08', 29],
  ['1995-02-28', 30],
  ['2025-03-07', 0],
  ['2025-03-08', null],
  ['1995-02-29', null],
  ['1995-13-01', null],
  ['1995-3-7', null],
  ['1995-03-07T00:00', null],
  ['', null],
  [null, null],
])('on 7 March 2025 a person born on %s is %s', (dayOfBirth, age) => {
  onDay(2025, 3, 7);
  expect(dobToAge(dayOfBirth)).toBe(age);
});

test('an age becomes a day that exists, and the same age again', () => {
  onDay(2028, 2, 29);
  // 2004 has a 29 February; 1998 has none, so that birthday moves to the 28th.
  expect([ageToDob(24), ageToDob(30)]).toEqual(['2004-02-29', '1998-02-28']);
  expect([24, 30].map((age) => dobToAge(ageToDob(age)))).toEqual([24, 30]);
});

test('only whole years from 10 to 100 are an age', () => {
  const typed = ['9', '10', '25', '25.5', '100', '101', 'ten', ' '];
  // A blank text is no problem, yet gives no age either.
  expect(typed.filter((age) => readAge(age).problem)).toEqual(['9', '25.5', '101', 'ten']);
  expect(typed.map((age) => readAge(age).value)).toEqual([null, 10, 25, null, 100, null, null, null]);
});
