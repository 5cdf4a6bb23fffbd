import { useSyncExternalStore } from 'react';

function everyMinute(onChange: () => void) {
  const timer = setInterval(onChange, 60_000);
  return () => clearInterval(timer);
}

/** For words that change while they are read, such as "5m" or "Today". Draws again only when they do. */
export const useEachMinute = (words: () => string): string => useSyncExternalStore(everyMinute, words, words);
