/*
 * Turns each failed entry of the saveLater queue into a notice that names the day and distance of
 * its run.
 */
import { kilometres, shortDay } from '@/core/format';
import { useFailedActions } from '@/core/queue/state';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { saveLater, type RunAside } from './saveLater';

/** Runs that were put aside and that the server didn't take. */
export const RefusedRuns = () =>
  useFailedActions(saveLater.kind).map((entry) => {
    // The cast relies on the filter above: entries of this kind carry a RunAside as payload.
    const { date, distance_m, run_type } = (entry.payload as RunAside).request;
    const kind = run_type === 'walk' ? 'walk' : 'run';
    const text = `Your ${kind} of ${shortDay(date)}, ${kilometres(distance_m)}, isn't saved yet.`;
    return <FailedNotice key={entry.id} entry={entry} text={text} />;
  });
