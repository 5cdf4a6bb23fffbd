import { useCallback, useInsertionEffect, useRef } from 'react';

/** Stays the same function and does what `handler` does now: a `memo` below isn't drawn again for a new closure. */
export function useHandler<Values extends unknown[]>(
  handler: (...values: Values) => void,
): (...values: Values) => void {
  const latest = useRef(handler);
  useInsertionEffect(() => {
    latest.current = handler;
  });
  return useCallback((...values: Values) => latest.current(...values), []);
}
