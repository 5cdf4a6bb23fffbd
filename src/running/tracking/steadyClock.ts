import { lifecycle } from '@/native/lifecycle';

// Two clocks are at hand. The phone's own may be set back or forward at any moment. The other one, which only measures, is
// never set, but rests on many devices while they sleep. They sleep only while the app isn't in front: so there the phone's
// clock counts, and in front the other one.
const read = () => ({ wall: Date.now(), steady: performance.now(), isInFront: lifecycle.current() === 'active' });

let before = read();
let passedMs = 0;

/** How much time has passed since the app's start. */
function measure(): number {
  const now = read();
  const steady = now.steady - before.steady;
  const mayHaveSlept = !before.isInFront || !now.isInFront;
  passedMs += mayHaveSlept ? Math.max(steady, now.wall - before.wall) : steady;
  before = now;
  return Math.round(passedMs);
}
// So that no stretch between two readings lies on both sides.
lifecycle.subscribe(measure);

/**
 * The time, for measuring a run: when the phone's clock is set back or forward, this one goes on from where it was. `since`
 * is the latest moment that a run kept on the device knows of.
 */
export function createSteadyClock(since = 0): () => number {
  const begun = Math.max(Date.now(), since) - measure();
  return () => begun + measure();
}
