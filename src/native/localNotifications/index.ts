import { NativeModule, requireOptionalNativeModule } from 'expo';
import { AppRegistry } from 'react-native';

import type {
  LocalNotification,
  LocalNotifications,
  NotificationChannel,
  NotificationEvent,
  ShownNotification,
} from './types';

declare class PhoneNotifications extends NativeModule<{ event(event: NotificationEvent): void }> {
  createChannel(channel: NotificationChannel & { importance: 'high' }): Promise<void>;
  display(notification: LocalNotification & { smallIcon: string; ownName: string }): Promise<void>;
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;
  listDisplayed(): Promise<ShownNotification[]>;
  takeInitial(): Promise<ShownNotification | null>;
}

/** The app's own module, which a build may lack. */
const phone = requireOptionalNativeModule<PhoneNotifications>('AndroidLocalNotifications');

/** Under this name the module starts what handles an event without a screen. */
const BACKGROUND_TASK = 'AndroidLocalNotificationsEvent';

/** What every notification of the app looks like. */
const LOOK = { smallIcon: 'notification_icon', ownName: 'You' };

export const localNotifications = {
  createChannel: async (channel) => phone?.createChannel({ ...channel, importance: 'high' }),
  async display(notification) {
    if (!phone) throw new Error('This build of the app shows no notifications');
    await phone.display({ ...notification, ...LOOK });
  },
  cancel: async (id) => phone?.cancel(id),
  cancelAll: async () => phone?.cancelAll(),
  listDisplayed: async () => (await phone?.listDisplayed()) ?? [],
  onEvent(listener) {
    const subscription = phone?.addListener('event', listener);
    return () => subscription?.remove();
  },
  handleInBackground: (handle) => AppRegistry.registerHeadlessTask(BACKGROUND_TASK, () => handle),
  takeInitial: async () => (await phone?.takeInitial()) ?? null,
} satisfies LocalNotifications;
