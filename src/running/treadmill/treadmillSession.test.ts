/*
 * Drives a treadmill session with made-up times and checks distance, running time, kilometre
 * splits and progress through a guide. The session reads no clock, so each test hands it moments
 * counted in seconds from START. Some tests tick once a second and others leave long gaps, since
 * both must lead to the same sums. Speeds such as 18 km/h, which is 5 m/s, keep the expected
 * numbers easy to work out.
 */
import type { GuideSegment } from '../tracking/guide';
import { TreadmillSession } from './treadmillSession';

const START = 1_000_000;
const at = (seconds: number) => START + seconds * 1000;
const segment = (kind: GuideSegment['kind'], target: number): GuideSegment => ({
  label: `${target}`,
  kind,
  target,
  paceLo: null,
  paceHi: null,
  hard: false,
});
/** Ticks once a second, as the screen does. */
const run = (session: TreadmillSession, from: number, to: number) => {
  // Starts one second after `from`, because that moment was already covered by the step before.
  for (let second = from + 1; second <= to; second++) session.tick(at(second));
};

// 60.5 s at 2.5 m/s, 30 s at 5 m/s and 9.5 s at 1 m/s make 100 s. The second pause and the second
// resume must change nothing, or the pause would be measured from the wrong moment.
it('counts a changed speed from its moment, and a pause not at all', () => {
  const session = new TreadmillSession([], 9, START);
  run(session, 0, 60);
  session.setSpeed(18, at(60.5));
  session.pause(at(90.5));
  session.pause(at(100));
  expect(session.tick(at(200))).toEqual({ advanced: 0, crossedSplits: [] });
  session.setSpeed(3.6, at(300));
  session.resume(at(390.5));
  session.resume(at(395));
  run(session, 390, 400);
  expect(session.distanceM).toBeCloseTo(60.5 * 2.5 + 30 * 5 + 9.5);
  expect(session.elapsedS).toBe(100);
});

// At 13 km/h a kilometre takes 276.92 s. The second one ends 553.85 s into the running time, and
// the 300 s of pause stay out of it.
it('times each kilometre between two ticks, without the pauses', () => {
  const session = new TreadmillSession([], 13, START);
  run(session, 0, 100);
  session.pause(at(100));
  session.resume(at(400));
  run(session, 400, 900);
  expect(session.splits).toEqual([276.9, 276.9]);
});

it('gives everything that a late tick has completed, and carries on what is left over', () => {
  const guide = [segment('time', 60), segment('distance', 800), segment('time', 30)];
  const session = new TreadmillSession(guide, 18, START);
  expect(session.tick(at(61))).toEqual({ advanced: 1, crossedSplits: [] });
  // The distance begins at the tick that sees the minute end.
  expect(session.segProgress).toBe(0);
  // 222 s at 5 m/s are 1110 m. The distance segment began at 305 m, so it ends at 1105 m and 5 m
  // are left over.
  expect(session.tick(at(222))).toEqual({ advanced: 1, crossedSplits: [200] });
  expect(session.segStart).toEqual({ elapsed: 222, distance: 1105 });
  expect(session.tick(at(622))).toEqual({ advanced: 1, crossedSplits: [200, 200] });
  expect(session.segProgress).toBe(0);
});

it('goes on from the last moment that the device has kept', () => {
  const session = new TreadmillSession([segment('distance', 5000)], 18, START);
  run(session, 0, 250);
  // The round trip through JSON leaves plain data without methods, which is what restore has to
  // work from.
  const restored = TreadmillSession.restore(JSON.parse(JSON.stringify(session)));
  expect(restored).toMatchObject({ isPaused: true, elapsedS: 250, distanceM: session.distanceM, splits: [200] });
  restored.resume(at(5000));
  run(restored, 5000, 5150);
  expect(restored).toMatchObject({ elapsedS: 400, splits: [200, 200] });
  expect(restored.segProgress).toBeCloseTo(0.4);
});
