import { runWhenIdle } from '@/native/idle';

const INPUTS = ['pointerdown', 'pointermove', 'touchmove', 'wheel', 'keydown'];
const QUIET_MS = 500;

/** Waits until nobody has touched the page for a moment and the device has nothing else to do. */
export function untilQuiet(): Promise<void> {
  return new Promise((resolve) => {
    const listening = new AbortController();
    let touchedAt = performance.now();
    // Many a second come from a swipe, so each is only noted.
    const note = () => void (touchedAt = performance.now());
    const look = () => {
      const seen = touchedAt;
      const rest = seen + QUIET_MS - performance.now();
      if (rest > 0) setTimeout(look, rest);
      else runWhenIdle(() => (touchedAt === seen ? end() : look()));
    };
    const end = () => {
      listening.abort();
      resolve();
    };
    const options = { capture: true, passive: true, signal: listening.signal };
    for (const input of INPUTS) addEventListener(input, note, options);
    look();
  });
}
