import { read } from '@/core/api/fields';

/** What a push brings for the app, and what its notification carries. */
export type PushData = Readonly<Record<string, unknown>>;

/** The conversation that a push tells a message of; null for every other push. */
export function conversationOfPush(data: PushData): string | null {
  const { text } = read(data);
  return (text('type') === 'message' && text('conversationId')) || null;
}

export const isMessagePush = (data: PushData): boolean => conversationOfPush(data) !== null;
