import { reasonOf } from '@/core/api/apiError';
import { useProfileStore } from '@/core/profile/store';
import { rememberViewer } from '@/core/session/viewer';
import { hapticSelection } from '@/shell/haptics';
import { useSession } from '@/shell/useSession';
import { useWork } from '@/shell/useWork';

import type { MessageUserRef } from '../messages/records';
import { keepAttachment } from '../outbox/files';
import type { KeptAttachment, MessageAttachmentDraft } from '../outbox/records';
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

const NO_PROFILE = 'Your profile is still loading. Try again.';

async function loadSender(): Promise<MessageUserRef | null> {
  await useProfileStore.getState().loadMe();
  const { avatarUrl, id, username } = useProfileStore.getState();
  return id ? { id, username: username ?? '', avatarUrl } : null;
}

/**
 * Sends what stands in the draft of a conversation, or a voice note. What has left the field outlives the page; as long as
 * that isn't sure, it stays there.
 */
export function useSending({ conversationId, viewer, typing, onProblem, onSent }: SendingOptions) {
  const { changeDraft } = useDraftStore.getState();
  const { viewerUserId } = useSession();
  const waiting = useWork();

  const send = (what: { body?: string; attachment: KeptAttachment | null }, sender: MessageUserRef) => {
    typing.stop();
    onProblem('');
    const { replyTo } = draftOf(conversationId);
    useMessageStore.getState().sendMessage(conversationId, { ...what, replyTo, sender });
    onSent();
  };

  /** The app may have just been opened. */
  const getReady = async (known = viewer): Promise<MessageUserRef> => {
    const sender = known ?? (await loadSender());
    if (!sender) throw new Error(NO_PROFILE);
    await useMessageStore.getState().getReadyToKeep(sender);
    return sender;
  };

  const sendDraftAs = (sender: MessageUserRef) => {
    // Not the drawn one: a second tap may come before the next drawing.
    const { attachment, text } = draftOf(conversationId);
    hapticSelection();
    try {
      send({ body: text.trim(), attachment }, sender);
      changeDraft(conversationId, emptyDraft);
    } catch (error) {
      onProblem(reasonOf(error, 'Failed to queue message.'));
    }
  };

  return {
    /** The draft goes out as soon as it can. */
    isWaiting: waiting.isBusy,

    sendDraft(): void {
      const draft = draftOf(conversationId);
      if (!draft.text.trim() && !draft.attachment) return;
      if (viewer && useMessageStore.getState().keepsAtOnce()) return sendDraftAs(viewer);
      void waiting.run(async () => {
        try {
          const sender = await getReady();
          // Who has gone on writing isn't done yet.
          if (draftOf(conversationId) === draft) sendDraftAs(sender);
        } catch (error) {
          onProblem(reasonOf(error));
        }
      });
    },

    /** Rejects when it can't be taken. */
    async sendRecording(recording: MessageAttachmentDraft): Promise<void> {
      const isSameViewer = rememberViewer();
      // Words wait in their field until the profile is there. What was spoken has no such place.
      const speaker = viewerUserId === null ? null : { id: viewerUserId, username: '', avatarUrl: null };
      const sender = await getReady(viewer ?? speaker);
      const attachment = await keepAttachment(sender.id, recording);
      if (!isSameViewer()) return;
      send({ attachment }, sender);
      changeDraft(conversationId, { replyTo: null });
    },
  };
}
