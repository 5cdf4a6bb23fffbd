/*
 * Merges conversations matched here by username with people found elsewhere into one flat list, in
 * which headings are entries of their own.
 */
import type { ConversationRecord, MessageUserRef } from '../messages/records';

export type FoundChat =
  | { kind: 'heading'; title: string }
  | { kind: 'conversation'; conversation: ConversationRecord }
  | { kind: 'person'; person: MessageUserRef };

/** The conversations with somebody of that name, then the people found whom nobody has written to yet. */
export function findChats(
  query: string,
  conversations: readonly ConversationRecord[],
  people: readonly MessageUserRef[],
): FoundChat[] {
  const name = query.trim().toLowerCase();
  // A conversation without a participant gives undefined and drops out.
  const chats = conversations.filter((one) => one.otherParticipant?.username.toLowerCase().includes(name));
  // Takes all conversations, not just the matches: a person found by full name may have a chat
  // whose username does not contain the query.
  const known = new Set(conversations.map((one) => one.otherParticipant?.id));
  const others = people.filter(({ id }) => !known.has(id));
  return [
    ...section(
      'Chats',
      chats.map((conversation) => ({ kind: 'conversation', conversation })),
    ),
    ...section(
      'New message',
      others.map((person) => ({ kind: 'person', person })),
    ),
  ];
}

const section = (title: string, found: FoundChat[]): FoundChat[] =>
  found.length > 0 ? [{ kind: 'heading', title }, ...found] : [];
