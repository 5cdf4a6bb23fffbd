import { useState } from 'react';

import { useSearch } from '@/shell/useSearch';

import { useMessageStore } from '../store';

const PAUSE_MS = 250;

/** What the person types to find a conversation, or somebody to begin one with. */
export function useInboxSearch() {
  const [text, setText] = useState('');
  // Everywhere names stand with one.
  const query = text.trim().replace(/^@/, '');
  const { searchUsers } = useMessageStore.getState();
  const found = useSearch({ query: query || null, search: searchUsers, pauseMs: PAUSE_MS });
  return {
    text,
    onType: setText,
    query,
    people: found.items,
    isSearching: query !== '' && !found.isAnswered && !found.hasFailed,
    hasFailed: found.hasFailed,
    retry: found.retry,
  };
}
