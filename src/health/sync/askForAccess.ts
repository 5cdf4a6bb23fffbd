import { lifecycle } from '@/native/lifecycle';
import { phoneSettings } from '@/native/phoneSettings';

import { checkConnected, connectHealth } from './platform';

/** After a return to the app, the platform needs a moment until it tells what was allowed. */
const SETTLING_MS = 400;

/** Resolves with what `ask` answers, if it does, or with what a return to the app shows: none is believed after `looks`. */
function waitForAccess(ask: () => Promise<boolean | void>, looks: number): Promise<boolean> {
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
      if (hasAccess || failedChecks === looks) finish(hasAccess);
    };
    const stopListening = lifecycle.subscribe((state) => {
      if (state === 'active') setTimeout(() => void check(), SETTLING_MS);
    });
    ask().then(
      (answer) => answer !== undefined && finish(answer),
      () => finish(false),
    );
  });
}

/** Asks the person for access to the health platform. Some phones never tell when its screen is closed. */
export const askForAccess = (): Promise<boolean> => waitForAccess(connectHealth, 2);

/** For whoever is no longer asked: opens the platform's own settings. */
export const allowInSettings = (): Promise<boolean> => waitForAccess(async () => phoneSettings?.openForHealth(), 1);
