import { client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';

import { coachProfileFrom } from '../records';
import { changeKept } from './sources';
import type { CoachingState } from './types';

interface CoachModeChange {
  /** Whether new clients may come. */
  desired: boolean;
  baseline: boolean;
}

export const queueCoachMode = defineAction<CoachModeChange, CoachingState, object>('coaching.coach-mode', {
  strategy: 'toggle',
  dedupeKey: () => 'coaching.coach-mode',
  change: (shown, { desired }) => ({
    ...shown,
    myCoachProfile: shown.myCoachProfile && { ...shown.myCoachProfile, isAcceptingClients: desired },
  }),
  reconcile: (saved, answer) => ({ ...saved, myCoachProfile: coachProfileFrom(answer) }),
  async send({ desired }, isCurrent) {
    const { data } = await client.post<object>('/api/coaching/toggle-coach-mode/', { is_accepting_clients: desired });
    if (isCurrent()) await changeKept('myCoachProfile', () => coachProfileFrom(data));
    return data;
  },
});
