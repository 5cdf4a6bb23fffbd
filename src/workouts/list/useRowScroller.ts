import { useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

/**
 * For a scroller inside a row. The list uses its rows again for other items, and each of them finds the scroller at
 * `start`. Keep in `offsetRef` where it has been scrolled to.
 */
export function useRowScroller(itemId: string | undefined, start = 0) {
  const scroller = useRef<ScrollView>(null);
  const offsetRef = useRef(start);
  const shownId = useRef(itemId);
  useEffect(() => {
    if (shownId.current === itemId) return;
    shownId.current = itemId;
    if (offsetRef.current !== start) scroller.current?.scrollTo({ x: start, animated: false });
  }, [itemId, start]);
  return { scroller, offsetRef };
}
