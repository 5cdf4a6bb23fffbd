/*
 * Picks the line for a conversation's last message: its text, else a phrase for its kind.
 */
import type { ConversationRecord } from '../messages/records';

const KINDS: Record<string, string> = {
  image: 'Sent an image',
  pdf: 'Sent a PDF',
  voice: '🎤 Sent a voice message',
  shared_exercise: 'Shared an exercise',
};

/** What was said last, on one line. */
export function preview({ lastMessage }: Pick<ConversationRecord, 'lastMessage'>): string {
  if (!lastMessage) return 'Start a conversation';
  // An empty body also falls through to the kind.
  return lastMessage.body || (KINDS[lastMessage.kind] ?? 'Sent a message');
}
