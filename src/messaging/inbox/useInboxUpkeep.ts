import { useCallback } from 'react';
import { useShallow } from 'zustand/react/shallow';

import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { useMessageStore } from '../store';

/** Never rejects. */
async function openOutbox(): Promise<void> {
  const { id, username, avatarUrl } = useProfileStore.getState();
  try {
    if (id) await useMessageStore.getState().hydrateOutbox({ id, username: username ?? '', avatarUrl });
  } catch (error) {
    logFailure('[messages] Could not prepare encrypted inbox.', error);
  }
}

/** Loads the conversations whenever the list comes to show, and sends what waits. Gives what does so at once. */
export function useInboxUpkeep(): () => Promise<void> {
  const person = useProfileStore(useShallow(({ id, username, avatarUrl }) => ({ id, username, avatarUrl })));
  const load = useCallback(async () => {
    if (!person.id) await useProfileStore.getState().loadMe();
    // Opening the outbox says at once who reads, and only then can a message be opened.
    void openOutbox();
    await useMessageStore.getState().loadConversations();
  }, [person]);
  useLoadWhenShown(load);
  return load;
}
