import { lifecycle } from '@/native/lifecycle';
import { localNotifications } from '@/native/localNotifications';
import { pushService } from '@/native/pushService';

import { isMessagePush } from './pushData';

/** The first screen doesn't wait for it. */
const load = () => import('./messageNotifications');

/** For what the phone hands over while the app is hidden or closed: it runs before any screen exists, and often without. */
export function registerBackgroundPushHandlers(): void {
  pushService.handleInBackground(async ({ data }) => {
    // The push service has shown the others itself.
    if (!isMessagePush(data)) return;
    const { acknowledgeMessageNotificationHandled, displayMessageNotification } = await load();
    // What comes to an app in front is shown from there.
    if (lifecycle.current() === 'active') await acknowledgeMessageNotificationHandled(data);
    else await displayMessageNotification(data);
  });
  localNotifications.handleInBackground(async (event) =>
    (await load()).handleMessageNotificationBackgroundEvent(event),
  );
}
