/*
 * Checks that up to 120 days stay single points, and that longer spans become weekly means
 * starting on Mondays.
 */
import { addDaysIso } from '@/core/localDate';

import { dayPoints } from './dayPoints';

beforeAll(() => jest.useFakeTimers({ now: new Date('2027-01-20T12:00') }));
afterAll(() => jest.useRealTimers());

const days = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ date: addDaysIso('2026-01-05', index), value: index % 7 }));

it('draws few days as they are, with the year where it is another one', () => {
  expect(
    dayPoints([
      { date: '2026-12-31', value: 80 },
      { date: '2027-01-01', value: 79 },
    ]),
  ).toEqual([
    { label: 'Dec 31, 2026', value: 80 },
    { label: 'Jan 1', value: 79 },
  ]);
});

it('draws a year in weeks, each with its mean', () => {
  const points = dayPoints(days(365));
  // 2026-01-05 is a Monday, so 365 days fill 52 whole weeks and leave one day for the 53rd. Full
  // weeks hold 0 to 6, mean 3.
  expect(points).toHaveLength(53);
  expect(points[1]).toEqual({ label: 'Jan 12, 2026', name: 'Week of Jan 12, 2026', value: 3 });
});
