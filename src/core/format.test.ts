import {
  formatDuration,
  bodyWeight,
  clockTime,
  decimal,
  distance,
  grouped,
  kilograms,
  kilometres,
  lasting,
  formatRelative,
  shortDay,
  signed,
  weekdayAndDay,
  writeDay,
  formatCount,
} from './format';

const TODAY = '2027-01-05';

it.each([
  [shortDay('2027-03-05', TODAY), 'Mar 5'],
  [shortDay('2026-03-05', TODAY), 'Mar 5, 2026'],
  [shortDay('2027-03-05T23:30:00', TODAY), 'Mar 5'],
  [shortDay('soon', TODAY), ''],
  [shortDay(null, TODAY), ''],
  [weekdayAndDay('2027-01-05', TODAY), 'Tuesday, Jan 5'],
  [weekdayAndDay('2026-07-07', TODAY), 'Tuesday, Jul 7, 2026'],
  [weekdayAndDay('', TODAY), ''],
  [writeDay('2027-02-14', { month: 'long', year: 'numeric' }), 'February 2027'],
  [clockTime('2027-01-05T21:05:00'), '9:05 PM'],
  [clockTime('2027-01-05T00:05:00'), '12:05 AM'],
  [clockTime('later'), ''],
  [formatDuration(0), '0:00'],
  [formatDuration(59.5), '1:00'],
  [formatDuration(605), '10:05'],
  [formatDuration(3599.6), '1:00:00'],
  [formatDuration(36_065), '10:01:05'],
  [lasting(0), '0 min'],
  [lasting(45), '45 min'],
  [lasting(60), '1 h'],
  [lasting(80), '1 h 20 min'],
  [kilograms(60), '60 kg'],
  [kilograms(61.25), '61.25 kg'],
  [kilometres(5_204), '5.20 km'],
  [distance(400), '400 m'],
  [distance(1_200), '1.2 km'],
  [distance(5_000), '5 km'],
  [decimal(72.46), '72.5'],
  [decimal(1.15), '1.2'],
  [bodyWeight(62), '62.0 kg'],
  [bodyWeight(82.35), '82.4 kg'],
  [signed(0.145, 2), '+0.15'],
  [signed(-0.2, 2), '-0.20'],
  [signed(-0.001, 2), '0.00'],
  [grouped(999), '999'],
  [grouped(1_234_567.4), '1,234,567'],
])('%s is %s', (written, wanted) => expect(written).toBe(wanted));

it('says how long ago something was, and the day itself after a week', () => {
  const now = new Date('2027-01-05T12:00:00').getTime();
  const ago = (minutes: number) => formatRelative(new Date(now - minutes * 60_000).toISOString(), now);
  expect([0.9, 1, 59, 60, 23 * 60, 24 * 60, 6 * 24 * 60, 7 * 24 * 60].map(ago)).toEqual([
    'now',
    '1m',
    '59m',
    '1h',
    '23h',
    '1d',
    '6d',
    'Dec 29, 2026',
  ]);
});

it.each([
  [0, '0'],
  [999, '999'],
  [1000, '1.0k'],
  [1150, '1.2k'],
  [15_000, '15.0k'],
])('shortens the count %d to %s', (count, text) => expect(formatCount(count)).toBe(text));
