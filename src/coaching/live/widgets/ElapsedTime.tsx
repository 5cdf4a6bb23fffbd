import { useCallback, useSyncExternalStore } from 'react';

import { lifecycle } from '@/native/lifecycle';
import { AppText } from '@/shell/widgets/AppText';

import { formatElapsed, secondsBetween } from '../texts';

/** How long the session has been going on, by the phone's clock. */
export function ElapsedTime({ startedAt }: { startedAt: string }) {
  const subscribe = useCallback(
    (tell: () => void) => {
      let timer: ReturnType<typeof setTimeout>;
      const tick = () => {
        clearTimeout(timer);
        tell();
        // At the session's own full seconds, or now and then one would be skipped.
        timer = setTimeout(tick, 1000 - ((Date.now() - Date.parse(startedAt)) % 1000));
      };
      tick();
      const stopWatching = lifecycle.subscribe((state) => state === 'active' && tick());
      return () => {
        clearTimeout(timer);
        stopWatching();
      };
    },
    [startedAt],
  );
  const time = useSyncExternalStore(subscribe, () => formatElapsed(secondsBetween(startedAt, Date.now())));
  return (
    <AppText type="figureS" color="accent" role="timer" aria-label={`Elapsed time ${time}`}>
      {time}
    </AppText>
  );
}
