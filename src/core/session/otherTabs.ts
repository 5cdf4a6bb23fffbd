import { appHost } from '@/native/app';
import { tabs } from '@/native/tabs';

import { getActiveViewerScope, type ViewerScope } from './viewer';

const TOPIC = 'viewer';
let isFollowing = false;

/** For the tab in which somebody signed in or out. A tab that merely starts again tells nothing, so none start twice. */
export const tellOtherTabs = (scope: ViewerScope): void => tabs.tell(TOPIC, scope);

/**
 * The tabs share one session. When another one has changed the viewer, this one starts again to show theirs.
 * `afterChanges` runs a check once this tab's own changes of the session are done.
 */
export function followOtherTabs(afterChanges: (check: () => Promise<void>) => Promise<void>): void {
  if (isFollowing) return;
  isFollowing = true;
  tabs.listen(TOPIC, (scope) => {
    afterChanges(async () => {
      if (scope !== getActiveViewerScope()) await appHost.reload();
    }).catch((error: unknown) => console.warn("Could not start again for another tab's viewer", error));
  });
}
