import type { RunWhenIdle } from './types';

/** A device that is never idle runs the task all the same after this time. */
const LONGEST_WAIT_MS = 3000;
/** For the browsers that don't tell when they are idle. */
const USUAL_WAIT_MS = 300;

// Phones and browsers share this one: React Native has the browser's function.
export const runWhenIdle = ((task: () => void) => {
  if (typeof requestIdleCallback === 'undefined') {
    const timer = setTimeout(task, USUAL_WAIT_MS);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(() => task(), { timeout: LONGEST_WAIT_MS });
  return () => cancelIdleCallback(handle);
}) satisfies RunWhenIdle;
