import { useSyncExternalStore } from 'react';

import { lifecycle } from '@/native/lifecycle';

/** A long list has many of them, and one timer is enough. */
const followers = new Set<() => void>();
let stop: (() => void) | undefined;

function start() {
  const tell = () => followers.forEach((follow) => follow());
  const timer = setInterval(tell, 60_000);
  // The timer rests while the app does.
  const stopListening = lifecycle.subscribe(tell);
  return () => {
    clearInterval(timer);
    stopListening();
  };
}

function everyMinute(onChange: () => void) {
  followers.add(onChange);
  stop ??= start();
  return () => {
    followers.delete(onChange);
    if (followers.size > 0) return;
    stop?.();
    stop = undefined;
  };
}

/** For words that change while they are read, such as "5m" or "Today". Draws again only when they do. */
export const useEachMinute = (words: () => string): string => useSyncExternalStore(everyMinute, words, words);
