import { useEffect, useState } from 'react';

const MINUTE_MS = 60_000;

/** The time, which goes on with each minute less until the next of these ends, and when that has come. */
export function useClock(ends: readonly number[]): number {
  const [now, setNow] = useState(Date.now);
  const next = Math.min(...ends.filter((end) => end > now));
  useEffect(() => {
    if (next === Infinity) return;
    const left = Math.max(0, next - Date.now());
    const timer = setTimeout(() => setNow(Date.now()), (left % MINUTE_MS) + 50);
    return () => clearTimeout(timer);
  }, [next, now]);
  return now;
}

export const minutesLeft = (end: number, now: number): number => Math.max(0, Math.ceil((end - now) / MINUTE_MS)) || 0;
