export interface NotificationChannel {
  id: string;
  /** Stands in the phone's settings. */
  name: string;
  /** "default", or a sound that the app brings. */
  sound: string;
}

export interface ConversationLine {
  text: string;
  /** Epoch milliseconds. */
  timestamp: number;
  senderName: string;
  avatarUrl?: string;
}

export interface LocalNotification {
  /** One that shows under the same id is replaced. Without an id it is a further one. */
  id?: string;
  title?: string;
  body?: string;
  /** In place of title and body: what was said in a conversation, oldest first. */
  conversation?: readonly ConversationLine[];
  /** Comes back with whatever happens to the notification. */
  data: Readonly<Record<string, unknown>>;
  channelId: string;
  /** The phone puts those of a group together. */
  group?: string;
  /** Stands for its group, and makes itself heard only the first time. */
  isSummary?: boolean;
}

export interface ShownNotification {
  id: string;
  data: Readonly<Record<string, unknown>>;
  group?: string;
}

export interface NotificationEvent {
  type: 'pressed' | 'dismissed';
  notification: ShownNotification;
}

/** Notifications that the app shows itself. A press on one always opens the app. */
export interface LocalNotifications {
  /** Makes the channel known, or gives it another name. */
  createChannel(channel: NotificationChannel): Promise<void>;
  /** Rejects when it can't be shown. */
  display(notification: LocalNotification): Promise<void>;
  cancel(id: string): Promise<void>;
  /** Also those that the push service has shown. */
  cancelAll(): Promise<void>;
  listDisplayed(): Promise<ShownNotification[]>;
  /** What happens to them while the app is in front. */
  onEvent(listener: (event: NotificationEvent) => void): () => void;
  /** For what happens otherwise, also without a screen. Said before any screen exists. */
  handleInBackground(handle: (event: NotificationEvent) => Promise<void>): void;
  /** The one whose press has started the app, or brought it to the front. It is given once. */
  takeInitial(): Promise<ShownNotification | null>;
}
