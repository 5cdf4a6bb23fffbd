import { useEffect, useRef, useState } from 'react';

import { subscribeConnectivity } from '@/core/connectivity';

interface Found<Item> {
  query: string;
  search: unknown;
  items: readonly Item[];
}

export interface Search<Item> {
  /** Null while there is nothing to search for. */
  query: string | null;
  /** Stays the same function for as long as it finds the same. It may `show` what the device keeps meanwhile. */
  search(query: string, show: (items: readonly Item[]) => void): Promise<readonly Item[] | void>;
  /** How long somebody pauses before what they typed is searched for. */
  pauseMs?: number;
  /** Which of the items found before still belong there until the new ones have come. Without it all do. */
  fits?(item: Item, query: string): boolean;
}

const PAUSE_MS = 300;

/**
 * Searches once somebody pauses in typing. What was found before stays until there is something newer, or nothing to
 * search for. What failed is tried again by itself when the reception is back.
 */
export function useSearch<Item>({ query, search, pauseMs = PAUSE_MS, fits }: Search<Item>) {
  const [found, setFound] = useState<Found<Item> | null>(null);
  const [isSearching, setIsSearching] = useState(false);
  const [failure, setFailure] = useState<Omit<Found<Item>, 'items'> | null>(null);
  const [attempt, setAttempt] = useState(0);
  const lastQuery = useRef<string | null>(null);
  if (query === null && found) setFound(null);
  const hasFailed = failure !== null && failure.query === query && failure.search === search;

  useEffect(() => {
    // Only who types is waited for, not who tries again or searches elsewhere for the same.
    const pause = query === lastQuery.current ? 0 : pauseMs;
    lastQuery.current = query;
    if (query === null) return;
    let isOvertaken = false;
    const run = async () => {
      setIsSearching(true);
      const show = (items: readonly Item[]) => void (isOvertaken || setFound({ query, search, items }));
      try {
        const items = await search(query, show);
        if (items) show(items);
      } catch {
        if (!isOvertaken) setFailure({ query, search });
      }
      if (!isOvertaken) setIsSearching(false);
    };
    const timer = setTimeout(run, pause);
    return () => {
      isOvertaken = true;
      clearTimeout(timer);
      setIsSearching(false);
      setFailure(null);
    };
  }, [query, search, pauseMs, attempt]);

  const retry = () => setAttempt((before) => before + 1);
  useEffect(() => (hasFailed ? subscribeConnectivity((isOnline) => isOnline && retry()) : undefined), [hasFailed]);

  const isOfThisSearch = query !== null && found?.search === search;
  const isAnswered = isOfThisSearch && found.query === query;
  const items = isOfThisSearch ? found.items : [];
  return {
    items: fits && query !== null && !isAnswered ? items.filter((item) => fits(item, query)) : items,
    /** False as long as `items` are those of an earlier query. */
    isAnswered,
    isSearching,
    hasFailed,
    retry,
  };
}
