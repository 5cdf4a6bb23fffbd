import { useEffect, useState } from 'react';

/** Longer than the pause between the two taps of a double tap. */
export const DOUBLE_TAP_MS = 400;

/**
 * True for a moment after `layout` has become another one. Whoever taps twice would then hit what has come in the place
 * of what they meant, so it belongs in a `StillView`.
 */
export function useIsSettling(layout: string | number | boolean | undefined): boolean {
  const [state, setState] = useState({ layout, isSettling: false });
  if (state.layout !== layout) setState({ layout, isSettling: true });
  useEffect(() => {
    if (!state.isSettling) return;
    const timer = setTimeout(() => setState({ ...state, isSettling: false }), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [state]);
  return state.isSettling;
}
