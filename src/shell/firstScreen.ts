import { runWhenIdle } from '@/native/idle';

/** After this time the app starts the rest all the same. */
const LONGEST_WAIT_MS = 1_500;

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

const loads = new Set<Promise<unknown>>();
/** What has come may ask for more: a screen's code for its data. */
const PAUSE_MS = 50;

/** For the screen on which the app opens: what it waits for has the line and the processor to itself. */
export function loadsFirst(load: Promise<unknown>): void {
  const over = () => void loads.delete(load);
  loads.add(load);
  load.then(over, over);
}

/** Ends the wait for `firstScreenDrawn`. */
export let noteFirstScreen = () => {};
export const firstScreenDrawn = new Promise<void>((resolve) => (noteFirstScreen = resolve));

async function untilLoaded(): Promise<void> {
  while (loads.size > 0) {
    await Promise.allSettled(loads);
    await wait(PAUSE_MS);
  }
}

/** Runs `task` once the first screen is drawn with what it shows. Gives a function that cancels it. */
export function runAfterFirstScreen(task: () => void): () => void {
  let isWanted = true;
  const start = async () => {
    await Promise.race([untilLoaded(), wait(LONGEST_WAIT_MS)]);
    if (isWanted) cancel = runWhenIdle(task);
  };
  let cancel = runWhenIdle(() => void start());
  return () => {
    isWanted = false;
    cancel();
  };
}
