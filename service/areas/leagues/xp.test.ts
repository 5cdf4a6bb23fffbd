/** @jest-environment node */
import { levelAt, xpByDay, xpFor, xpOfDay, xpToReach, type Training } from './xp';

/**
 * The default effort of null counts as 4, so the intensity is 0.8 + 0.05 * 4 = 1.0 and 40 minutes
 * give 40 points.
 */
const training = (about: Partial<Training> = {}): Training => ({
  date: '2026-05-04',
  source: 'run',
  minutes: 40,
  effort: null,
  isSelfReported: false,
  isPossible: true,
  runKm: 8,
  ...about,
});

test('points are for how long and how hard, not for how fast or far', () => {
  expect(xpFor(training({ runKm: 2 }))).toBe(xpFor(training({ runKm: 12 })));
  // 40 minutes give 50 points at effort 9 (factor 1.25) and 36 at effort 2 (factor 0.9).
  expect(xpFor(training({ effort: 9 }))).toBeGreaterThan(xpFor(training({ effort: 2 })));
  const long = training({ minutes: 300 });
  // Both hit a ceiling: 300 points are cut to 45 when self-reported and to 90 otherwise.
  expect(xpFor({ ...long, isSelfReported: true })).toBeLessThan(xpFor(long));
});

test('a day counts up to its cap, and an impossible run not at all', () => {
  expect(xpOfDay([])).toEqual({ xp: 0, cap: 120, consistencyBonus: 0, entries: [] });
  expect(xpOfDay([training()])).toMatchObject({ xp: 60, consistencyBonus: 20, entries: [{ source: 'run', xp: 40 }] });
  // 90 + 40 + 20 for showing up would be 150, so the cap decides.
  expect(xpOfDay([training({ minutes: 90 }), training({ source: 'workout' })]).xp).toBe(120);
  const ride = training({ isPossible: false });
  expect(xpOfDay([ride])).toMatchObject({ xp: 0, consistencyBonus: 0, entries: [{ xp: 0, flagged: true }] });
  expect([...xpByDay([ride, training({ date: '2026-05-05' })])]).toEqual([['2026-05-05', 60]]);
});

test('a level begins at the very point that it takes', () => {
  expect(levelAt(0)).toEqual({ level: 1, levelXp: 0, levelXpNeeded: 100 });
  // Level 7 begins at 50 * 7 * 6 = 2100 and level 6 at 1500, so 2099 is 599 into level 6.
  expect(levelAt(xpToReach(7) - 1)).toEqual({ level: 6, levelXp: 599, levelXpNeeded: 600 });
  expect(levelAt(xpToReach(7))).toEqual({ level: 7, levelXp: 0, levelXpNeeded: 700 });
});
