import { AndroidStyle, type DisplayedNotification } from 'react-native-notify-kit';

import { asMarkup, findNotifyKit, SMALL_ICON } from '../notifyKit';
import { idWithNumber } from './serviceNotification';
import type { RunNotification } from './types';

/** The phone ends a run's own notification with the run. A forgotten one, shown a moment too late, ends by itself. */
const FORGOTTEN_AFTER_MS = 10 * 60_000;

/** The location service has a channel for each task, named after it. */
const isOfLocationService = ({ notification }: DisplayedNotification) =>
  /:trenix-live-run-location$/.test(notification.android?.channelId ?? '');

/**
 * Android shows a notification as long as the location service runs, whose text never changes. This one takes its place:
 * the runner sees one notification, and it goes when the service ends.
 */
export const runNotification: RunNotification = {
  async update(title, body, elapsedS, isRunning) {
    const kit = findNotifyKit();
    const service = (await kit?.getDisplayedNotifications())?.find(isOfLocationService);
    if (!kit || !service?.id) return false;
    await kit.displayNotification({
      id: /^\d+$/.test(service.id) ? idWithNumber(Number(service.id)) : service.id,
      title: asMarkup(title),
      body: asMarkup(body),
      android: {
        channelId: service.notification.android!.channelId!,
        smallIcon: SMALL_ICON,
        style: { type: AndroidStyle.BIGTEXT, text: asMarkup(body) },
        ongoing: true,
        onlyAlertOnce: true,
        // The phone counts on by itself.
        showChronometer: isRunning,
        timestamp: Date.now() - elapsedS * 1000,
        timeoutAfter: FORGOTTEN_AFTER_MS,
      },
    });
    return true;
  },
};
