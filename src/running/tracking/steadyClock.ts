import { lifecycle } from '@/native/lifecycle';

/** What two clocks may differ by, and what nobody misses in a run. */
const JUMP_MS = 2000;

/** How often the app has left the front. */
let leaves = 0;
lifecycle.subscribe((state) => {
  if (state !== 'active') leaves += 1;
});

/**
 * The time, for measuring a run: when the phone's clock is set back or forward, this one goes on from where it was. `since`
 * is the latest moment that a run kept on the device knows of.
 */
export function createSteadyClock(since = 0): () => number {
  let latest = since;
  let ahead = 0;
  let before: { wall: number; steady: number; leaves: number } | undefined;
  return () => {
    const read = { wall: Date.now(), steady: performance.now(), leaves };
    // The steady one rests while the phone sleeps, and then only the phone's clock knows how long that was.
    if (before?.leaves === leaves && lifecycle.current() === 'active') {
      const jump = read.wall - before.wall - (read.steady - before.steady);
      if (jump > JUMP_MS) ahead -= jump;
    }
    before = read;
    if (read.wall + ahead < latest) ahead = latest - read.wall;
    latest = read.wall + ahead;
    return latest;
  };
}
