import { reasonOf } from '@/core/apiError';
import { useProfileStore } from '@/core/profile/store';
import { hapticSelection } from '@/shell/haptics';

import type { MessageUserRef } from '../messages/records';
import type { MessageAttachmentDraft } from '../outbox/records';
import { useMessageStore } from '../store';
import { draftOf, emptyDraft, useDraftStore } from './drafts';
import type { TypingSignals } from './typingSignals';

interface SendingOptions {
  conversationId: string;
  viewer: MessageUserRef | null;
  typing: TypingSignals;
  onProblem(text: string): void;
  onSent(): void;
}

/** Sends what stands in the draft of a conversation, or a voice note. */
export function useSending({ conversationId, viewer, typing, onProblem, onSent }: SendingOptions) {
  const { changeDraft } = useDraftStore.getState();

  const send = (what: { body?: string; attachment: MessageAttachmentDraft | null }, sender: MessageUserRef) => {
    typing.stop();
    onProblem('');
    const { replyTo } = draftOf(conversationId);
    useMessageStore.getState().sendMessage(conversationId, { ...what, replyTo, sender });
    onSent();
  };

  const askForProfile = () => {
    onProblem('Your profile is still loading. Try again.');
    void useProfileStore.getState().loadMe();
  };

  return {
    sendDraft(): void {
      // Not the drawn one: a second tap may come before the next drawing.
      const { attachment, text } = draftOf(conversationId);
      const body = text.trim();
      if (!body && !attachment) return;
      if (!viewer) return askForProfile();
      hapticSelection();
      try {
        send({ body, attachment }, viewer);
        changeDraft(conversationId, emptyDraft);
      } catch (error) {
        onProblem(reasonOf(error, 'Failed to queue message.'));
      }
    },

    /** Throws when it can't be taken. */
    sendRecording(recording: MessageAttachmentDraft): void {
      if (!viewer) return askForProfile();
      send({ attachment: recording }, viewer);
      changeDraft(conversationId, { replyTo: null });
    },
  };
}
