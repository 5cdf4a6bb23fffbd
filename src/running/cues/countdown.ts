import type { Voice } from './voice';

interface CountdownEvents {
  /** The number is being said now: show it. */
  onCount(seconds: number): void;
  /** "Go!" is being said now: the run begins. */
  onGo(): void;
}

/**
 * Counts from `seconds` down to "Go!", one number a second; from 0 the run begins at once. What it gives stops it: then
 * nothing is called any more, whatever is still being said.
 */
export function startCountdown({ speak }: Pick<Voice, 'speak'>, seconds: number, events: CountdownEvents): () => void {
  let left = seconds;
  let isOver = false;
  const say = (text: string, onBegun: () => void) => speak(text, () => !isOver && onBegun());
  const go = () => {
    isOver = true;
    events.onGo();
  };
  const count = () => {
    const number = left;
    if (number > 0) return say(String(number), () => events.onCount(number));
    clearInterval(timer);
    say('Go!', go);
  };
  const timer = setInterval(() => {
    left -= 1;
    count();
  }, 1000);
  if (seconds > 0) count();
  else {
    clearInterval(timer);
    go();
  }
  return () => {
    isOver = true;
    clearInterval(timer);
  };
}
