import { useMemo } from 'react';

import { useProfileStore } from '@/core/profile/store';
import { useSession } from '@/shell/useSession';

import type { ConversationRecord, MessageUserRef } from '../messages/records';

/**
 * The viewer as the sender of messages; null as long as neither the profile nor the conversation is known. The same
 * object until something of it changes.
 */
export function useViewerRef(conversation: ConversationRecord | undefined): MessageUserRef | null {
  const { viewerUserId } = useSession();
  const profileId = useProfileStore((store) => store.id);
  const profileName = useProfileStore((store) => store.username);
  const profilePicture = useProfileStore((store) => store.avatarUrl);
  const member = conversation?.participants.find((one) => one.id === (profileId ?? viewerUserId));

  const id = profileId ?? member?.id;
  const username = profileName ?? member?.username ?? '';
  const avatarUrl = profilePicture ?? member?.avatarUrl ?? null;
  return useMemo(() => (id ? { id, username, avatarUrl } : null), [id, username, avatarUrl]);
}
