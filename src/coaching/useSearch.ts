import { useEffect, useState } from 'react';

interface Found<Item> {
  query: string;
  search: unknown;
  items: readonly Item[];
}

interface Search<Item> {
  /** Null while there is nothing to search for. */
  query: string | null;
  /** Stays the same function for as long as it finds the same. */
  search(query: string): Promise<Item[]>;
  /** How long somebody pauses before what they typed is searched for. */
  pauseMs: number;
}

/** Searches once somebody pauses in typing. What was found before stays until there is something newer, or
 * nothing to search for. */
export function useSearch<Item>({ query, search, pauseMs }: Search<Item>) {
  const [found, setFound] = useState<Found<Item> | null>(null);
  const [isSearching, setIsSearching] = useState(false);
  const [failure, setFailure] = useState<Omit<Found<Item>, 'items'> | null>(null);
  const [attempt, setAttempt] = useState(0);
  if (query === null && found) setFound(null);

  useEffect(() => {
    if (query === null) return;
    let isOvertaken = false;
    const run = async () => {
      setIsSearching(true);
      try {
        const items = await search(query);
        if (!isOvertaken) setFound({ query, search, items });
      } catch {
        if (!isOvertaken) setFailure({ query, search });
      }
      if (!isOvertaken) setIsSearching(false);
    };
    const timer = setTimeout(run, pauseMs);
    return () => {
      isOvertaken = true;
      clearTimeout(timer);
      setIsSearching(false);
      setFailure(null);
    };
  }, [query, search, pauseMs, attempt]);

  const fits = query !== null && found?.search === search;
  return {
    items: fits ? found.items : [],
    /** False as long as `items` are those of an earlier query. */
    isAnswered: fits && found.query === query,
    isSearching,
    hasFailed: failure !== null && failure.query === query && failure.search === search,
    retry: () => setAttempt(attempt + 1),
  };
}
