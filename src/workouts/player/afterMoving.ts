import { runWhenIdle } from '@/native/idle';

/** Runs `task` a moment after the screen has stopped moving. Gives a function that cancels it. */
export function afterMoving(task: () => void, delayMs: number): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = runWhenIdle(() => {
    timer = setTimeout(task, delayMs);
  });
  return () => {
    cancel();
    clearTimeout(timer);
  };
}
