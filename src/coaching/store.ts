import { createAccountStore } from '@/core/accountStore';

import { createAnswers, noAnswers } from './sync/answers';
import { createLinks } from './sync/links';
import { createPlans } from './sync/plans';
import { progressActions } from './sync/progress';
import { createSessions } from './sync/sessions';
import type { CoachingActions, CoachingState } from './sync/types';

/** Who coaches whom, with their plans and appointments. One person can be a coach and a client. */
export const useCoachingStore = createAccountStore<CoachingState, CoachingActions>(noAnswers, (access) => {
  const answers = createAnswers(access);
  const { load } = answers;
  return {
    loadMyCoachProfile: () => load('myCoachProfile'),
    loadClients: () => load('clients'),
    loadMyCoaches: () => load('myCoaches'),
    loadMyPlans: () => load('myPlans'),
    loadActivePlan: () => load('activePlan'),
    loadMyCoachNotes: () => load('myCoachNotes'),
    loadCoachSessions: () => load('coachSessions'),
    loadMySessions: () => load('mySessions'),
    ...createLinks(access, answers),
    ...createPlans(access, answers),
    ...createSessions(access, answers),
    ...progressActions,
  };
});
