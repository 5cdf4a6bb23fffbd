import type { MessageUserRef } from '../messages/records';
import { useMessageStore } from '../store';

/** Whom the viewer talks to. While the list of conversations can't be had, what they have written tells it. */
export const useOther = (conversationId: string, viewerId: number | undefined): MessageUserRef | null =>
  useMessageStore(({ conversations, messagesByConversation }) => {
    const conversation = conversations.find(({ id }) => id === conversationId);
    if (conversation) return conversation.otherParticipant;
    if (viewerId === undefined) return null;
    const theirs = messagesByConversation[conversationId]?.findLast(({ sender }) => sender && sender.id !== viewerId);
    return theirs?.sender ?? null;
  });
