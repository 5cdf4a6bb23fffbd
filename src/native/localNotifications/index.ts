import notifee, { AndroidImportance } from 'react-native-notify-kit';

import { findNotifyKit } from '../notifyKit';
import { fromLibrary, isOfApp, readEvent, toLibrary } from './toLibrary';
import type { LocalNotifications } from './types';

export const localNotifications = {
  createChannel: async (channel) =>
    void (await findNotifyKit()?.createChannel({ ...channel, importance: AndroidImportance.HIGH })),
  async display(notification) {
    const kit = findNotifyKit();
    if (!kit) throw new Error('This build of the app shows no notifications');
    await kit.displayNotification(toLibrary(notification));
  },
  cancel: async (id) => findNotifyKit()?.cancelNotification(id),
  cancelAll: async () => findNotifyKit()?.cancelAllNotifications(),
  async listDisplayed() {
    const shown = (await findNotifyKit()?.getDisplayedNotifications()) ?? [];
    return shown.map(({ notification }) => fromLibrary(notification));
  },
  onEvent: (listener) =>
    findNotifyKit()?.onForegroundEvent((event) => {
      const known = readEvent(event);
      if (known) listener(known);
    }) ?? (() => {}),
  // Only remembered for now: at the start of the app its native halves may not be there yet.
  handleInBackground: (handle) =>
    notifee.onBackgroundEvent(async (event) => {
      const known = readEvent(event);
      if (known) await handle(known);
    }),
  async takeInitial() {
    const initial = await findNotifyKit()?.getInitialNotification();
    // Without an action it is no press: Android names the notification that first opened the window again each time the
    // window is made anew, days later too.
    return initial?.pressAction && isOfApp(initial.notification) ? fromLibrary(initial.notification) : null;
  },
} satisfies LocalNotifications;
