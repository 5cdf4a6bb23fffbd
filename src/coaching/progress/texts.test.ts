/*
 * Checks how a day is worded in relation to a fixed today, and which segment an address or a fling
 * leads to.
 */
import { asProgressSegment, neighbourOf } from './segments';
import { relativeDate } from './texts';

// A later day also counts as today. The weeks end between 29 days, floor(29 / 7) = 4, and 30,
// which gives the date.
test.each([
  ['2027-03-10', 'today'],
  ['2027-03-11', 'today'],
  ['2027-03-09', 'yesterday'],
  ['2027-03-04', '6d ago'],
  ['2027-03-03', '1w ago'],
  ['2027-02-09', '4w ago'],
  ['2027-02-08', 'Feb 8'],
])('%s was "%s"', (date, text) => expect(relativeDate(date, '2027-03-10')).toBe(text));

test('an address opens the segment that it names, and sweeping ends at the last one', () => {
  // Of a parameter given twice, the first one counts.
  expect(['body', ['running', 'body'], 'legs', undefined].map(asProgressSegment)).toEqual([
    'body',
    'running',
    'lifting',
    'lifting',
  ]);
  expect([neighbourOf('lifting', -1), neighbourOf('lifting', 1), neighbourOf('body', 1)]).toEqual([
    undefined,
    'running',
    undefined,
  ]);
});
