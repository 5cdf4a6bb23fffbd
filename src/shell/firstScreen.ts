import { runWhenIdle } from '@/native/idle';

/** After this time the app starts the rest all the same. */
const LONGEST_WAIT_MS = 1_500;

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

let loading: Promise<void> = Promise.resolve();

/** For the screen on which the app opens: what it waits for has the line and the processor to itself. Never rejects. */
export function loadsFirst(load: Promise<void>): void {
  loading = load;
}

/** Runs `task` once the first screen is drawn with what it shows. Gives a function that cancels it. */
export function runAfterFirstScreen(task: () => void): () => void {
  let isWanted = true;
  const start = async () => {
    await Promise.race([loading, wait(LONGEST_WAIT_MS)]);
    if (isWanted) cancel = runWhenIdle(task);
  };
  let cancel = runWhenIdle(() => void start());
  return () => {
    isWanted = false;
    cancel();
  };
}
