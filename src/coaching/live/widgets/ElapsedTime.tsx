import { useEachSecond } from '@/shell/useEachSecond';
import { AppText } from '@/shell/widgets/AppText';

import { formatElapsed, secondsBetween } from '../texts';

/** How long the session has been going on, by the phone's clock. */
export function ElapsedTime({ startedAt }: { startedAt: string }) {
  const time = useEachSecond(Date.parse(startedAt), () => formatElapsed(secondsBetween(startedAt, Date.now())));
  return (
    <AppText type="figureS" color="accent" role="timer" aria-label={`Elapsed time ${time}`}>
      {time}
    </AppText>
  );
}
