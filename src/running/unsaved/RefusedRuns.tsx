import { shortDate } from '@/core/format';
import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/FailedNotice';

import { saveLater, type RunAside } from './saveLater';

/** Runs that were put aside and that the server didn't take. */
export const RefusedRuns = () =>
  useFailedActions(saveLater.kind).map((entry) => {
    const { date, distance_m, run_type } = (entry.payload as RunAside).request;
    const kind = run_type === 'walk' ? 'walk' : 'run';
    const text = `Your ${kind} of ${shortDate(date)}, ${(distance_m / 1000).toFixed(2)} km, isn't saved yet.`;
    return <FailedNotice key={entry.id} entry={entry} text={text} />;
  });
