import { getIsOnline } from '@/core/connectivity';
import { onOutboxReloaded } from '@/core/queue/store';
import { getActiveViewerScope } from '@/core/session/viewer';
import { runWhenIdle } from '@/native/idle';

import { useCoachingStore } from './store';

/** Until then the first screen has the line for itself. */
const LATER_MS = 10_000;
let askedFor = '';

/** Many train where there is no reception. So the phone gets what coaches and their clients need there with each start. */
async function getReadyForTheGym(): Promise<void> {
  const viewer = getActiveViewerScope();
  if (viewer === 'anonymous' || viewer === askedFor || !getIsOnline()) return;
  askedFor = viewer;
  const store = useCoachingStore.getState;
  await Promise.all([store().loadMyCoachProfile(), store().loadMyCoaches()]);
  if (getActiveViewerScope() !== viewer) return;
  const { myCoachProfile, myCoaches } = store();
  if (myCoachProfile) {
    await Promise.all([store().loadCoachSessions(), store().loadClients(), store().loadMyPlans()]);
    void store().keepExercises();
  }
  if (myCoaches.some(({ status }) => status === 'active')) {
    await Promise.all([store().loadMySessions(), store().loadActivePlan()]);
  }
}

onOutboxReloaded(() => void setTimeout(() => runWhenIdle(() => void getReadyForTheGym()), LATER_MS));
