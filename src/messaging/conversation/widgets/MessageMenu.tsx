import { AppText } from '@/shell/widgets/AppText';

import type { MessageRecord } from '../../messages/records';

export interface MessageMenuProps {
  message: MessageRecord;
  onReact(emoji: string): void;
  onReply(): void;
  /** Only for a message that could not be sent. */
  onDiscard?(): void;
  onClose(): void;
}

export function MessageMenu({ message }: MessageMenuProps) {
  return <AppText>{message.body}</AppText>;
}
