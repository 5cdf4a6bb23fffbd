import { byPhoneClock, serverNow } from '@/core/api/serverClock';
import { useEachSecond } from '@/shell/useEachSecond';
import { AppText } from '@/shell/widgets/AppText';

import { formatElapsed, secondsBetween } from '../texts';

/** How long the session has been going on, also on a phone whose clock is wrong. */
export function ElapsedTime({ startedAt }: { startedAt: string }) {
  const start = byPhoneClock(Date.parse(startedAt));
  const time = useEachSecond(start, () => formatElapsed(secondsBetween(startedAt, serverNow())));
  return (
    <AppText type="figureS" color="accent" role="timer" aria-label={`Elapsed time ${time}`}>
      {time}
    </AppText>
  );
}
