/*
 * Picks the view for one attachment by its type: a photo, a voice message, or a file card for
 * whatever is neither. Photo and voice views get the row's reload to call once their file has
 * expired. A document is opened from here, and a failure to open it is logged and told in an
 * alert.
 */
import { logFailure } from '@/core/logFailure';
import { openPdf } from '@/native/openPdf';
import { appAlert } from '@/shell/dialog/appAlert';
import { Icon } from '@/shell/widgets/Icon';

import type { MessageAttachmentRecord } from '../../messages/records';
import { VoiceMessageBubbleComponent } from '../../voice/VoiceMessageBubbleComponent';
import type { MessageRowActions } from '../rowActions';
import { FileCard } from './FileCard';
import { Photo } from './Photo';

interface AttachmentProps {
  messageId: string;
  attachment: MessageAttachmentRecord;
  activeVoiceId: string | null;
  actions: MessageRowActions;
}

/**
 * Rounds up, so 1025 bytes read as 2 KB; a size of 0 gives way to the word PDF.
 */
const sizeLabel = (bytes: number) => (bytes > 0 ? `${Math.ceil(bytes / 1024)} KB` : 'PDF');

function open(uri: string) {
  openPdf(uri).catch((error: unknown) => {
    logFailure('Could not open a document', error);
    appAlert('Could not open this document', 'Please try again later.');
  });
}

export function Attachment({ messageId, attachment, activeVoiceId, actions }: AttachmentProps) {
  const { type, fileUrl, originalFilename, size } = attachment;
  if (type === 'image') return <Photo uri={fileUrl} onPress={actions.showImage} onExpired={actions.reload} />;
  if (type === 'voice') {
    return (
      <VoiceMessageBubbleComponent
        messageId={messageId}
        attachment={attachment}
        activeMessageId={activeVoiceId}
        onActivate={actions.activateVoice}
        onPlaybackExpired={actions.reload}
      />
    );
  }
  // An empty fileUrl passes no onPress, which disables the card.
  return (
    <FileCard
      title={originalFilename || 'Document.pdf'}
      detail={sizeLabel(size)}
      width={220}
      onPress={fileUrl ? () => open(fileUrl) : undefined}
    >
      <Icon name="file-pdf-box" color="bad" />
    </FileCard>
  );
}
