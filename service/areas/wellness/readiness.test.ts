/** @jest-environment node */
import { addDays } from '../../clock';
import { isWornOut, latestReadiness, readinessOn } from './readiness';
import type { Night } from './records';
import type { Body } from './signals';

/**
 * A fixed day, handed to each call, keeps the expected numbers independent of the clock.
 */
const TODAY = '2027-03-10';

/** Somebody who sleeps eight hours, with a pulse of 50, and runs an easy half hour every other day. */
function bodyWith(latest: Partial<Night>[], { nights = 28, runs = {} as Record<number, number> } = {}): Body {
  // Equal nights have no spread at all, so the variability is judged by the least spread of 0.08.
  const usual = { hrvRmssdMs: 60, restingHr: 50, sleepMinutes: 480 };
  return {
    nights: Array.from({ length: nights }, (_, index) => {
      // Ages count down to 0, which puts the nights oldest first, as the comparison with the
      // baseline expects.
      const age = nights - 1 - index;
      // Overrides line up from the end: the last one is last night's. Nights further back than the
      // list find undefined, which changes nothing.
      return { date: addDays(TODAY, -age), ...usual, ...latest.at(-1 - age) };
    }),
    runs: Array.from({ length: 28 }, (_, age) => ({
      date: addDays(TODAY, -age),
      durationS: runs[age] ?? (age % 2 === 0 ? 1800 : 0),
      effort: null,
      runType: 'easy' as const,
    })),
  };
}
const nightly = (night: Partial<Night>, times: number) => Array.from({ length: times }, () => night);

test('a usual night after a usual month is a good one', () => {
  // 82 × 0.35 + 100 × 0.3 + 85 × 0.2 + 82 × 0.15
  expect(readinessOn(bodyWith([]), TODAY)).toMatchObject({
    score: 88,
    band: 'green',
    confidence: 'high',
    limiter: null,
    vetoes: [],
    components: {
      hrv: { score: 82, z: expect.closeTo(0) },
      rhr: { score: 85, deltaBpm: 0 },
      sleep: { score: 100, lastNightMin: 480, debt7dHours: 0 },
      load: { score: 82, acwr: 1.14 },
    },
  });
});

// Each row names just the fields it is about. In the twice-as-much row the week holds 19800 of the
// month's 37800 seconds, and 19800 / 9450 is 2.1, past the end of the scale at 2. Both vetoes cap
// the score at 39, one below amber; the pulse row would average 78 without it. With the pulse
// alone, the weights left are 0.2 and 0.15: 29.3 / 0.35 gives 84.
test.each<[string, Body, object]>([
  [
    'a short night',
    bodyWith([{ sleepMinutes: 300 }]),
    // 100 − 0.3 × 180 − 2.5 × 3
    { score: 70, band: 'neutral', limiter: 'sleep', components: { sleep: { score: 39, debt7dHours: 3 } } },
  ],
  [
    'one long night after a short week',
    bodyWith([...nightly({ sleepMinutes: 360 }, 6), { sleepMinutes: 600 }]),
    { limiter: 'sleep', components: { sleep: { score: 70, debt7dHours: 12 } } },
  ],
  [
    'a week that demands twice as much',
    bodyWith([], { runs: { 0: 7200, 1: 7200 } }),
    { limiter: 'load', components: { load: { score: 15, acwr: 2.1 } } },
  ],
  [
    'a heart that hardly varies',
    bodyWith([{ hrvRmssdMs: 45 }]),
    { score: 39, band: 'red', limiter: 'hrv', vetoes: ['hrv_suppressed'], running: { action: 'recover' } },
  ],
  [
    'a pulse far above the usual',
    bodyWith([{ restingHr: 58 }]),
    { score: 39, band: 'red', limiter: 'rhr', vetoes: ['resting_hr_spike'] },
  ],
  [
    'a watch that only knows the pulse',
    bodyWith([{ hrvRmssdMs: null, sleepMinutes: null }]),
    { score: 84, confidence: 'low' },
  ],
])('%s', (_, body, expected) => {
  expect(readinessOn(body, TODAY)).toMatchObject(expected);
});

test('it takes seven nights to know what is usual', () => {
  const building = { reason: 'building baseline', daysNeed: 7 };
  expect(readinessOn(bodyWith([], { nights: 6 }), TODAY)).toMatchObject({
    score: null,
    components: { hrv: { score: null, ...building, daysHave: 6 }, rhr: { ...building, daysHave: 6 } },
  });
  // The seventh night is the one being judged, so six before it are enough.
  expect(readinessOn(bodyWith([], { nights: 7 }), TODAY).score).toBe(88);
  expect(readinessOn(bodyWith([], { nights: 0 }), TODAY).components.hrv).toEqual({ score: null, z: null });
});

test("yesterday's score stands until last night has arrived, but no longer", () => {
  const body = bodyWith([]);
  expect(latestReadiness(body, addDays(TODAY, 1))).toMatchObject({
    score: 88,
    confidence: 'low',
    label: 'Primed yesterday',
    running: { note: 'Going by yesterday: well recovered. Hard running will pay off today.' },
    components: { sleep: { score: 100, lastNightMin: null, nightBeforeMin: 480 } },
  });
  // The window of 28 days ending three days later still holds 25 of the nights. The day before has
  // no night either, so no older score steps in.
  const missing = { score: null, reason: 'no recent night', daysHave: 25, daysNeed: 7 };
  expect(latestReadiness(body, addDays(TODAY, 3))).toMatchObject({ score: null, components: { hrv: missing } });
});

test('one bad night wears nobody out, a week of them does', () => {
  // Each value stays short of a veto: the pulse is up 6, not 8, and the variability is about 1.8
  // spreads down, not 2.
  const bad = { sleepMinutes: 280, restingHr: 56, hrvRmssdMs: 52 };
  expect(isWornOut(bodyWith([bad]), TODAY)).toBe(false);
  expect(isWornOut(bodyWith(nightly(bad, 7)), TODAY)).toBe(true);
  expect(isWornOut(bodyWith([], { nights: 0 }), TODAY)).toBe(false);
});
