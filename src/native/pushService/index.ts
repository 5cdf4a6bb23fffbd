import { NativeModule, requireOptionalNativeModule } from 'expo';
import { AppRegistry } from 'react-native';

import type { PushMessage, PushService } from './types';

type Events = {
  token(event: { token: string }): void;
  message(message: PushMessage): void;
  opened(message: PushMessage): void;
};
declare class PhonePushService extends NativeModule<Events> {
  getToken(): Promise<string>;
  deleteToken(): Promise<void>;
  takeInitial(): Promise<PushMessage | null>;
}

/** The app's own module. To a build without it nothing is pushed. */
const phone = requireOptionalNativeModule<PhonePushService>('AndroidPushService');

/** Under this name the module starts what handles a message without a screen. */
const BACKGROUND_TASK = 'AndroidPushServiceMessage';

const listen = <Name extends keyof Events>(name: Name, listener: Events[Name]) => {
  const subscription = phone?.addListener(name, listener);
  return () => subscription?.remove();
};

export const pushService = {
  getToken: async (server) => (await phone?.getToken()) ?? null,
  deleteToken: async () => phone?.deleteToken(),
  onTokenRefresh: (listener) => listen('token', ({ token }) => listener(token)),
  onMessage: (listener) => listen('message', listener),
  handleInBackground: (handle) => AppRegistry.registerHeadlessTask(BACKGROUND_TASK, () => handle),
  onOpened: (listener) => listen('opened', listener),
  takeInitial: async () => (await phone?.takeInitial()) ?? null,
} satisfies PushService;
