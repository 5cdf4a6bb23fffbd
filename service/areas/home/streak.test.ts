/** @jest-environment node */
import { addDays } from '../../clock';
import { streakOn, stretchesOf } from './streak';

const TODAY = '2027-03-10';

/** One letter a day up to today: x when something was done. */
const daysOf = (letters: string) =>
  [...letters].flatMap((letter, index) => (letter === 'x' ? addDays(TODAY, index + 1 - letters.length) : []));

test.each([
  ['', 0, 0, null],
  ['x', 1, 1, null],
  ['xxx', 3, 3, null],
  // Today still lies open.
  ['xxx.', 3, 3, null],
  // So does yesterday, as long as it can be repaired.
  ['xxx..', 3, 3, -1],
  ['xxx...', 0, 3, null],
  ['xxxx.xx', 2, 4, -2],
  ['xxxx..xx', 2, 4, null],
  ['xx.xxxxxxxxxxxxx', 13, 13, -13],
  ['xx.xxxxxxxxxxxxxx', 14, 14, null],
])('"%s" is a streak of %i, the longest %i', (letters, currentDays, longestDays, missed) => {
  const repairDate = missed === null ? null : addDays(TODAY, missed);
  expect(streakOn(TODAY, stretchesOf(daysOf(letters)))).toEqual({ currentDays, longestDays, repairDate });
});

test('what is planned for the next days counts once they have come', () => {
  const days = [2, -1, 0, 1, -1].map((ahead) => addDays(TODAY, ahead));
  expect(streakOn(TODAY, stretchesOf(days))).toMatchObject({ currentDays: 2, longestDays: 2 });
});
