/*
 * Checks which weigh-ins are questioned, and with which known entry as the reason; null means that
 * the weight is accepted.
 */
import { contradictionTo } from './weighIns';

const entries = [
  { date: '2027-02-20', weightKg: 79.6 },
  { date: '2027-03-08', weightKg: 79.3 },
  { date: '2027-03-09', weightKg: 79.1 },
];
/**
 * A wrong weight already stored: it mustn't cast doubt on the right ones that follow.
 */
const slip = { date: '2027-03-10', weightKg: 100 };
const on = (date: string, weightKg: number) => ({ date, weightKg });

// The salty evening is 3.5 % above the day before, within the 5.15 % allowed for one day. Half a
// year later 14 % passes, since 185 days allow about 33 %.
test.each([
  ['a slip of the finger', on('2027-03-10', 100), entries, '2027-03-09'],
  ['pounds', on('2027-03-10', 174.4), entries, '2027-03-09'],
  ['a salty evening', on('2027-03-10', 81.9), entries, null],
  ['the day after a slip', on('2027-03-11', 79), [...entries, slip], null],
  ['the slip itself put right', on('2027-03-10', 79), [...entries, slip], null],
  ['an earlier day put wrong', on('2027-03-08', 97.3), entries, '2027-03-09'],
  ['half a year later', on('2027-09-10', 68), entries, null],
  ['the first weight of all', on('2027-03-10', 100), [], null],
])('asks about %s', (_, weighIn, known, date) => {
  expect(contradictionTo(weighIn, known)?.date ?? null).toBe(date);
});
