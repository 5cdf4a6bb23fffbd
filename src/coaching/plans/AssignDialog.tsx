/*
 * Confirms and then assigns a plan to a client through the coaching store. The promise of that
 * call is returned to ConfirmCard, and onAssigned follows only when it resolves; after a rejection
 * it is skipped. The dialog keeps no state itself.
 */
import type { CoachingPlan } from '../planRecords';
import { useCoachingStore } from '../store';
import { ConfirmCard } from '../widgets/ConfirmCard';

export interface AssignDialogProps {
  plan: CoachingPlan;
  clientId: number;
  clientName: string;
  onClose(): void;
  onAssigned(): void;
}

/** Asks before a client's plan is replaced. */
export function AssignDialog({ plan, clientId, clientName, onClose, onAssigned }: AssignDialogProps) {
  const assignPlan = useCoachingStore((store) => store.assignPlan);
  return (
    <ConfirmCard
      title="Assign plan"
      message={`Assign "${plan.title}" to @${clientName}? Any active plan will be replaced.`}
      action="Assign"
      onConfirm={() => assignPlan(plan.id, clientId).then(onAssigned)}
      failure="Could not assign plan."
      onClose={onClose}
    />
  );
}
