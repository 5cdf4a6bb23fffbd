import { useCallback, useSyncExternalStore } from 'react';

import { lifecycle } from '@/native/lifecycle';

/**
 * What `read` makes of the time, drawn again with each full second since `start` (epoch milliseconds): at the clock's own
 * seconds one would be skipped now and then. The clock decides, so that no sleep of the phone can make it wrong.
 */
export function useEachSecond<Shown extends string | number>(start: number, read: () => Shown): Shown {
  const subscribe = useCallback(
    (tell: () => void) => {
      let timer: ReturnType<typeof setTimeout>;
      const tick = () => {
        clearTimeout(timer);
        tell();
        timer = setTimeout(tick, 1000 - ((Date.now() - start) % 1000));
      };
      tick();
      const stopWatching = lifecycle.subscribe((state) => state === 'active' && tick());
      return () => {
        clearTimeout(timer);
        stopWatching();
      };
    },
    [start],
  );
  return useSyncExternalStore(subscribe, read);
}
