import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { countThread, type CommentThread } from './threads';

/**
 * How many comments there are, replies included. While only a part of them is on the phone, it goes by what the caller
 * knew at the opening and by what was written and deleted since.
 */
export function useCommentCount(thread: CommentThread, initialCount: number, onChange?: (count: number) => void) {
  const [expected, setExpected] = useState(initialCount);
  const loaded = countThread(thread);
  const isWhole = thread.answer === 'fresh' && !thread.refreshing && thread.nextPage === null;
  if (isWhole && expected !== loaded) setExpected(loaded);
  const count = Math.max(0, expected, loaded);

  const reported = useRef(initialCount);
  const report = useEffectEvent(() => onChange?.(count));
  useEffect(() => {
    if (count === reported.current) return;
    reported.current = count;
    report();
  }, [count]);

  return { count, addToCount: (change: number) => setExpected((before) => before + change) };
}
