// Takes the facility's place in all unit tests.
import type { PushMessage, PushService } from './types';

type Listener<Value> = (value: Value) => void;
const messageListeners = new Set<Listener<PushMessage>>();
const openedListeners = new Set<Listener<PushMessage>>();
const tokenListeners = new Set<Listener<string>>();

const listenIn =
  <Value>(listeners: Set<Listener<Value>>) =>
  (listener: Listener<Value>) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
const tell =
  <Value>(listeners: Set<Listener<Value>>) =>
  (value: Value) => {
    for (const listener of [...listeners]) listener(value);
  };

let handle: ((message: PushMessage) => Promise<void>) | undefined;

/** What the phone's push service does. */
export const playedPushService = {
  token: 'a token' as string | null,
  initial: null as PushMessage | null,
  pushInFront: tell(messageListeners),
  pushInBackground: async (message: PushMessage) => handle?.(message),
  open: tell(openedListeners),
  renewToken: tell(tokenListeners),
};

export const pushService = {
  getToken: async () => playedPushService.token,
  deleteToken: async () => {
    playedPushService.token = null;
  },
  onTokenRefresh: listenIn(tokenListeners),
  onMessage: listenIn(messageListeners),
  handleInBackground(handler) {
    handle = handler;
  },
  onOpened: listenIn(openedListeners),
  async takeInitial() {
    const { initial } = playedPushService;
    playedPushService.initial = null;
    return initial;
  },
} satisfies PushService;
