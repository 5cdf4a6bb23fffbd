/*
 * Checks when a rest begins, goes on and ends, by giving restsAfter a session before and after a
 * change. The sessions are built by liveSessionFrom, and the phone's and the server's clocks are
 * set equal before each test.
 */
import { compareClocks } from '@/core/api/serverClock';

import { liveSessionFrom } from '../sessionRecords';
import { restsAfter } from './rests';

const NOW = Date.parse('2027-01-01T10:00:10Z');
const done = (setNumber: number, completedAt: string) => ({ setNumber, isCompleted: true, completedAt });
const first = done(1, '2027-01-01T10:00:05Z');
/**
 * A restSec of 0 makes restSecOf fall back to 60 seconds, the duration expected in running.
 */
const session = (...loggedSets: object[]) =>
  liveSessionFrom({
    exercises: [{ id: 7, sets: 2, restSec: 0, isCompleted: loggedSets.length === 2, loggedSets }],
  });
// What one test learns of the server's clock isn't for the next.
beforeEach(() => compareClocks('Fri, 01 Jan 2027 10:00:10 GMT', NOW, NOW));
const running = { 7: { triggeredAt: NOW - 5000, durationSec: 60 } };

// A row holds the name, the rests so far, the session before and after, and the rests expected. A
// null before takes the path through runningRests.
test.each([
  ['begins when the set was done, not when the phone hears of it', {}, session(), session(first), running],
  ['never begins in the future', {}, session(), session(done(1, '2027-01-01T11:00:00Z')), { 7: { triggeredAt: NOW } }],
  ['goes on when the phone opens the session in the middle of it', {}, null, session(first), running],
  ['that is over stays over', {}, null, session(done(1, '2027-01-01T09:59:10Z')), {}],
  ['does not begin with a set of unknown time', {}, null, session({ setNumber: 1, isCompleted: true }), {}],
  ['does not follow the last set', running, session(first), session(first, done(2, '2027-01-01T10:00:09Z')), {}],
  ['ends with a set that is taken back', running, session(first), session(), {}],
  ['ends with the session', running, session(first), { ...session(first), status: 'completed' }, {}],
  ['goes on when something else changes', running, session(first), session(first), running],
])('a rest %s', (_, rests, before, after, expected) => {
  const next = restsAfter(rests, before, after, NOW);
  expect(next).toMatchObject(expected);
  // toMatchObject lets additional keys pass, so an expected {} would accept a rest that should
  // have ended.
  expect(Object.keys(next)).toEqual(Object.keys(expected));
});

test('a rest is as long on a phone whose clock is four minutes ahead', () => {
  // The set was done at 10:00:05 and this phone shows 10:04:10. Without the translation to the
  // phone's clock 245 seconds would seem to have passed, and no rest would be left.
  const phoneNow = NOW + 4 * 60_000;
  compareClocks('Fri, 01 Jan 2027 10:00:09 GMT', phoneNow, phoneNow);
  const { 7: rest } = restsAfter({}, session(), session(first), phoneNow);
  expect(phoneNow - rest!.triggeredAt).toBe(5000);
});
