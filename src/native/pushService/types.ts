/** What the server tells one installation of the app, whether or not it is open. */
export interface PushMessage {
  /** Names this delivery; a push service may leave it out. */
  messageId?: string;
  data: Readonly<Record<string, unknown>>;
  /** What the push service shows by itself while the app isn't in front. */
  notification?: { title?: string; body?: string };
}

export interface PushService {
  /**
   * What the server reaches this installation by, a secret; null where nothing can arrive. `server` is its address: a
   * browser keeps a line to it.
   */
  getToken(server: string): Promise<string | null>;
  /** Nothing arrives by the former token any more. */
  deleteToken(): Promise<void>;
  onTokenRefresh(listener: (token: string) => void): () => void;
  /** Messages that arrive while the app is in front. */
  onMessage(listener: (message: PushMessage) => void): () => void;
  /** For the other ones. The phone may start the app for one of them alone, so this is said before any screen exists. */
  handleInBackground(handle: (message: PushMessage) => Promise<void>): void;
  /** A press on a notification that the push service has shown. */
  onOpened(listener: (message: PushMessage) => void): () => void;
  /** The one whose press has started the app. It is given once. */
  takeInitial(): Promise<PushMessage | null>;
}
