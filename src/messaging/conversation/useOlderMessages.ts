import { useRef, useState } from 'react';

import { useMessageStore } from '../store';

const RETRY_AFTER_MS = 5000;

/** Loads the page before the oldest message that is there. */
export function useOlderMessages(conversationId: string) {
  const [isLoading, setIsLoading] = useState(false);
  const isRunning = useRef(false);

  const loadOlder = async () => {
    const store = useMessageStore.getState;
    const page = store().messagesNextPage[conversationId];
    if (!page || isRunning.current) return;
    isRunning.current = true;
    setIsLoading(true);
    await store().loadMoreMessages(conversationId);
    // Without reception it is asked for as long as somebody waits there, but not without a pause.
    const hasFailed = store().messagesNextPage[conversationId] === page;
    if (hasFailed) await new Promise((resolve) => setTimeout(resolve, RETRY_AFTER_MS));
    isRunning.current = false;
    setIsLoading(false);
  };

  return { isLoading, loadOlder };
}
