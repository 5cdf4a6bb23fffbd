import { lifecycle } from '@/native/lifecycle';

import { checkConnected, connectHealth } from './platform';

/** After a return to the app, the platform needs a moment until it tells what was allowed. */
const SETTLING_MS = 400;
const MAX_CHECKS = 2;

/**
 * Asks the person for access to the health platform. Some phones never tell when its screen is closed, so each return to
 * the app counts as well: there is access then, or there is none at the second look.
 */
export function askForAccess(): Promise<boolean> {
  return new Promise((resolve) => {
    let isDone = false;
    let failedChecks = 0;
    const finish = (hasAccess: boolean) => {
      isDone = true;
      stopListening();
      resolve(hasAccess);
    };
    const check = async () => {
      if (isDone) return;
      const hasAccess = await checkConnected();
      if (isDone) return;
      if (!hasAccess) failedChecks += 1;
      if (hasAccess || failedChecks === MAX_CHECKS) finish(hasAccess);
    };
    const stopListening = lifecycle.subscribe((state) => {
      if (state === 'active') setTimeout(() => void check(), SETTLING_MS);
    });
    void connectHealth().then(finish);
  });
}
