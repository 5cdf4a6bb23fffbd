import type { MessageRecord } from '../messages/records';

/** What a message's row asks of its conversation. The same object at every drawing. */
export interface MessageRowActions {
  /** Shows when the message was sent, or hides it again. */
  toggleTime(messageId: string): void;
  openMenu(message: MessageRecord): void;
  reply(message: MessageRecord): void;
  retry(clientMessageId: string): void;
  showImage(uri: string): void;
  /** Null when the voice note pauses or ends. */
  activateVoice(messageId: string | null): void;
  /** A file can't be shown or played any more. */
  reload(): void;
}
