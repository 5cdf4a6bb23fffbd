/*
 * Checks bounds that hold for whatever random numbers come up.
 */
import { makeConfetti, wayOf } from './confettiFall';

it('lets every piece fall from above the screen to below it', () => {
  const pieces = makeConfetti(400);
  expect(pieces).toHaveLength(36);
  for (const piece of pieces) {
    expect(piece.x).toBeLessThan(400);
    // The longest delay, 600, and the longest fall, 2200 + 1400, make 4200, which is never quite
    // reached because `Math.random` stays below 1.
    expect(piece.delay + piece.duration).toBeLessThan(4200);
    const way = wayOf(piece, 800);
    expect(way[0]).toMatchObject({ progress: 0, x: 0, y: -60, opacity: 1 });
    expect(way.at(-1)).toMatchObject({ progress: 1, y: 860, turn: piece.spin, opacity: 0 });
    // Fading takes the last fifth: (1 - 0.9) / 0.2 is 0.5.
    expect(way.find(({ progress }) => progress === 0.9)!.opacity).toBeCloseTo(0.5);
    for (const { x } of way) expect(Math.abs(x)).toBeLessThanOrEqual(piece.sway);
  }
});
