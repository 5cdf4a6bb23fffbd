/*
 * Checks the marks that keep a celebration from being repeated, against a fake store whose
 * contents can be read and whose writes can be made to fail. Store and failures are shared by the
 * tests, so they are reset before each one.
 */
import { keyValueFailure, storedItems } from '@/native/keyValue/fake';

import { celebrateOnce, levelUpToCelebrate, streakMilestoneToCelebrate } from './marks';

beforeEach(() => {
  storedItems.clear();
  keyValueFailure.onWrite = undefined;
  keyValueFailure.onRead = undefined;
});

it('celebrates a moment once, however often it is asked at the same time', async () => {
  // Both questions about 'x' are asked before either is answered. Without taking turns, both could
  // find no mark and answer true.
  expect(await Promise.all([celebrateOnce('x'), celebrateOnce('x'), celebrateOnce('y')])).toEqual([true, false, true]);
  expect(storedItems.get('celebrated:x')).toMatch(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/);
});

it('celebrates nothing that it cannot remember', async () => {
  keyValueFailure.onWrite = new Error('No room');
  expect(await celebrateOnce('x')).toBe(false);
  expect(await streakMilestoneToCelebrate(7)).toBeNull();
  // With level 1 on record, level 2 would be celebrated; the failed write alone prevents it.
  storedItems.set('levelup.lastSeen:ana', '1');
  expect(await levelUpToCelebrate(2, 'ana')).toBeNull();
});

it('celebrates the highest milestone of a streak, and marks those below', async () => {
  expect(await streakMilestoneToCelebrate(6)).toBeNull();
  expect(storedItems.size).toBe(0);
  expect(await streakMilestoneToCelebrate(40)).toBe(30);
  expect([...storedItems.keys()]).toEqual(['celebrated:streak-7', 'celebrated:streak-14', 'celebrated:streak-30']);
  expect(await streakMilestoneToCelebrate(41)).toBeNull();
  // 7, 14 and 30 are marked already; 50, 100, 200 and 365 are new, and the last of them counts.
  expect(await streakMilestoneToCelebrate(400)).toBe(365);
  storedItems.delete('celebrated:streak-14');
  // The missing mark for 14 is set again, but 30 comes after it and was celebrated before, so the
  // answer is null.
  expect(await streakMilestoneToCelebrate(35)).toBeNull();
  expect(storedItems.has('celebrated:streak-14')).toBe(true);
});

it('celebrates each level that is higher than any seen before', async () => {
  const answers = [];
  // One after another, since each answer depends on the level stored by the one before. The first
  // 5 is merely noted, and 6 doesn't lower the 7 on record.
  for (const level of [5, 5, 7, 6, 7, 8]) answers.push(await levelUpToCelebrate(level, 'ana'));
  expect(answers).toEqual([null, null, 7, null, null, 8]);
  expect(await levelUpToCelebrate(3, '')).toBeNull();
  expect([...storedItems]).toEqual([['levelup.lastSeen:ana', '8']]);
  storedItems.set('levelup.lastSeen:ben', 'unreadable');
  // A record that isn't a number counts as level 0, and not as a first sight, so level 1 is
  // celebrated.
  expect(await levelUpToCelebrate(1, 'ben')).toBe(1);
});
