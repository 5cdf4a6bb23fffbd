/*
 * Checks the estimate of how far the phone's clock runs ahead, which lives in the module and so
 * carries over from one row and test to the next.
 */
import { byPhoneClock, compareClocks, serverNow } from './serverClock';

const SERVER = Date.parse('2027-01-02T10:00:00Z');
const MINUTE = 60_000;

/** The phone's clock is `ahead`, the line takes `askMs` there and as long back. */
function answer(ahead: number, lineMs: number) {
  compareClocks('Sat, 02 Jan 2027 10:00:00 GMT', SERVER + ahead - lineMs, SERVER + ahead + lineMs);
}

test.each([
  ['is right', 0, 0],
  ['is four minutes ahead', 4 * MINUTE, 4 * MINUTE],
  ['was set back', -9 * MINUTE, -9 * MINUTE],
])('a clock that %s', (_, ahead, expected) => {
  answer(ahead, 50);
  // Four minutes ahead and 50 ms each way bound the lead to 238950 to 240050, so coming from 0 it
  // settles 1050 short.
  expect(Math.abs(byPhoneClock(SERVER) - SERVER - expected)).toBeLessThan(1500);
  expect(Math.abs(Date.now() - serverNow() - expected)).toBeLessThan(1500);
});

test('a slow line and an answer without a time change nothing', () => {
  answer(0, 0);
  const before = byPhoneClock(SERVER);
  answer(0, 8_000);
  compareClocks(undefined, 0, 0);
  expect(byPhoneClock(SERVER)).toBe(before);
});
