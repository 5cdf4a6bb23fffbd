import { runWhenIdle } from '@/native/idle';

const INPUTS = ['pointerdown', 'pointermove', 'touchmove', 'wheel', 'keydown'];
const QUIET_MS = 500;

/** Waits until nobody has touched the page for a moment and the device has nothing else to do. */
export function untilQuiet(): Promise<void> {
  return new Promise((resolve) => {
    const listening = new AbortController();
    const end = () => {
      listening.abort();
      resolve();
    };
    let cancel = () => {};
    const startAgain = () => {
      cancel();
      const timer = setTimeout(() => (cancel = runWhenIdle(end)), QUIET_MS);
      cancel = () => clearTimeout(timer);
    };
    const options = { capture: true, passive: true, signal: listening.signal };
    for (const input of INPUTS) addEventListener(input, startAgain, options);
    startAgain();
  });
}
