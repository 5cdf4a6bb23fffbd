import { useMemo } from 'react';

import { withNewestHeld } from '../messages/order';
import type { ConversationRecord } from '../messages/records';
import { useMessageStore } from '../store';

/** The conversations as their list shows them, the latest one first. */
export function useConversations(): readonly ConversationRecord[] {
  const conversations = useMessageStore((store) => store.conversations);
  const held = useMessageStore((store) => store.messagesByConversation);
  return useMemo(() => withNewestHeld(conversations, held), [conversations, held]);
}
