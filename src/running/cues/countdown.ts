import { lifecycle } from '@/native/lifecycle';

import type { Voice } from './voice';

interface CountdownEvents {
  /** The number is being said now: show it. */
  onCount(seconds: number): void;
  /** "Go!" is being said now: the run begins. */
  onGo(): void;
}

/**
 * Counts from `seconds` down to "Go!", one number a second; from 0 the run begins at once, and so it does when the app
 * leaves the front: whoever locks the phone is on their way, and no timer would end the countdown. What it gives stops it:
 * then nothing is called any more, whatever is still being said.
 */
export function startCountdown({ speak }: Pick<Voice, 'speak'>, seconds: number, events: CountdownEvents): () => void {
  let left = seconds;
  let isOver = false;
  const say = (text: string, onBegun: () => void) => speak(text, () => !isOver && onBegun());
  const stop = () => {
    isOver = true;
    clearInterval(timer);
    stopFollowing();
  };
  const go = () => {
    stop();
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
  const stopFollowing = lifecycle.subscribe((state) => {
    if (state === 'active') return;
    if (left > 0) speak('Go!');
    go();
  });
  if (seconds > 0) count();
  else go();
  return stop;
}
