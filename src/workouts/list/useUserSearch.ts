import { useEffect, useState } from 'react';

import { client } from '@/core/client';
import { extractResults, type PagedResponse } from '@/core/paging';

export interface FoundUser {
  id: number;
  username: string;
}

const PAUSE_MS = 250;
const noUsers: readonly FoundUser[] = [];

/** People by user name, once somebody pauses in typing. */
export function useUserSearch(query: string) {
  const [found, setFound] = useState(noUsers);
  const [searching, setSearching] = useState(false);
  const words = query.trim();

  useEffect(() => {
    if (!words) return;
    let isOvertaken = false;
    const search = async () => {
      setSearching(true);
      const users = await client
        .get<PagedResponse<FoundUser>>('/api/users/search/', { params: { q: words } })
        .then(({ data }) => extractResults(data))
        .catch((error: unknown) => {
          if (!isOvertaken) console.error('Failed to search users for mention', error);
          return noUsers;
        });
      if (isOvertaken) return;
      setFound(users);
      setSearching(false);
    };
    const timer = setTimeout(() => void search(), PAUSE_MS);
    return () => {
      isOvertaken = true;
      clearTimeout(timer);
      setSearching(false);
    };
  }, [words]);

  return { found: words ? found : noUsers, searching };
}
