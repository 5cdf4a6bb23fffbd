import { AppText } from '@/shell/widgets/AppText';

import type { MessageAttachmentRecord } from '../messages/records';

export interface VoiceMessageBubbleProps {
  messageId: string;
  attachment: MessageAttachmentRecord;
  /** The message whose note plays; one at a time. */
  activeMessageId: string | null;
  onActivate(messageId: string | null): void;
  /** The file can't be played any more. */
  onPlaybackExpired?(): void;
}

export function VoiceMessageBubbleComponent({ attachment }: VoiceMessageBubbleProps) {
  return <AppText>{attachment.originalFilename}</AppText>;
}
