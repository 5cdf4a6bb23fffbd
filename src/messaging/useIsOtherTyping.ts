import { useProfileStore } from '@/core/profile/store';

import { useMessageStore } from './store';

/** Somebody else than the viewer writes in the conversation at this moment. */
export function useIsOtherTyping(conversationId: string): boolean {
  const viewerId = useProfileStore((profile) => profile.id);
  return useMessageStore(({ typingByConversation }) => {
    const who = typingByConversation[conversationId];
    return who !== undefined && who.userId !== viewerId;
  });
}
