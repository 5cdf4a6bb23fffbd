import { useCallback } from 'react';

import { logFailure } from '@/core/logFailure';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { useSession } from '@/shell/useSession';

import { useMessageStore } from '../store';

/** Loads the conversations whenever the list comes to show, and sends what waits. Gives what does so at once. */
export function useInboxUpkeep(): () => Promise<void> {
  const { viewerUserId } = useSession();
  const load = useCallback(async () => {
    const { hydrateOutbox, loadConversations } = useMessageStore.getState();
    // Not waited for: it says at once who reads, and only then can a message be opened.
    if (viewerUserId) {
      hydrateOutbox({ id: viewerUserId }).catch((error: unknown) =>
        logFailure('[messages] Could not prepare encrypted inbox.', error),
      );
    }
    await loadConversations();
  }, [viewerUserId]);
  useLoadWhenShown(load);
  return load;
}
