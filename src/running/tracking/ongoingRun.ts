import { registerAccountReset } from '@/core/session/viewer';
import { keepAwake } from '@/native/keepAwake';

import type { LiveSession } from './liveSession';

/**
 * A phone can take the window from an app in the background, above all when somebody clears the list of open apps. The
 * app itself lives on for as long as it follows a run: then the run waits here for its next screen.
 */
let ongoing: { session: LiveSession; end(): void } | undefined;

export const findOngoingRun = (): LiveSession | undefined => ongoing?.session;

/** For the screen that shows the run. Gives what its closing calls. */
export function openRun(session: LiveSession): () => void {
  const mayGoDark = keepAwake();
  const end = ongoing?.session === session ? ongoing.end : session.getState().open();
  ongoing = undefined;
  return () => {
    mayGoDark();
    if (!session.getState().goesOnWithoutScreen()) return end();
    ongoing = { session, end };
  };
}

registerAccountReset(() => {
  ongoing?.end();
  ongoing = undefined;
});
