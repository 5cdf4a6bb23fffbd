/*
 * Turns a stored conversation into the record that one member gets to see, and sends such records
 * to the members when something changes. The view depends on the viewer: who the other participant
 * is, how much is unread and how the last message is shown. tellMembers therefore builds a
 * separate record for each member instead of sharing one.
 */
import type { Data } from '../../data';
import { E2EE_VERSION } from '../../../src/e2ee/protocol';
import { devicesOf, isTrusted } from './devices';
import { isListening, tell } from './live';
import { toMessageRecord, userRecord } from './messageRecord';
import { isReadable, messagesOf, totalUnreadCount, unreadCount, type Conversation, type Message } from './records';

/**
 * Undefined when the conversation holds no readable message; its record then has a null
 * lastMessage and takes createdAt for updatedAt.
 */
export const lastMessageOf = (data: Data, conversation: Readonly<Conversation>): Readonly<Message> | undefined =>
  messagesOf(data, conversation).findLast(isReadable);

/** Shows conversations as this person sees them. */
export function toConversationRecord(data: Data, viewerId: number) {
  // Made once per viewer, so that one returned function can serve a whole list of conversations.
  const toRecord = toMessageRecord(data, viewerId);

  return (conversation: Readonly<Conversation>) => {
    const { createdAt, encryptedSince, id, memberIds, readUntil } = conversation;
    // Falls back to the viewer when nobody else is a member.
    const otherId = memberIds.find((memberId) => memberId !== viewerId) ?? viewerId;
    const last = lastMessageOf(data, conversation);
    return {
      id,
      type: 'direct',
      participants: memberIds.flatMap((memberId) => userRecord(data, memberId) ?? []),
      otherParticipant: userRecord(data, otherId),
      lastMessage: last ? toRecord(last) : null,
      unreadCount: unreadCount(data, conversation, viewerId),
      otherOnline: isListening(data, otherId),
      otherLastReadAt: readUntil[otherId] ?? null,
      createdAt,
      updatedAt: last?.createdAt ?? createdAt,
      cryptoMode: encryptedSince === null ? 'legacy_v1' : E2EE_VERSION,
      e2eeReady: memberIds.every((memberId) => devicesOf(data, memberId).some(isTrusted)),
      e2eeStartedAt: encryptedSince,
    };
  };
}

/** Tells all members what has changed, each as they see it. */
export function tellMembers(
  data: Data,
  conversation: Readonly<Conversation>,
  type: 'conversation.updated' | 'message.created' | 'message.updated',
  message?: Readonly<Message>,
): void {
  // The message is left out altogether, not sent as null, when the change concerns only the
  // conversation.
  tell(data, conversation.memberIds, (personId) => ({
    type,
    conversationId: conversation.id,
    conversation: toConversationRecord(data, personId)(conversation),
    ...(message && { message: toMessageRecord(data, personId)(message) }),
    totalUnreadCount: totalUnreadCount(data, personId),
  }));
}
