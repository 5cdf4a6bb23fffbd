import { useEffect, useState } from 'react';

import { useIsOnline } from '@/core/connectivity';

import { useMessageStore } from '../store';

const PAUSE_MS = 250;

/** What the person types to find a conversation, or somebody to begin one with. */
export function useInboxSearch() {
  const [text, setText] = useState('');
  const isAnswering = useMessageStore((store) => store.searchLoading);
  const isOnline = useIsOnline();
  const query = text.trim();

  const [asked, setAsked] = useState('');
  useEffect(() => {
    const { clearSearch, searchUsers } = useMessageStore.getState();
    const timer = setTimeout(() => {
      setAsked(query);
      if (query) void searchUsers(query);
      else clearSearch();
    }, PAUSE_MS);
    return () => clearTimeout(timer);
    // What was lost on its way goes out again with the connection.
  }, [text, query, isOnline]);

  return { text, onType: setText, query, isSearching: query !== '' && (isAnswering || query !== asked) };
}
