const STEP_MS = 500;

/**
 * A time limit for an answer, in which only the time counts that the app was awake: while it sleeps it hears no answer
 * either, and on waking its timers would be quicker than the answer that waits there. Gives the function that ends it.
 */
export function afterWaking(ms: number, giveUp: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = (left: number) => {
    timer = setTimeout(() => (left > STEP_MS ? wait(left - STEP_MS) : giveUp()), Math.min(left, STEP_MS));
  };
  wait(ms);
  return () => clearTimeout(timer);
}
