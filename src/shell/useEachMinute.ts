import { useSyncExternalStore } from 'react';

/** A long list has many of them, and one timer is enough. */
const followers = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

function everyMinute(onChange: () => void) {
  followers.add(onChange);
  timer ??= setInterval(() => followers.forEach((follow) => follow()), 60_000);
  return () => {
    followers.delete(onChange);
    if (followers.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}

/** For words that change while they are read, such as "5m" or "Today". Draws again only when they do. */
export const useEachMinute = (words: () => string): string => useSyncExternalStore(everyMinute, words, words);
