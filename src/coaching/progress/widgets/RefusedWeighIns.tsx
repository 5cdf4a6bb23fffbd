/*
 * Lists a notice for each weigh-in whose queued save has failed, naming its weight and day. With
 * no failures the array is empty and nothing is drawn.
 */
import { bodyWeight, shortDay } from '@/core/format';
import { useFailedActions } from '@/core/queue/state';
import { queueWeighIn, type WeighIn } from '@/nutrition/sync/weighIns';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

/** Of any day. */
export const RefusedWeighIns = () =>
  useFailedActions(queueWeighIn.kind).map((entry) => {
    // The queue's payload is cast here, which holds because only entries of the weigh-in kind were
    // asked for.
    const { date, weightKg } = entry.payload as WeighIn;
    const text = `${bodyWeight(weightKg)} on ${shortDay(date)} isn't saved yet.`;
    return <FailedNotice key={entry.id} entry={entry} text={text} />;
  });
